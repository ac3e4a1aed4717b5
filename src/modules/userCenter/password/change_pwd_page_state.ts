import { makeAutoObservable } from 'mobx'
import { AccountRequest } from '../../../common/account/account_request'
import { isCurrentPassword, wrongPassword } from '../../../common/account/is_current_password'
import { NewPassword } from '../../../common/account/new_password'
import { kind } from '../../../json/qor_model'
import { ZVToast } from '../../../kit/feedback/zv_toast'
import type { ScreenState } from '../../../kit/life/use_screen_state'
import { QorRouter } from '../../../kit/navigation/qor_router'
import { QorUser } from '../../../model/qor_user'
import { QorUsercenterNet } from '../../../net/qor_usercenter_net'
import { write } from '../../../net/write'
import { LoginAccountManager } from '../../login/login_account_manager'

export class ChangePwdPageState implements ScreenState {
  current = ''
  /** The server has refused the current password once. */
  wasWrong = false
  readonly password = new NewPassword()
  private readonly request = new AccountRequest()
  private readonly onChanged: () => void

  constructor(onChanged: () => void) {
    this.onChanged = onChanged
    makeAutoObservable<ChangePwdPageState, 'onChanged'>(
      this,
      { onChanged: false },
      { autoBind: true },
    )
  }

  open(signal: AbortSignal): void {
    this.request.open(signal)
  }

  get canConfirm(): boolean {
    return this.current !== '' && this.password.isLongEnough && this.password.isConfirmed
  }

  typeCurrent(text: string): void {
    this.current = text
  }

  async confirmClick(): Promise<void> {
    if (!this.password.check()) return
    const { text } = this.password
    const sender = QorUsercenterNet.post_usercenter_common_loginuserinfo_resetpwd(
      text,
      this.current,
    )
    const isDone = () => isCurrentPassword(text)
    const answer = await this.request.run((signal) =>
      write(sender, kind.nothing, { signal, isDone }),
    )
    if (answer.status === 'failed' && answer.message === wrongPassword) this.markWrong()
    if (answer.status !== 'done') return
    LoginAccountManager.passwordChanged(text)
    this.onChanged()
  }

  changeByCode(): void {
    if (!QorUser.instance.phoneNumber) ZVToast.show('请先绑定手机号')
    else
      void QorRouter.jumpToPageWithNavigator('/ChangePwdCaptchaPage', { arguments: this.onChanged })
  }

  private markWrong(): void {
    this.wasWrong = true
  }
}
