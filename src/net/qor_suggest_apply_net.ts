import type { QorId } from '../json/qor_json'
import { body, query } from './qor_sender'
import type { ZVNetSender } from './zv_net_sender'

/** The school's inbox of complaints and suggestions. */
export class QorSuggestApplyNet {
  static get_usercenter_suggest_apply_count(): ZVNetSender {
    return query('GET', '/usercenter/teacher/school/suggestion/count')
  }

  static get_usercenter_suggest_apply_list(pageNum: number, userTypeCode: string): ZVNetSender {
    const params = { pageNum, pageSize: 9, userTypeCode }
    return query('GET', '/usercenter/teacher/school/suggestion', params)
  }

  static post_usercenter_suggest_apply_solve(
    handleStatus: 'SOLVED' | 'UN_SOLVE',
    remarks: string,
    suggestId: QorId,
    remarkFileUrls: string[],
  ): ZVNetSender {
    return body('POST', '/usercenter/teacher/school/suggestion/solve', {
      handleStatus,
      remarks,
      suggestId: String(suggestId),
      remarkFileUrls: remarkFileUrls.length > 0 ? remarkFileUrls : undefined,
    })
  }
}
