import { makeAutoObservable, when } from 'mobx'
import { followLifecycle } from '../common/device/app_lifecycle'
import { askForPost } from '../global/ask_for_post'
import { GlobalConfig } from '../global/global_config'
import { refreshSchoolYears } from '../global/refresh_school_years'
import { host } from '../host/current_host'
import { after } from '../kit/life/lifetime'
import { Newest } from '../kit/life/newest'
import type { ScreenState } from '../kit/life/use_screen_state'
import { type ZVLayer, zvNavigator } from '../kit/navigation/zv_navigator'
import { QorUser } from '../model/qor_user'
import { QorPermissionDetails } from '../model/qor_user_module_access'
import { showBindPhoneAlert } from '../modules/userCenter/bind_phone_alert'
import { showNewVersionAlert } from '../modules/userCenter/new_version_alert'
import { QorUsercenterNet } from '../net/qor_usercenter_net'

const alertsAfter = 1000

/** The tab view: the chosen tab, and the alerts that follow a start or a login. */
export class TabPageState implements ScreenState {
  selectedIndex = 0
  /** The one in which the tab's screen has begun: with another it begins anew. */
  semester = currentSemester()
  private readonly returns = new Newest()
  private readonly layer: ZVLayer
  private readonly session = QorUser.instance.session

  constructor(layer: ZVLayer) {
    this.layer = layer
    makeAutoObservable<TabPageState, 'returns' | 'layer' | 'session'>(
      this,
      { returns: false, layer: false, session: false },
      { autoBind: true },
    )
  }

  open(signal: AbortSignal): void {
    void this.requestPermissionDetails()
    after(alertsAfter, () => void this.newVersionAlert(), signal)
    this.returns.endWith(signal)
    followLifecycle((state) => state === 'resumed' && void this.followSemester(), signal)
  }

  select(index: number): void {
    this.selectedIndex = index
    this.semester = currentSemester()
  }

  /**
   * The app may have been out of sight for a night or a holiday. The request also tells whoever has
   * logged in on another device meanwhile.
   */
  private async followSemester(): Promise<void> {
    await refreshSchoolYears(this.returns.begin(), { isSilent: true })
    if (this.semester === currentSemester()) return
    // until then what lies over the tab may still need its screen
    if (await this.isUncovered()) this.select(this.selectedIndex)
  }

  private async requestPermissionDetails(): Promise<void> {
    const sender =
      QorUsercenterNet.get_usercenter_common_loginuserinfo_modulepermission_detail_list()
    const details = await askForPost(sender, QorPermissionDetails)
    if (details.status === 'done') QorUser.instance.updatePermissionDetails(details.value)
  }

  /** The reminder to bind a phone follows, unless the user is about to update. */
  private async newVersionAlert(): Promise<void> {
    const { preferences } = host()
    const newest = await GlobalConfig.checkNewestVersion()
    const declined = await preferences.get('versionAlertKey')
    if (!newest?.newer || (newest.version === declined && !newest.forceUpdate)) {
      await this.bindPhoneAlert()
    } else if (await this.isUncovered()) {
      void showNewVersionAlert(newest, {
        onLater: () => {
          void preferences.set('versionAlertKey', newest.version)
          void this.bindPhoneAlert()
        },
      })
    }
  }

  /** Each user of the device is reminded once. */
  private async bindPhoneAlert(): Promise<void> {
    const { preferences } = host()
    const user = QorUser.instance
    const key = `QorBindPhoneAlertFlag-${user.id}`
    if (user.phoneNumber || (await preferences.get(key)) !== undefined) return
    if (!(await this.isUncovered()) || user.phoneNumber) return
    showBindPhoneAlert()
    void preferences.set(key, true)
  }

  /**
   * Waits until nothing lies over the tab view: an alert must not disturb whoever marks already,
   * nor cover another one. False when the tab view or the session has ended meanwhile.
   */
  private async isUncovered(): Promise<boolean> {
    await when(() => zvNavigator.top === this.layer || !this.layer.isLive)
    return this.layer.isLive && this.session === QorUser.instance.session
  }
}

function currentSemester(): string {
  const { instance: user } = QorUser
  return `${user.getCurrentYear()} ${user.getCurrentSemester()?.semester ?? ''}`
}
