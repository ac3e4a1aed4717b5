import type { QorId } from '../json/qor_json'
import { query } from './qor_sender'
import type { ZVNetSender } from './zv_net_sender'

/** The videos of holiday homework. */
export class QorHolidayvideoNet {
  static get_holidayvideo_common_holidayvideo_isAuditor(): ZVNetSender {
    return query('GET', 'holidayvideo/common/holidayvideo/isAuditor')
  }

  static get_holidayvideo_teacher_studentholidayvideo_video_vodVideoPlanVO(
    homeworkId: QorId,
    questionId: string,
    analysisSource: boolean,
  ): ZVNetSender {
    const path = 'holidayvideo/teacher/studentholidayvideo/video/vodVideoPlanVO'
    return query('GET', path, { homeworkId, questionId, analysisSource })
  }
}
