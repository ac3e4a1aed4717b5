import type { QorId, QorJsonMap } from '../json/qor_json'
import { holidayMarking, ofModule } from './qor_homework_net'
import { body, query } from './qor_sender'
import type { ZVNetSender } from './zv_net_sender'

/** Correcting punch-in homework. */
export class PIHNet {
  static get_teacher_holiday_marking_stuScheduleInfo(
    homeworkId: QorId,
    studentId: QorId,
    type?: string,
  ): ZVNetSender {
    const params = { homeworkId, studentId, ...ofModule(type) }
    return query('GET', `${holidayMarking}/stuScheduleInfo`, params)
  }

  static post_teacher_holiday_marking_saveScheduleMarkingInfo(correction: QorJsonMap): ZVNetSender {
    return body('POST', `${holidayMarking}/saveScheduleMarkingInfo`, correction)
  }
}
