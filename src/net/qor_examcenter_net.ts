import type { QorId } from '../json/qor_json'
import { QorUser } from '../model/qor_user'
import { body, query } from './qor_sender'
import type { ZVNetSender } from './zv_net_sender'

/** A teacher who gets tasks of another one, and how many. */
export interface AssignedTeacher {
  teacherId: QorId
  count: number
}

interface OfClass {
  classId?: QorId | undefined
}

/** The filter of the exam analyses. Times are texts of milliseconds. */
export interface AnalysisFilter {
  gradeCode: string
  subject: string
  year: string
  semester: string
  startDayMs: string
  endDayMs: string
}

/** Answers of one question that are marked by machine. */
export interface AiMarkingTask {
  exampaperId: QorId
  classIds: QorId[]
  questionType: string
  aiMarkingSettingIds: QorId[]
}

/** Everything around the marking of exams. The marking screen itself has `ExamMarkingNet`. */
export class QorExamcenterNet {
  // Marking tasks, samples of marked answers

  /** Operation staff see the tasks of all schools. */
  static get_examcenter_teacher_marking_myPaperTask(
    pageNum: number,
    gradeCode: string,
    subject: string,
    startDateTime: string,
    endDateTime: string,
    examType: string,
  ): ZVNetSender {
    const range = { startDateTime, endDateTime }
    const params = { pageNum, pageSize: 20, gradeCode, subject, ...range, examType }
    return QorUser.instance.isManager()
      ? body('POST', 'examcenter/operation_specialist/marking/operation_paper_task', params)
      : query('GET', 'examcenter/teacher/marking/my_paper_task', params)
  }

  static get_examcenter_teacher_marking_paper_marking_status(
    examPaperId: QorId,
    { classId }: OfClass = {},
  ): ZVNetSender {
    const path = 'examcenter/teacher/marking/paper_marking_status'
    return query('GET', path, { examPaperId, classId })
  }

  static get_examcenter_teacher_marking_my_paper_task_question_info(
    examPaperId: QorId,
    userId: QorId,
    classId?: QorId,
  ): ZVNetSender {
    const params = { examPaperId, userId, needMarkedDetail: true, classId }
    return query('GET', 'examcenter/teacher/marking/my_paper_task/question_info', params)
  }

  static get_examcenter_teacher_marking_teacher_question_task_info(
    teacherId: QorId,
    settingDetailId: QorId,
  ): ZVNetSender {
    const params = { teacherId, settingDetailId }
    return query('GET', 'examcenter/teacher/marking/teacher_question_task_info', params)
  }

  static post_examcenter_teacher_marking_batch_assign_task_info(
    originTeacherId: QorId,
    settingDetailId: QorId,
    teachers: readonly AssignedTeacher[],
    classId?: QorId,
  ): ZVNetSender {
    const { schoolId = 0 } = QorUser.instance
    const assignTeacherInfo = teachers.map(({ teacherId, count }) => ({
      teacherId,
      schoolId,
      count,
    }))
    const questionInfo = [{ settingDetailId, assignTeacherInfo }]
    const params = { originTeacherId, questionInfo, classId }
    return body('POST', 'examcenter/teacher/marking/batch_assign_task_info', params)
  }

  static get_examcenter_teacher_marking_get_teacher_marking_class(
    examPaperId: QorId,
    teacherId: QorId,
  ): ZVNetSender {
    const params = { examPaperId, teacherId }
    return query('GET', 'examcenter/teacher/marking/get_teacher_marking_class', params)
  }

  static get_examcenter_teacher_marking_sample_question_info(
    examPaperId: QorId,
    questionId: QorId,
  ): ZVNetSender {
    const params = { examPaperId, questionId }
    return query('GET', 'examcenter/teacher/marking/sample_question_info', params)
  }

  /** `type` is 1 for marked and 2 for arbitrated answers. */
  static post_examcenter_teacher_marking_extract_stu_question_info(
    examPaperId: QorId,
    questionId: QorId,
    type: 1 | 2,
    isFullPicture: boolean,
    filter: {
      teacherId?: QorId | undefined
      lowScore?: string | undefined
      highScore?: string | undefined
    } = {},
  ): ZVNetSender {
    const { teacherId, lowScore, highScore } = filter
    const subject = { extractCount: 50, examPaperId, questionId, type, isFullPicture }
    const params = { ...subject, teacherId, lowScore, highScore }
    return body('POST', 'examcenter/teacher/marking/extract_stu_question_info', params)
  }

  static get_examcenter_teacher_marking_marking_roll_back(
    examPaperId: QorId,
    missionId: QorId,
    type: 1 | 2,
    message: string,
  ): ZVNetSender {
    const params = { examPaperId, missionId, type, message }
    return query('GET', 'examcenter/teacher/marking/marking_roll_back', params)
  }

  static post_examcenter_teacher_marking_exceptionQuestion_history(
    pageNum: number,
    examPaperId: QorId,
    status: string,
    classId?: QorId,
  ): ZVNetSender {
    const params = { pageNum, pageSize: 10, examPaperId, status, classId }
    return query('GET', 'examcenter/teacher/marking/exceptionQuestion/history', params)
  }

  // Progress of classes and teachers, monitor

  static post_examcenter_teacher_markingProgress_my_class_progress(
    examPaperId: QorId,
  ): ZVNetSender {
    const path = 'examcenter/teacher/markingprogress/my_class_progress'
    return query('POST', path, { examPaperId })
  }

  static post_examcenter_teacher_markingprogress_class_progress(examPaperId: QorId): ZVNetSender {
    const params = { examPaperId, queryClassStatus: true }
    return query('POST', 'examcenter/teacher/markingprogress/class_progress', params)
  }

  static get_examcenter_teacher_markingprogress_ai_class_progress(
    examPaperId: QorId,
    classAuth?: boolean,
  ): ZVNetSender {
    const params = { examPaperId, schoolId: QorUser.instance.schoolId ?? 0, classAuth }
    return query('GET', 'examcenter/teacher/markingprogress/aiClassProgress', params)
  }

  static get_examcenter_teacher_markingprogress_exam_paper_ai_class_info(
    examPaperId: QorId,
    questionType: string,
    classAuth?: boolean,
  ): ZVNetSender {
    const params = {
      examPaperId,
      questionType,
      schoolId: QorUser.instance.schoolId ?? 0,
      classAuth,
    }
    return query('GET', 'examcenter/teacher/markingprogress/examPaperAIClassInfo', params)
  }

  static post_examcenter_teacher_markingprogress_teacher_school_progress(
    examPaperId: QorId,
    schoolId?: QorId,
  ): ZVNetSender {
    const params = { examPaperId, schoolId }
    return query('POST', 'examcenter/teacher/markingprogress/teacher_school_progress', params)
  }

  static post_examcenter_teacher_markingprogress_by_question_new(
    examPaperId: QorId,
    part: OfClass & { teacherId?: QorId | undefined; questionIds?: QorId[] | undefined } = {},
  ): ZVNetSender {
    const { teacherId, classId, questionIds = [] } = part
    const params = {
      examPaperId,
      teacherIds: listOf(teacherId),
      classIds: listOf(classId),
      questionIds: questionIds.length > 0 ? questionIds : undefined,
    }
    return body('POST', 'examcenter/teacher/markingprogress/by_question_new', params)
  }

  static post_examcenter_teacher_markingprogress_by_teacher_new(
    examPaperId: QorId,
    questionId: QorId,
    { classId }: OfClass = {},
  ): ZVNetSender {
    const params = { examPaperId, questionIds: [questionId], classIds: listOf(classId) }
    return body('POST', 'examcenter/teacher/markingprogress/by_teacher_new', params)
  }

  static post_examcenter_teacher_markingprogress_by_teacher_arbitration(
    examPaperId: QorId,
    questionId: QorId,
  ): ZVNetSender {
    const params = { examPaperId, questionId }
    return query('POST', 'examcenter/teacher/markingprogress/by_teacher_arbitration', params)
  }

  static post_examcenter_teacher_markingprogress_by_teacher_issue(
    examPaperId: QorId,
    questionId: QorId,
    { classId }: OfClass = {},
  ): ZVNetSender {
    const params = { examPaperId, questionId, classId }
    return query('POST', 'examcenter/teacher/markingprogress/by_teacher_issue', params)
  }

  static get_examcenter_teacher_markingprogress_monitoring_question_ids(
    exampaperId: QorId,
    classId?: QorId,
  ): ZVNetSender {
    const params = { exampaperId, classId }
    return query('GET', 'examcenter/teacher/markingprogress/monitoring/question_ids', params)
  }

  static get_examcenter_teacher_markingprogress_monitoring_question_review(
    exampaperId: QorId,
    questionId: QorId,
    { classId }: OfClass = {},
  ): ZVNetSender {
    const params = { exampaperId, questionId, classId }
    return query('GET', 'examcenter/teacher/markingprogress/monitoring/question_review', params)
  }

  static get_examcenter_teacher_markingprogress_monitoring_total_review(
    exampaperId: QorId,
    { classId }: OfClass = {},
  ): ZVNetSender {
    const params = { exampaperId, classId }
    return query('GET', 'examcenter/teacher/markingprogress/monitoring/total_review', params)
  }

  static get_examcenter_teacher_markingprogress_monitoring_stu_avg_score(
    exampaperId: QorId,
    { classId }: OfClass = {},
  ): ZVNetSender {
    const params = { exampaperId, classId }
    return query('GET', 'examcenter/teacher/markingprogress/monitoring/stu_avg_score', params)
  }

  static get_examcenter_teacher_markingprogress_monitoring_doubleMarkQuestionInfo(
    examPaperId: QorId,
  ): ZVNetSender {
    const path = 'examcenter/teacher/markingprogress/monitoring/doubleMarkQuestionInfo'
    return query('GET', path, { examPaperId })
  }

  /** From which difference to the arbitration on a marker's score counts as abnormal. */
  static post_examcenter_teacher_markingprogress_monitoring_saveDoubleMarkQuestionInfo(
    questions: readonly { questionId: QorId; score: number | null }[],
  ): ZVNetSender {
    const path = 'examcenter/teacher/markingprogress/monitoring/saveDoubleMarkQuestionInfo'
    const rules = questions.map(({ questionId, score }) => ({ questionId, score }))
    return body('POST', path, rules)
  }

  static get_examcenter_teacher_monitor_teacher_online_static(examPaperId: QorId): ZVNetSender {
    return query('GET', 'examcenter/teacher/monitor/teacher_online_static', { examPaperId })
  }

  // Ending, resetting and reopening the marking

  static get_examcenter_teacher_markingset_get_paper_bind_exam_info(
    examPaperId: QorId,
  ): ZVNetSender {
    const path = 'examcenter/teacher/markingset/get_paper_bind_exam_info'
    return query('GET', path, { examPaperId })
  }

  static get_examcenter_teacher_markingset_validateAIStat(
    examPaperId: QorId,
    classId: QorId,
  ): ZVNetSender {
    const params = { examPaperId, classId }
    return query('GET', 'examcenter/teacher/markingset/validateAIStat', params)
  }

  static put_examcenter_teacher_markingset_finishByClass(
    examPaperId: QorId,
    classId: QorId,
  ): ZVNetSender {
    const params = { examPaperId, classId }
    return query('PUT', 'examcenter/teacher/markingset/finish_by_class', params)
  }

  static post_examcenter_teacher_markingset_resetByClass(
    examPaperId: QorId,
    classId: QorId,
  ): ZVNetSender {
    const params = { examPaperId, classId }
    return query('POST', 'examcenter/teacher/markingset/reset_by_class', params)
  }

  static post_examcenter_teacher_markingset_reopenFinishedExamPaper(
    examPaperId: QorId,
    classIds: QorId[],
  ): ZVNetSender {
    const params = { examPaperId, classIds }
    return body('POST', 'examcenter/teacher/markingset/reopen_finished_exam_paper', params)
  }

  // Publishing scores

  /** Whether the parents see the scores is said only when the students do. */
  static put_examcenter_teacher_stuscorepublish_publish(
    exampaperId: QorId,
    publicType: 'STUDENT' | 'TEACHER',
    withParent: boolean,
    classorgId?: QorId[],
  ): ZVNetSender {
    const parent = publicType === 'STUDENT' ? { withParent } : {}
    const params = { exampaperId, publicType, ...parent, classorgId }
    return query('PUT', 'examcenter/teacher/stuscorepublish/publish', params)
  }

  static put_examcenter_teacher_stuscorepublish_unpublish(
    exampaperId: QorId,
    withParent: boolean,
    classorgId?: QorId[],
  ): ZVNetSender {
    const params = { exampaperId, withParent, classorgId }
    return query('PUT', 'examcenter/teacher/stuscorepublish/unpublish', params)
  }

  // Papers, records, analyses

  /** The key of the one class is a plural. */
  static get_examcenter_teacher_exampaper_exampaperinfo(
    exampaperId: QorId,
    { classId }: OfClass = {},
  ): ZVNetSender {
    const params = { exampaperId, classIds: classId }
    return query('GET', 'examcenter/teacher/exampaper/exampaperinfo', params)
  }

  static get_examcenter_teacher_exam_info(exampaperId: QorId): ZVNetSender {
    return query('GET', 'examcenter/teacher/exam/basicinfo', { exampaperId })
  }

  static post_examcenter_teacher_arbitration_arbitration_mission_detail(
    pageNum: number,
    examPaperId: QorId,
    questionIds: readonly QorId[],
  ): ZVNetSender {
    const params = {
      pageNum,
      pageSize: 10,
      examPaperId: String(examPaperId),
      questionIds: [...questionIds],
    }
    return body('POST', 'examcenter/teacher/arbitration/arbitration_mission_detail', params)
  }

  static get_examcenter_teacher_exam_analysislist_v2(
    pageNum: number,
    filter: AnalysisFilter,
  ): ZVNetSender {
    const params = analysisParams(pageNum, filter)
    return query('GET', 'examcenter/teacher/exam/analysislist_v2', params)
  }

  static get_examcenter_teacher_examinationbind_analysislist(
    pageNum: number,
    filter: AnalysisFilter,
  ): ZVNetSender {
    const params = { ...analysisParams(pageNum, filter), status: 'PUBLISHED' }
    return query('GET', 'examcenter/teacher/examinationbind/analysislist', params)
  }

  static get_examcenter_teacher_levelScore_analysis_list(
    pageNum: number,
    filter: AnalysisFilter,
  ): ZVNetSender {
    const params = analysisParams(pageNum, filter)
    return query('GET', 'examcenter/teacher/levelScore/analysis/list', params)
  }

  static get_examcenter_teacher_exampaper_question_recommend_class_summary_list(
    course: string,
    recommendId: QorId,
    {
      examinationId,
      recommendType,
    }: { examinationId?: QorId | undefined; recommendType?: string | undefined } = {},
  ): ZVNetSender {
    const path = 'examcenter/teacher/exampaper/question/recommend/class/summary/list'
    return query('GET', path, { course, examinationId, recommendId, recommendType })
  }

  static get_examcenter_teacher_exampaper_question_recommend_school_summary_list(
    recommendId: QorId,
    {
      examinationId,
      recommendType,
    }: { examinationId?: QorId | undefined; recommendType?: string | undefined } = {},
  ): ZVNetSender {
    const path = 'examcenter/teacher/exampaper/question/recommend/school/summary/list'
    return query('GET', path, { examinationId, recommendId, recommendType })
  }

  // Marking by machine

  static post_examcenter_ai_marking_task_generate(task: AiMarkingTask): ZVNetSender {
    return body('POST', 'examcenter/ai/marking/task/generate', aiTaskParams(task))
  }

  static post_examcenter_ai_marking_task_continue_generate(task: AiMarkingTask): ZVNetSender {
    return body('POST', 'examcenter/ai/marking/task/continue/generate', aiTaskParams(task))
  }

  static post_examcenter_ai_marking_task_reset(
    exampaperId: QorId,
    classId: QorId,
    questionType: string,
    settingIds: QorId[],
  ): ZVNetSender {
    const params = { exampaperId, classId, questionType, settingIds }
    return query('POST', 'examcenter/ai/marking/task/reset', params)
  }

  static get_examcenter_ai_marking_task_class_progress_info(
    exampaperId: QorId,
    classId: QorId,
    questionType: string,
  ): ZVNetSender {
    const params = { exampaperId, classId, questionType }
    return query('GET', 'examcenter/ai/marking/task/class/progress/info', params)
  }
}

function listOf(id: QorId | undefined): QorId[] | undefined {
  return id === undefined ? undefined : [id]
}

function analysisParams(pageNum: number, filter: AnalysisFilter) {
  const { gradeCode, subject, year, semester, startDayMs, endDayMs } = filter
  const time = { year, semester, startDayMs, endDayMs }
  return { pageNum, pageSize: 10, gradeCode, subject, ...time }
}

function aiTaskParams({ exampaperId, classIds, questionType, aiMarkingSettingIds }: AiMarkingTask) {
  const { schoolId = 0 } = QorUser.instance
  return { exampaperId, classIds, questionType, aiMarkingSettingIds, schoolId }
}
