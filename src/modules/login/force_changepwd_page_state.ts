import { AccountRequest } from '../../common/account/account_request'
import { isCurrentPassword } from '../../common/account/is_current_password'
import { NewPassword } from '../../common/account/new_password'
import type { ScreenState } from '../../kit/life/use_screen_state'
import { QorUsercenterNet } from '../../net/qor_usercenter_net'
import { shows, type Truth } from '../../net/write'
import type { QorAnswer } from '../../net/ask'
import { renewSession } from './renew_session'

/** Then the server demands no other password any more, and this is the one that it knows. */
async function isChangedTo(text: string): Promise<QorAnswer<Truth>> {
  const settled = await shows(renewSession(), ({ showModifyPwd }) => !showModifyPwd)
  return settled.status === 'done' && settled.value ? isCurrentPassword(text) : settled
}

export class ForceChangepwdPageState implements ScreenState {
  readonly password = new NewPassword()
  private readonly request = new AccountRequest()
  private readonly onChanged: (newPassword: string) => void

  constructor(onChanged: (newPassword: string) => void) {
    this.onChanged = onChanged
  }

  open(signal: AbortSignal): void {
    this.request.open(signal)
  }

  get canConfirm(): boolean {
    return this.password.isLongEnough && this.password.isConfirmed
  }

  async confirmClick(): Promise<void> {
    if (!this.password.check()) return
    const { text } = this.password
    const sender = QorUsercenterNet.post_usercenter_common_loginuserinfo_resetpwdwithname(text)
    if (await this.request.send(sender, () => isChangedTo(text))) this.onChanged(text)
  }
}
