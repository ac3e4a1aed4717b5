import { AccountRequest } from '../../../common/account/account_request'
import { ZVConfirm } from '../../../kit/alerts/zv_confirm'
import { ZVToast } from '../../../kit/feedback/zv_toast'
import type { ScreenState } from '../../../kit/life/use_screen_state'
import { QorRouter } from '../../../kit/navigation/qor_router'
import { QorUser } from '../../../model/qor_user'
import { done, type QorAnswer } from '../../../net/ask'
import { QorUsercenterNet } from '../../../net/qor_usercenter_net'
import { renewSession } from '../../login/renew_session'

/** An account that is being cancelled gets no session any more. */
async function isCancelled(): Promise<QorAnswer<boolean>> {
  const answer = await renewSession()
  if (answer.status === 'done') return done(false)
  return answer.status === 'failed' && answer.code === 'ACCOUNT_LOGOFF' ? done(true) : answer
}

/** Applies for the cancellation of an account, or takes it back. */
export class CancellationState implements ScreenState {
  private readonly request = new AccountRequest()

  open(signal: AbortSignal): void {
    this.request.open(signal)
  }

  async cancelConfirm(): Promise<void> {
    if (QorUser.instance.usertypeCode === 'PARENT') {
      ZVToast.show('该账号无法在此注销')
      return
    }
    const { signal } = this.request
    if (!(await ZVConfirm.ask({ message: '确定要注销当前账号吗?', right: '注销', signal }))) return
    const sender = QorUsercenterNet.delete_usercenter_common_loginuserinfo_logoff()
    if (!(await this.request.send(sender, isCancelled))) return
    void QorRouter.jumpToPageWithNavigator('/CAInfoPage', { arguments: {} })
  }

  async resumeAccount(userVerToken: string, close: () => void): Promise<void> {
    const sender = QorUsercenterNet.get_usercenter_nnauth_user_logoff_recover(userVerToken)
    if (!(await this.request.send(sender))) return
    ZVToast.show('账号恢复成功')
    close()
  }
}
