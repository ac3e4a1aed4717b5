import type { QorId } from '../json/qor_json'
import { body, query } from './qor_sender'
import type { ZVNetSender } from './zv_net_sender'

/** Without a semester and a year: the classes of the present school year. */
export type ClassListQuery = { gradeCode: string; semester?: string; year?: string }

export type ClassStudentQuery = {
  classorgId: QorId
  pageNum: number
  pageSize: number
  searchKeyWord?: string | undefined
}

export interface ClassStudentInfo {
  classorgId: QorId
  phoneNumber: string
  stuName: string
  stuUserId: QorId
  stuNo: string
  schoolRegNo: string
  cityRegNo: string
}

const students = 'usercenter/teacher/classorg/student'

/** The classes that a user manages, and their students. */
export class QorClassManageNet {
  static get_user_grade_list(): ZVNetSender {
    return query('GET', 'usercenter/teacher/permission/usergrade')
  }

  static get_user_class_list(params: ClassListQuery, schoolId: QorId = 0): ZVNetSender {
    const sender = query('GET', 'usercenter/teacher/classorg/listbygrade', params)
    if (schoolId <= 0) return sender
    return { ...sender, header: { ...sender.header, schoolID: String(schoolId) } }
  }

  static get_user_class_student_list(params: ClassStudentQuery): ZVNetSender {
    return query('GET', students, params)
  }

  /** A number that is empty is left out, which clears it. */
  static modify_user_class_student_info(info: ClassStudentInfo): ZVNetSender {
    const { classorgId, phoneNumber, stuName, stuUserId } = info
    return body('POST', `${students}/editstuuserinfo`, {
      classorgId,
      phoneNumber,
      stuName,
      stuUserId,
      stuNo: info.stuNo || undefined,
      schoolRegNo: info.schoolRegNo || undefined,
      cityRegNo: info.cityRegNo || undefined,
    })
  }

  static reset_user_class_student_pwd(studentIds: QorId[]): ZVNetSender {
    return body('POST', `${students}/resetpassword`, studentIds)
  }
}
