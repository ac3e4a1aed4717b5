import { kind } from '../../json/qor_model'
import { ask, done, type QorAnswer } from '../../net/ask'
import { silent } from '../../net/qor_sender'
import { QorUsercenterNet } from '../../net/qor_usercenter_net'

export const wrongPassword = '原密码不正确'

/** For `write`: the server says so only when it is asked to change the password, here to itself. */
export async function isCurrentPassword(text: string): Promise<QorAnswer<boolean>> {
  const sender = QorUsercenterNet.post_usercenter_common_loginuserinfo_resetpwd(text, text)
  const answer = await ask(silent(sender), kind.nothing)
  if (answer.status === 'done') return done(true)
  const isWrong = answer.status === 'failed' && answer.message === wrongPassword
  return isWrong ? done(false) : answer
}
