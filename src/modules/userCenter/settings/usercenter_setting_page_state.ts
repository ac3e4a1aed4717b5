/*
 * Loads the cache size and the app version when the screen opens, and carries out the two actions
 * of the settings page. The signal given to open is bound to both loads and kept for the actions,
 * so open has to run before them.
 */
import { QorFile } from '../../../common/file/qor_file'
import { QorLoad } from '../../../common/load/qor_load'
import { GlobalConfig } from '../../../global/global_config'
import { host } from '../../../host/current_host'
import { ZVConfirm } from '../../../kit/alerts/zv_confirm'
import { ZVToast } from '../../../kit/feedback/zv_toast'
import { Once } from '../../../kit/life/once'
import type { ScreenState } from '../../../kit/life/use_screen_state'
import { done } from '../../../net/ask'
import { showNewVersionAlert } from '../new_version_alert'

export class UsercenterSettingPageState implements ScreenState {
  readonly cacheSize = new QorLoad(async () => done(await QorFile.loadCache()))
  readonly appVersion = new QorLoad(async () => done((await host().appInfo()).version))
  private readonly checking = new Once()
  private signal: AbortSignal | undefined

  open(signal: AbortSignal): void {
    this.signal = signal
    void this.cacheSize.endWith(signal).start(undefined)
    void this.appVersion.endWith(signal).start(undefined)
  }

  async cleanCache(): Promise<void> {
    const { signal } = this
    if (!(await ZVConfirm.ask({ message: '确定清除缓存?', right: '清除', signal }))) return
    await QorFile.deleteCache()
    // Read again after the deletion, or the cell would go on showing the old size.
    await this.cacheSize.reload()
  }

  async checkNewestVersion(): Promise<void> {
    const newest = await this.checking.run(() => GlobalConfig.checkNewestVersion())
    // The screen may have closed while the answer was on its way; then neither the alert nor the
    // toast appears.
    if (!newest || this.signal?.aborted) return
    if (newest.newer) void showNewVersionAlert(newest, { alwaysCloses: true })
    else ZVToast.show('当前已是最新版本')
  }
}
