import type { QorRefreshListPages } from '../../../common/list/qor_refresh_list_pages'
import type { QorId } from '../../../json/qor_json'
import type { QorAnswer } from '../../../net/ask'
import { shows, type Truth } from '../../../net/write'
import { isWithdrawn, type QorAskReplyInfo } from './qor_ask_reply_info'

/** For `write`: whether the thread, loaded again, shows this entry as withdrawn on any page. */
export async function showsWithdrawn(
  thread: QorRefreshListPages<QorAskReplyInfo>,
  replyId: QorId,
): Promise<QorAnswer<Truth>> {
  const loaded = await thread.reloadQuietly()
  if (loaded.status !== 'done') return loaded
  return shows(
    thread.find((one) => one.replyId === replyId),
    (entry) => entry && isWithdrawn(entry),
  )
}
