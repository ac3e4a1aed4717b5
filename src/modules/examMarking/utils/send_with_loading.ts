import type { QorJsonValue } from '../../../json/qor_json'
import { ZVLoading } from '../../../kit/feedback/zv_loading'
import { QorUser } from '../../../model/qor_user'
import { ZVNetRequest } from '../../../net/zv_net_request'
import type { ZVNetSender } from '../../../net/zv_net_sender'

/**
 * Sends a request for whose answer the user has to wait. False: it has failed, or the user has been
 * logged out meanwhile.
 */
export async function sendWithLoading(
  sender: ZVNetSender,
  read: (data: QorJsonValue | undefined) => void,
): Promise<boolean> {
  const { session } = QorUser.instance
  ZVLoading.show()
  const { success } = await ZVNetRequest.sendAndRead(sender, read)
  // a logout has taken the overlay away, and the next login may show its own
  if (session !== QorUser.instance.session) return false
  ZVLoading.hide()
  return success
}
