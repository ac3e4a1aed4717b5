import type { QorKind } from '../json/qor_model'
import { QorUser } from '../model/qor_user'
import { ask, type QorAnswer } from '../net/ask'
import type { ZVNetSender } from '../net/zv_net_sender'

/**
 * As `ask`, for what hangs on the user's school and role. When these change before the reply, it is
 * the former one's, and is asked for again.
 */
export async function askForPost<T>(
  sender: ZVNetSender,
  read: QorKind<T>,
  signal?: AbortSignal,
): Promise<QorAnswer<T>> {
  const { post } = QorUser.instance
  const answer = await ask(sender, read, signal)
  const isLate = answer.status === 'done' && post !== QorUser.instance.post
  return isLate ? askForPost(sender, read, signal) : answer
}
