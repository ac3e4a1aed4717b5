import { AccountRequest } from '../../../common/account/account_request'
import { SmsCode } from '../../../common/account/sms_code'
import { kind } from '../../../json/qor_model'
import type { ScreenState } from '../../../kit/life/use_screen_state'
import { QorRouter } from '../../../kit/navigation/qor_router'
import { QorUsercenterNet as Net } from '../../../net/qor_usercenter_net'

export class ChangePhonePageState implements ScreenState {
  private readonly request = new AccountRequest()
  readonly code = new SmsCode(this.request, () =>
    Net.get_usercenter_common_loginuserinfo_bindmobile_change_sendsms(),
  )

  open(signal: AbortSignal): void {
    this.request.open(signal)
  }

  async next(callBack: () => void): Promise<void> {
    const { text } = this.code
    const sender = Net.get_usercenter_common_loginuserinfo_bindmobile_change_versmscode(text)
    if ((await this.request.ask(sender, kind.nothing)).status !== 'done') return
    void QorRouter.jumpToPageWithNavigator('/BindPhonePage', {
      arguments: { isExchange: true, callBack },
    })
  }
}
