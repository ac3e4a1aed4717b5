import { AccountRequest } from '../../../common/account/account_request'
import { ZVConfirm } from '../../../kit/alerts/zv_confirm'
import type { ScreenState } from '../../../kit/life/use_screen_state'
import { QorUser } from '../../../model/qor_user'
import { QorUsercenterNet } from '../../../net/qor_usercenter_net'
import { ownRecordShows } from '../own_record_shows'

const isUnbound = () => ownRecordShows(({ phoneNumber }) => phoneNumber === '')

export class UnbindPhonePageState implements ScreenState {
  /** Still shown while the screen slides out. */
  readonly number = QorUser.instance.encodePhoneNumber
  private readonly request = new AccountRequest()

  open(signal: AbortSignal): void {
    this.request.open(signal)
  }

  async unbindAction(callBack: () => void): Promise<void> {
    const message = `确定解除与手机号(${this.number})的绑定?`
    if (!(await ZVConfirm.ask({ message, right: '解绑', signal: this.request.signal }))) return
    const sender = QorUsercenterNet.get_usercenter_common_loginuserinfo_bindmobile_unbind()
    if (!(await this.request.send(sender, isUnbound))) return
    QorUser.instance.updatePhoneNumber('')
    callBack()
  }
}
