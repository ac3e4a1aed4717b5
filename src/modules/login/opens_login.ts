import { kind } from '../../json/qor_model'
import { ask, done, type QorAnswer } from '../../net/ask'
import { QorUsercenterNet } from '../../net/qor_usercenter_net'
import { deviceId } from './device_id'

/** These come after the password has been checked. */
const laterRefusals: unknown[] = ['NEW_DEVICE_LOGIN', 'ACCOUNT_LOGOFF']

/** For `write`: whether this is the account's password. */
export async function opensLogin(account: string, password: string): Promise<QorAnswer<boolean>> {
  const device = await deviceId()
  const sender = await QorUsercenterNet.post_usercenter_nnauth_user_login(account, password, device)
  const answer = await ask(sender, kind.any)
  if (answer.status === 'done') return done(true)
  return answer.status === 'failed' && answer.response
    ? done(laterRefusals.includes(answer.response['code']))
    : answer
}
