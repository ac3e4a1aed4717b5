import { query } from './qor_sender'
import type { ZVNetSender } from './zv_net_sender'

/** The videos of holiday homework. */
export class QorHolidayvideoNet {
  static get_holidayvideo_common_holidayvideo_isAuditor(): ZVNetSender {
    return query('GET', 'holidayvideo/common/holidayvideo/isAuditor')
  }
}
