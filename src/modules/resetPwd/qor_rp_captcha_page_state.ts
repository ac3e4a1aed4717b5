/*
 * Resets a password with an SMS code and opens the success screen. The code goes to the chosen
 * number, and the same number is sent with the reset. After success the login accounts are told of
 * the new password, under the username and the phone number alike.
 */
import { makeAutoObservable, observableRef } from 'mobx'
import { AccountRequest } from '../../common/account/account_request'
import { NewPassword } from '../../common/account/new_password'
import { SmsCode } from '../../common/account/sms_code'
import type { ScreenState } from '../../kit/life/use_screen_state'
import { QorRouter } from '../../kit/navigation/qor_router'
import { QorUsercenterNet } from '../../net/qor_usercenter_net'
import { LoginAccountManager } from '../login/login_account_manager'
import { opensLogin } from '../login/opens_login'
import type { ResetAccount, ResetPhone } from './reset_account'

export class QorRPCaptchaPageState implements ScreenState {
  /** The number that receives the code. */
  phone: ResetPhone
  private readonly request = new AccountRequest()
  /**
   * Reads the phone at the moment of sending, so a number chosen later is respected.
   */
  readonly code = new SmsCode(this.request, () =>
    QorUsercenterNet.get_usercenter_nnauth_user_sendsms(this.phone.phoneNumber),
  )
  readonly password = new NewPassword()
  private readonly account: ResetAccount

  constructor(account: ResetAccount) {
    this.account = account
    this.phone = account.phoneNums[0]
    // The phone is kept by reference, because the picker finds the chosen entry by identity. The
    // account does not change and is not observed.
    makeAutoObservable<QorRPCaptchaPageState, 'account'>(
      this,
      { phone: observableRef, account: false },
      { autoBind: true },
    )
  }

  open(signal: AbortSignal): void {
    this.request.open(signal)
  }

  /**
   * Masks all but the last character of a teacher's name: three characters become two stars and
   * the third. Splitting with `Array.from` keeps a character outside the basic plane whole. Other
   * roles, and names shorter than two, get the plain prompt.
   */
  get nameTipString(): string {
    const name = Array.from(this.account.name)
    if (this.account.role !== 'TEACHER' || name.length < 2) return '请完成验证'
    return `${name.fill('*', 0, -1).join('')} 老师，请完成验证`
  }

  get canReset(): boolean {
    return this.password.isLongEnough && this.code.text !== ''
  }

  choose(phone: ResetPhone): void {
    this.phone = phone
  }

  async resetPwd(): Promise<void> {
    if (!this.password.check()) return
    const { username, backRouteName } = this.account
    // Taken once, so that the password sent, the one tried by `opensLogin` and the one remembered
    // are the same, even if the field changes meanwhile.
    const { text } = this.password
    const { phoneNumber } = this.phone
    const sender = QorUsercenterNet.post_usercenter_nnauth_user_resetpwdbysmscode(
      text,
      phoneNumber,
      this.code.text,
      username,
    )
    if (!(await this.request.send(sender, () => opensLogin(username, text)))) return
    LoginAccountManager.passwordReset([username, phoneNumber], text)
    void QorRouter.jumpToPageWithNavigator('/QorRPSuccessPage', { arguments: backRouteName })
  }
}
