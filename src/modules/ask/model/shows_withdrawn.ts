import type { QorRefreshListPages } from '../../../common/list/qor_refresh_list_pages'
import type { QorId } from '../../../json/qor_json'
import { done, type QorAnswer } from '../../../net/ask'
import type { Truth } from '../../../net/write'
import { isWithdrawn, type QorAskReplyInfo } from './qor_ask_reply_info'

/** For `write`: whether the thread, loaded again, shows this entry as withdrawn on any page. */
export async function showsWithdrawn(
  thread: QorRefreshListPages<QorAskReplyInfo>,
  replyId: QorId,
): Promise<QorAnswer<Truth>> {
  const loaded = await thread.reloadQuietly()
  if (loaded.status !== 'done') return loaded
  const find = () => thread.rows.find((one) => one.replyId === replyId)
  // a refresh of the user's overtakes the search, which then gets no further
  for (let known = 0; !find() && thread.status === 'idle' && thread.rows.length > known;) {
    known = thread.rows.length
    await thread.loadMore()
  }
  const entry = find()
  if (!entry && thread.status === 'failed' && thread.failure) return thread.failure
  return done(entry && isWithdrawn(entry))
}
