import type { QorId, QorJsonMap } from '../json/qor_json'
import { holidayMarking } from './qor_homework_net'
import { body, query } from './qor_sender'
import type { ZVNetSender } from './zv_net_sender'

/** Correcting reading homework, and the teacher's own quick comments. */
export class AHNet {
  static get_teacher_holiday_marking_stuReadingInfo(
    homeworkId: QorId,
    studentId: QorId,
  ): ZVNetSender {
    return query('GET', `${holidayMarking}/stuReadingInfo`, { homeworkId, studentId })
  }

  static post_teacher_holiday_marking_saveReadingMarkingInfo(correction: QorJsonMap): ZVNetSender {
    return body('POST', `${holidayMarking}/saveReadingMarkingInfo`, correction)
  }

  /** The comments come under "userComment". A teacher without any gets no data. */
  static get_teacher_holiday_marking_userComment_get(): ZVNetSender {
    return query('GET', `${holidayMarking}/userComment/get`)
  }

  static post_teacher_holiday_marking_userComment_save(comments: readonly string[]): ZVNetSender {
    const records = comments.map((content) => ({ content }))
    return body('POST', `${holidayMarking}/userComment/save`, records)
  }
}
