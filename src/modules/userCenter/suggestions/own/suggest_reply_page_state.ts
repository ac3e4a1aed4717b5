/*
 * Holds the pages of the user's own complaints and starts loading them if the module permission
 * allows it. An event announces each newly saved complaint, and the list then shows it without the
 * page being opened again.
 */
import { pageOf, QorRefreshListPages } from '../../../../common/list/qor_refresh_list_pages'
import { ZVEventBus } from '../../../../kit/events/zv_event_bus'
import type { ScreenState } from '../../../../kit/life/use_screen_state'
import { QorUser } from '../../../../model/qor_user'
import { ask } from '../../../../net/ask'
import { QorUsercenterNet } from '../../../../net/qor_usercenter_net'
import { SRAddSuccessEvent } from '../suggestion_events'
import { SRModel } from './sr_model'

export class SuggestReplyPageState implements ScreenState {
  readonly hasAccess = QorUser.instance.modulepermission.SUGGESTION_AND_REPLY
  readonly pages = new QorRefreshListPages<SRModel>((pageNum, _, signal) => {
    const sender = QorUsercenterNet.get_usercenter_common_loginuserinfo_suggestion(pageNum)
    return ask(sender, pageOf(SRModel), signal)
  })

  open(signal: AbortSignal): void {
    // Without access no request goes out and no listener is registered.
    if (!this.hasAccess) return
    ZVEventBus.on(SRAddSuccessEvent, () => void this.pages.head.showSent(), signal)
    void this.pages.endWith(signal).start()
  }
}
