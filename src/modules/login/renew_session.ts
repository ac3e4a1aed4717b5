import { QorLogin } from '../../model/qor_user_record'
import { QorUser } from '../../model/qor_user'
import { ask, type QorAnswer } from '../../net/ask'
import { QorUsercenterNet } from '../../net/qor_usercenter_net'

/** Takes over a fresh token, and what the server says of the login now. The user stays the same. */
export async function renewSession(signal?: AbortSignal): Promise<QorAnswer<QorLogin>> {
  const sender = QorUsercenterNet.get_usercenter_nnauth_user_token_refresh()
  const answer = await ask(sender, QorLogin, signal)
  const user = QorUser.instance
  if (answer.status === 'done') user.updateUserFromLogin({ id: user.id, ...answer.value })
  return answer
}
