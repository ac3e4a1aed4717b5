import type { QorId, QorJsonMap } from '../json/qor_json'
import { body, query, silent } from './qor_sender'
import type { ZVNetSender } from './zv_net_sender'

/** What a teacher gave for one answer. Points travel as texts ("3.0"), verdicts as numbers. */
export type HomeworkMarkingRecord = {
  missionDetailId: QorId
  markingDataUrl: string
  correctFlag: number
  stuScore: string | number
  itemScores: (string | number)[]
  /** Degrees, one for each picture. Only when one was turned. */
  rotates?: number[]
}

export type HomeworkExceptionDeal = {
  markingInfo: HomeworkMarkingRecord
  /** The answer whose pictures this one takes over. */
  replacementMarkingMissionDetailId?: QorId
}

/** What is `undefined` is not sent; an empty text is. Times are milliseconds. */
export interface HomeworkListFilter {
  holidayTaskId?: QorId | undefined
  holidayTaskType?: number | undefined
  homeworkId?: QorId | undefined
  gradeCode?: string | undefined
  subjectCode?: string | undefined
  year?: string | undefined
  semester?: string | undefined
  startTime?: number | undefined
  endTime?: number | undefined
  keyword?: string | undefined
  videoStartDatetime?: number | undefined
  videoEndDatetime?: number | undefined
}

export type HolidayHomeworkFilter = Pick<
  HomeworkListFilter,
  'holidayTaskType' | 'subjectCode' | 'videoStartDatetime' | 'videoEndDatetime'
> & { nameLike?: string | undefined }

export type HomeworkAnalysisFilter = Record<
  'grade' | 'subject' | 'year' | 'semester' | 'startTime' | 'endTime' | 'type' | 'status',
  string
>

const marking = 'homework/teacher/homework/marking'
const unified = 'homework/teacher/marking/unified'
const exception = 'homework/teacher/homework/exception'
const monitoring = 'homework/teacher/homework/monitoring'
export const holidayMarking = 'homework/teacher/holiday/marking'
const studentHoliday = 'homework/student/holidaytask/homework'

/** `type` names one module of a holiday homework, such as "EXERCISES". Others have none. */
export function ofModule(type: string | undefined) {
  return { studentHomeworkType: type || undefined }
}

/** Homework: its lists, marking, reopening and monitoring. */
export class QorHomeworkNet {
  // Marking by question and by student, reopening

  static get_homework_teacher_homework_marking_list(
    pageNum: number,
    pageSize: number,
    filter: HomeworkListFilter = {},
  ): ZVNetSender {
    return query('GET', `${marking}/list`, {
      pageNum,
      pageSize,
      holidayTaskId: filter.holidayTaskId,
      holidayTaskType: filter.holidayTaskType,
      id: filter.homeworkId,
      gradeCode: filter.gradeCode,
      subjectCode: filter.subjectCode,
      year: filter.year,
      semester: filter.semester,
      startTime: filter.startTime,
      endTime: filter.endTime,
      keyword: filter.keyword,
      videoStartDatetime: filter.videoStartDatetime,
      videoEndDatetime: filter.videoEndDatetime,
    })
  }

  static get_teacher_homework_marking_get(
    homeworkId: QorId,
    classId: QorId | undefined,
    type?: string,
  ): ZVNetSender {
    return query('GET', `${marking}/get`, {
      homeworkId,
      classId: classId ?? null,
      ...ofModule(type),
    })
  }

  static get_teacher_homework_marking_get_by_student(
    homeworkId: QorId,
    classId: QorId | undefined,
    type?: string,
  ): ZVNetSender {
    return query('GET', `${marking}/get_by_student`, {
      homeworkId,
      classId: classId ?? null,
      ...ofModule(type),
    })
  }

  static get_teacher_homework_marking_class_info(homeworkId: QorId, type?: string): ZVNetSender {
    return query('GET', `${marking}/class_info`, { homeworkId, ...ofModule(type) })
  }

  static get_homework_teacher_homework_marking_stu_question_info(
    homeworkId: QorId,
    missionDetailIds: readonly QorId[],
  ): ZVNetSender {
    const params = { missionDetailIds: [...missionDetailIds], homeworkId }
    return query('GET', `${marking}/stu_question_info`, params)
  }

  static get_homework_teacher_homework_marking_stu_question_info_by_stu(
    homeworkId: QorId,
    stuId: QorId | undefined,
    type?: string,
  ): ZVNetSender {
    const params = { homeworkId, stuId: stuId ?? null, ...ofModule(type) }
    return query('GET', `${marking}/stu_question_info_by_stu`, params)
  }

  static get_homework_teacher_homework_marking_question_missions(
    homeworkId: QorId,
    classId: QorId | undefined,
    questionSeq: number,
    type?: string,
  ): ZVNetSender {
    const params = { homeworkId, classId: classId ?? null, seqs: [questionSeq], ...ofModule(type) }
    return body('POST', `${marking}/question_missions`, params)
  }

  static post_homework_teacher_homework_marking_batch_save_marking_info(
    homeworkId: QorId,
    records: HomeworkMarkingRecord[],
  ): ZVNetSender {
    const path = `${marking}/batch_save_marking_info?homeworkId=${homeworkId}`
    return silent(body('POST', path, records))
  }

  static get_teacher_homework_marking_revert_stu_homework(
    homeworkId: QorId,
    stuId: QorId,
    type?: string,
  ): ZVNetSender {
    return query('GET', `${marking}/revert_stu_homework`, { homeworkId, stuId, ...ofModule(type) })
  }

  static get_teacher_homework_marking_batch_revert_stu_homework(
    homeworkId: QorId,
    stuIds: readonly QorId[],
    type?: string,
  ): ZVNetSender {
    const params = { homeworkId, stuIds: [...stuIds], ...ofModule(type) }
    return body('POST', `${marking}/batch_revert_stu_homework`, params)
  }

  /** Here an empty type is sent too. */
  static get_teacher_homework_marking_revert_classOrgList(
    homeworkId: QorId,
    studentHomeworkType?: string,
  ): ZVNetSender {
    return query('GET', `${marking}/revert/classOrgList`, { homeworkId, studentHomeworkType })
  }

  static post_teacher_homework_marking_holiday_list(): ZVNetSender {
    return query('POST', `${marking}/holiday/list`)
  }

  // Marking under a quota

  static get_teacher_homework_marking_unified_my_homework_question_mark_detail(
    homeworkId: QorId,
  ): ZVNetSender {
    return query('GET', `${unified}/my_homework_question_mark_detail`, { homeworkId })
  }

  static get_homework_teacher_marking_unified_my_homework_missions(
    homeworkId: QorId,
    questionSeq: number,
  ): ZVNetSender {
    return query('POST', `${unified}/my_homework_missions`, { homeworkId, questionSeq })
  }

  static post_homework_teacher_marking_unified_homework_mission_info(
    missionId: QorId,
  ): ZVNetSender {
    return query('POST', `${unified}/homework_mission_info`, { missionId })
  }

  static post_homework_teacher_marking_unified_homework_efficient_mission_info(
    homeworkId: QorId,
    questionSeq: number,
  ): ZVNetSender {
    const params = { homeworkId, questionSeq, fetchCount: 1 }
    return body('POST', `${unified}/homework_efficient_mission_info`, params)
  }

  static get_teacher_homework_marking_unified_homework_marking_status(
    homeworkId: QorId,
  ): ZVNetSender {
    return query('GET', `${unified}/homework_marking_status`, { homeworkId })
  }

  static post_homework_teacher_marking_unified_question_marking_progress(
    homeworkId: QorId,
    questionSeq: number,
  ): ZVNetSender {
    return body('POST', `${unified}/question_marking_progress`, { homeworkId, questionSeq })
  }

  static post_homework_teacher_marking_unified_save_question_marking_info(
    record: HomeworkMarkingRecord,
  ): ZVNetSender {
    return silent(body('POST', `${unified}/save_question_marking_info`, record))
  }

  // Problem papers

  static get_homework_teacher_homework_exception_question_info(homeworkId: QorId): ZVNetSender {
    return query('GET', `${exception}/question_info`, { homeworkId })
  }

  static post_homework_teacher_homework_exception_my_question_missions(
    homeworkId: QorId,
    questionSeq: number,
  ): ZVNetSender {
    return body('POST', `${exception}/my_question_missions`, { homeworkId, questionSeq })
  }

  static get_homework_teacher_homework_exception_stu_exception_info(
    exceptionId: QorId,
  ): ZVNetSender {
    return query('GET', `${exception}/stu_exception_info`, { exceptionId })
  }

  static post_homework_teacher_homework_exception_stu_exception_info_efficient(
    homeworkId: QorId,
    questionSeq: number,
  ): ZVNetSender {
    const params = { homeworkId, questionSeq, fetchCount: 1, onlyNew: false }
    return body('POST', `${exception}/stu_exception_info_efficient`, params)
  }

  static post_homework_teacher_homework_exception_deal_un_lock(
    deal: HomeworkExceptionDeal,
  ): ZVNetSender {
    return silent(body('POST', `${exception}/deal_un_lock`, deal))
  }

  static get_homework_teacher_homework_exception_history(
    homeworkId: QorId,
    status: 'SUBMIT' | 'DEAL',
    pageNum: number,
  ): ZVNetSender {
    return query('GET', `${exception}/history`, { pageNum, pageSize: 10, homeworkId, status })
  }

  // Monitoring

  static get_teacher_homework_monitoring_info(homeworkId: QorId): ZVNetSender {
    return query('GET', `${monitoring}/info`, { homeworkId })
  }

  static get_teacher_homework_monitoring_modules(homeworkId: QorId): ZVNetSender {
    return query('GET', `${monitoring}/modules`, { homeworkId })
  }

  static get_teacher_homework_monitoring_class_info(homeworkId: QorId, type?: string): ZVNetSender {
    return query('GET', `${monitoring}/class_info`, { homeworkId, type })
  }

  static get_teacher_homework_monitoring_status_overview(
    homeworkId: QorId,
    type?: string,
  ): ZVNetSender {
    return query('GET', `${monitoring}/status/overview`, { homeworkId, type })
  }

  static get_teacher_homework_monitoring_status_marking_mission(
    homeworkId: QorId,
    type?: string,
  ): ZVNetSender {
    return query('GET', `${monitoring}/status/marking/mission`, { homeworkId, type })
  }

  static get_teacher_homework_monitoring_status_marking_reviewer(
    homeworkId: QorId,
    type?: string,
  ): ZVNetSender {
    return query('GET', `${monitoring}/status/marking/reviewer`, { homeworkId, type })
  }

  static get_teacher_homework_monitoring_status_student_list(
    homeworkId: QorId,
    classId: QorId,
    sortType: string | number | undefined,
    type?: string,
  ): ZVNetSender {
    const params = { homeworkId, classId, sortType: sortType ?? null, type }
    return query('GET', `${monitoring}/status/student/list`, params)
  }

  static get_teacher_homework_monitoring_stuscore_rate(
    homeworkId: QorId,
    classId: QorId,
    type?: string,
  ): ZVNetSender {
    return query('GET', `${monitoring}/stuscore/rate`, { homeworkId, classId, ...ofModule(type) })
  }

  static get_teacher_homework_monitoring_checkRequireSyncStudents(
    homeworkId: QorId,
    holidayTaskId: QorId,
    type?: string,
  ): ZVNetSender {
    const params = { homeworkId, holidayTaskId, type }
    return query('GET', `${monitoring}/checkRequireSyncStudents`, params)
  }

  static put_teacher_homework_monitoring_syncStudents(
    homeworkId: QorId,
    holidayTaskId: QorId,
    type?: string,
  ): ZVNetSender {
    return query('PUT', `${monitoring}/syncStudents`, { homeworkId, holidayTaskId, type })
  }

  // Analysis

  static get_homework_teacher_homework_analysis_list(
    pageNum: number,
    { grade, subject, year, semester, startTime, endTime, type, status }: HomeworkAnalysisFilter,
  ): ZVNetSender {
    const filter = { grade, subject, year, semester, startTime, endTime, type, status }
    const params = { pageNum, pageSize: 10, ...filter }
    return query('GET', 'homework/teacher/homework/analysis/list', params)
  }

  static post_teacher_homework_analysis_classstuscore(
    homeworkId: QorId,
    classorgId: QorId,
    type?: string,
  ): ZVNetSender {
    const params = { homeworkId, classorgId, ...ofModule(type) }
    return query('POST', 'homework/teacher/homework/analysis/classstuscore', params)
  }

  // Holiday homework

  static get_homework_teacher_holiday_marking_resource_get(homeworkId: QorId): ZVNetSender {
    return query('GET', `${holidayMarking}/resource/get`, { homeworkId })
  }

  static get_teacher_holiday_marking_revert_list(
    homeworkId: QorId,
    classId: QorId,
    type?: string,
  ): ZVNetSender {
    const params = { homeworkId, classId, ...ofModule(type) }
    return query('GET', `${holidayMarking}/revert/list`, params)
  }

  static get_homework_appoint_holidayTask_listshelvedtask(): ZVNetSender {
    return query('GET', 'homework/appoint/holidayTask/listshelvedtask')
  }

  static get_homework_appoint_holidayTask_listshelvedcourse(holidayTaskId?: QorId): ZVNetSender {
    const params = { holidayTaskId: holidayTaskId ?? null }
    return query('GET', 'homework/appoint/holidayTask/listshelvedcourse', params)
  }

  static get_homework_appoint_holidayTask_homework_list(
    holidayTaskId: QorId,
    pageNum: number,
    filter: HolidayHomeworkFilter = {},
  ): ZVNetSender {
    return query('GET', 'homework/appoint/holidayTask/homework/list', {
      pageNum,
      pageSize: 10,
      holidayTaskId,
      type: filter.holidayTaskType,
      subjectCode: filter.subjectCode,
      videoStartDatetime: filter.videoStartDatetime,
      videoEndDatetime: filter.videoEndDatetime,
      nameLike: filter.nameLike,
    })
  }

  /** `paperId`: of the holiday homework that holds the question. */
  static getHolidayHtmlByQuestionId(paperId: QorId, questionId: string): ZVNetSender {
    const path = 'homework/common/holidaytask/question/content/html'
    return query('GET', path, { id: paperId, questionId })
  }

  // Homework as a student sees it

  /** A sign of life: it neither waits for a new token nor asks for one. */
  static post_homework_student_homework_refresh_answer_record(
    homeworkId: QorId,
    type?: string,
  ): ZVNetSender {
    const path = 'homework/student/homework/refresh_answer_record'
    return { ...silent(body('POST', path, { homeworkId, ...ofModule(type) })), needAuth: false }
  }

  static get_homework_student_holidaytask_homework_list(
    holidayTaskId: QorId,
    nameLike: string,
    pageNum: number,
  ): ZVNetSender {
    const params = { pageNum, pageSize: 20, holidayTaskId, nameLike, type: 1 }
    return query('GET', `${studentHoliday}/list`, params)
  }

  static get_homework_student_holidaytask_homework_reading_get(homeworkId: QorId): ZVNetSender {
    return query('GET', `${studentHoliday}/reading/get`, { homeworkId })
  }

  static get_homework_student_holidaytask_homework_schedule_get(homeworkId: QorId): ZVNetSender {
    return query('GET', `${studentHoliday}/schedule/get`, { homeworkId })
  }

  static post_homework_student_holidaytask_homework_reading_save(answer: QorJsonMap): ZVNetSender {
    return body('POST', `${studentHoliday}/reading/save`, answer)
  }
}
