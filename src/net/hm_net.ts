import type { QorId } from '../json/qor_json'
import { holidayMarking, ofModule, QorHomeworkNet } from './qor_homework_net'
import { body, query } from './qor_sender'
import type { ZVNetSender } from './zv_net_sender'

/** How a class stands with punch-in or reading homework, and the AI check of its photos. */
export class HMNet {
  static getScheduleOrReadingDetail(classId: QorId, homeworkId: QorId, type?: string): ZVNetSender {
    const params = { classId, homeworkId, ...ofModule(type) }
    return query('GET', `${holidayMarking}/getScheduleOrReadingDetail`, params)
  }

  static getClassInfo(homeworkId: QorId, type?: string): ZVNetSender {
    return QorHomeworkNet.get_teacher_homework_marking_class_info(homeworkId, type)
  }

  static getScheduleAiStuList(classId: QorId, homeworkId: QorId): ZVNetSender {
    return query('GET', `${holidayMarking}/getScheduleAIStuList`, { classId, homeworkId })
  }

  static aiCheck(classId: QorId, homeworkId: QorId, stuIds: readonly QorId[]): ZVNetSender {
    return body('POST', `${holidayMarking}/aiCheck`, { classId, homeworkId, stuIds: [...stuIds] })
  }
}
