import { AccountRequest } from '../../../common/account/account_request'
import { NewPassword } from '../../../common/account/new_password'
import { SmsCode } from '../../../common/account/sms_code'
import type { ScreenState } from '../../../kit/life/use_screen_state'
import { QorUser } from '../../../model/qor_user'
import { QorUsercenterNet } from '../../../net/qor_usercenter_net'
import { LoginAccountManager } from '../../login/login_account_manager'
import { isCurrentPassword } from '../../../common/account/is_current_password'

export class ChangePwdCaptchaPageState implements ScreenState {
  private readonly request = new AccountRequest()
  readonly code = new SmsCode(this.request, () =>
    QorUsercenterNet.get_usercenter_nnauth_user_sendsms(QorUser.instance.phoneNumber),
  )
  readonly password = new NewPassword()
  private readonly onChanged: () => void

  constructor(onChanged: () => void) {
    this.onChanged = onChanged
  }

  open(signal: AbortSignal): void {
    this.request.open(signal)
  }

  get canConfirm(): boolean {
    return this.password.isConfirmed && this.code.text !== ''
  }

  async confirmClick(): Promise<void> {
    if (!this.password.check()) return
    const { text } = this.password
    const sender = QorUsercenterNet.post_usercenter_common_loginuserinfo_resetpwdbysmscode(
      text,
      this.code.text,
    )
    if (!(await this.request.send(sender, () => isCurrentPassword(text)))) return
    LoginAccountManager.passwordChanged(text)
    this.onChanged()
  }
}
