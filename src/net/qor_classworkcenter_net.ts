import type { QorId, QorJsonMap } from '../json/qor_json'
import { QorUser } from '../model/qor_user'
import { body, query, silent } from './qor_sender'
import type { ZVNetSender } from './zv_net_sender'

/** Offline classwork, or review handbooks. */
export type ClassworkType = 'REGULAR' | 'QUICK_REVIEW'

/** An empty code asks for all. Times are milliseconds, as texts. */
export interface ClassworkTaskFilter {
  gradeCode: string
  courseCode: string
  startDateTime: string
  endDateTime: string
  type: ClassworkType
}

export type ClassworkAnalysisFilter = Record<
  'gradeCode' | 'courseCode' | 'year' | 'semester' | 'startDayMs' | 'endDayMs',
  string
>

/** What a teacher gave for one question. */
export type ClassworkMarkingRecord = {
  needEmend: boolean
  missionId: QorId
  rotate: number
  markingDataUrl: string
  correctFlag: 'CORRECT' | 'HALF_CORRECT' | 'ERROR'
  /** With one decimal: "3.0". */
  stuScore: string
  itemScores: string[]
}

/** The parts of a personalized handbook, or the edition of a general one. */
export type ClassworkHandbookRequest =
  | { classworkId: QorId; personalParts: string[] }
  | { classworkId: QorId; userType: string }

export const classworkTaskPageSize = 20

const teacher = 'classworkcenter/teacher'
const marking = `${teacher}/markingV2`
const progress = `${teacher}/markingProgress`
const publishRoles = `${teacher}/classwork/setting/publish/roles`

/** Classwork: its tasks and classes, marking, reopening and handbooks. */
export class QorClassworkcenterNet {
  // Tasks and their classes. Where `classIds` is empty, all classes are meant.

  static post_classworkcenter_teacher_marking_myClassworkTask(
    pageNum: number,
    { gradeCode, courseCode, startDateTime, endDateTime, type }: ClassworkTaskFilter,
  ): ZVNetSender {
    const path = QorUser.instance.isManager()
      ? 'classworkcenter/operation/marking/operationTask'
      : `${teacher}/marking/myClassworkTask`
    return body('POST', path, {
      pageNum,
      pageSize: classworkTaskPageSize,
      gradeCode: gradeCode || null,
      courseCode: courseCode || null,
      startDateTime,
      endDateTime,
      scanMark: false,
      type,
    })
  }

  static post_classworkcenter_teacher_markingProgress_myClassProgress(
    classworkId: QorId,
  ): ZVNetSender {
    return query('POST', `${progress}/myClassProgress`, { classworkId })
  }

  static post_classworkcenter_teacher_markingProgress_publish(
    classworkId: QorId,
    classIds: QorId[],
    publish: boolean,
  ): ZVNetSender {
    return query('POST', `${progress}/publish`, { classworkId, classIds, publish })
  }

  static post_classworkcenter_teacher_markingProgress_finish(
    classworkId: QorId,
    classIds: QorId[],
  ): ZVNetSender {
    return query('POST', `${progress}/finish`, { classworkId, classIds })
  }

  static post_classworkcenter_teacher_markingSetting_reopenFinishedClasswork(
    classworkId: QorId,
    classIds: QorId[],
  ): ZVNetSender {
    const path = `${teacher}/markingSetting/reopenFinishedClasswork`
    return body('POST', path, { classworkId, classIds })
  }

  static get_classworkcenter_teacher_classwork_setting_publish_roles(
    classworkId: QorId,
  ): ZVNetSender {
    return query('GET', publishRoles, { classworkId })
  }

  static post_classworkcenter_teacher_classwork_setting_publish_roles(
    classworkId: QorId,
    roles: string[],
  ): ZVNetSender {
    return body('POST', `${publishRoles}?classworkId=${classworkId}`, roles)
  }

  // Marking

  static getTeacherMarkingV2GetByQuestion(classId: QorId, classworkId: QorId): ZVNetSender {
    return query('GET', `${marking}/getByQuestion`, { classId, classworkId, emend: false })
  }

  static getTeacherMarkingV2GetByStudent(classId: QorId, classworkId: QorId): ZVNetSender {
    return query('GET', `${marking}/getByStudent`, { classId, classworkId })
  }

  static getClassworkAiQuestionInfo(classworkId: QorId): ZVNetSender {
    return query('GET', `${marking}/getAiQuestionInfo`, { classworkId })
  }

  static getClassworkStudentQuestions(classworkId: QorId, stuId: QorId): ZVNetSender {
    return query('GET', `${marking}/stuQuestionInfoByStu`, { classworkId, stuId })
  }

  static getClassworkMarkingMissions(
    classworkId: QorId,
    classId: QorId,
    questionSeqs: number[],
  ): ZVNetSender {
    const params = { classworkId, classId, questionSeqs, stuId: null }
    return body('POST', `${marking}/questionMissions`, params)
  }

  static getClassworkStudentAnswers(
    classworkId: QorId,
    missionDetailIds: QorId[],
    questionRect: QorJsonMap = {},
    rects: QorJsonMap[] = [],
  ): ZVNetSender {
    const params = { classworkId, missionDetailIds, questionRect, rects }
    return body('POST', `${marking}/stuQuestionInfoV2`, params)
  }

  /** The marking screen has its own words for a refusal. */
  static saveClassworkMarkingInfo(
    classworkId: QorId,
    records: ClassworkMarkingRecord[],
  ): ZVNetSender {
    const path = `${marking}/batchSaveMarkingInfo?classworkId=${classworkId}`
    return silent(body('POST', path, records))
  }

  static getClassworkOriginalQuestion(classworkId: QorId, totalSeq: number): ZVNetSender {
    return query('POST', `${marking}/viewQuestion`, { classworkId, totalSeq })
  }

  // Handbooks

  static post_classworkcenter_teacher_classwork_recommend_download(
    request: ClassworkHandbookRequest,
  ): ZVNetSender {
    return body('POST', `${marking}/recommendDownload`, request)
  }

  // Reopening

  static get_classworkcenter_teacher_monitor_classInfo(classworkId: QorId): ZVNetSender {
    return query('GET', `${teacher}/monitor/classInfo`, { classworkId })
  }

  static get_classworkcenter_teacher_monitor_stuInfo(
    classworkId: QorId,
    classId: QorId,
  ): ZVNetSender {
    return query('GET', `${teacher}/monitor/stuInfo`, { classworkId, classId })
  }

  static get_classworkcenter_teacher_monitor_revertStuClasswork(
    classworkId: QorId,
    stuId: QorId,
  ): ZVNetSender {
    return query('GET', `${teacher}/monitor/revertStuClasswork`, { classworkId, stuId })
  }

  // Analysis

  static get_classworkcenter_teacher_classwork_analysislist(
    pageNum: number,
    { gradeCode, courseCode, year, semester, startDayMs, endDayMs }: ClassworkAnalysisFilter,
  ): ZVNetSender {
    const filter = { gradeCode, courseCode, year, semester, startDayMs, endDayMs }
    return query('GET', `${teacher}/classwork/analysislist`, {
      pageNum,
      pageSize: 10,
      ...filter,
      createMode: 'MANUALLY,IMPORTED,REFERENCE',
    })
  }
}
