/*
 * Sends a request for records and converts the reply into typed rows with a total count, using the
 * caller's read function for each entry.
 */
import type { QorJsonValue } from '../../json/qor_json'
import { qorNoNullList, qorNoNullValue, qorRequiredValue } from '../../json/qor_no_null_value'
import type { QorPage } from '../../common/list/qor_refresh_list_pages'
import { ZVNetRequest } from '../../net/zv_net_request'
import type { ZVNetSender } from '../../net/zv_net_sender'

/** One page of a list of records. Undefined after a failure. */
export async function requestRecordPage<Row>(
  sender: ZVNetSender,
  read: (value: QorJsonValue) => Row,
): Promise<QorPage<Row> | undefined> {
  let page: QorPage<Row> | undefined
  await ZVNetRequest.sendAndRead(sender, (data) => {
    const { dataList, totalCount } = qorRequiredValue(data, 'map')
    // Assigned only once the whole object is built, so an entry that makes read throw leaves no
    // half-filled page behind.
    page = {
      rows: qorNoNullList(dataList).map(read),
      totalCount: qorNoNullValue(totalCount, 'int'),
    }
  })
  return page
}
