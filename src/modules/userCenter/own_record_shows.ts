import { QorMyinfo } from '../../model/qor_user_record'
import { ask, type QorAnswer } from '../../net/ask'
import { silent } from '../../net/qor_sender'
import { QorUsercenterNet } from '../../net/qor_usercenter_net'
import { shows, type Truth } from '../../net/write'

/** For `write`: whether a change stands in the user's own record at the server. */
export function ownRecordShows(change: (user: QorMyinfo) => boolean): Promise<QorAnswer<Truth>> {
  const sender = QorUsercenterNet.get_usercenter_common_loginuserinfo_myinfo()
  return shows(ask(silent(sender), QorMyinfo), change)
}
