import type { QorId, QorJsonMap, QorJsonValue } from '../json/qor_json'
import { qorNoNullList, qorNoNullMap, qorRequiredValue } from '../json/qor_no_null_value'
import { QorUser } from '../model/qor_user'
import { body, query } from './qor_sender'
import { ZVNetRequest } from './zv_net_request'
import type { ZVNetParams, ZVNetSender } from './zv_net_sender'

/** Ordinary marking, arbitration between two markers, and answers reported as problem papers. */
export type PaperType = 'exam' | 'arbitration' | 'exception'

/** `code` is the server's reason; `message` is its text for the teacher, or empty. */
export type ExamMarkingReply<T = void> =
  | { status: 'done'; value: T }
  | { status: 'failed'; code: string; message: string }

type ReadMap<T> = (map: QorJsonMap, index: number) => T

/**
 * The requests of the marking screen. Each takes a function that makes the caller's records of the
 * reply; when it throws over their shape, the request has failed.
 */
export class ExamMarkingNet {
  static getExampaperStatus<T>(
    examPaperId: string,
    read: (status: QorJsonMap) => T,
  ): Promise<ExamMarkingReply<T>> {
    const path = 'examcenter/teacher/marking/paper_marking_status'
    return ask(query('GET', path, { examPaperId }), (data) => read(qorRequiredValue(data, 'map')))
  }

  // The questions and missions of the teacher

  static getQuestionInfo<T>(
    examPaperId: string,
    classId: string | undefined,
    mode: PaperType,
    read: ReadMap<T>,
  ): Promise<ExamMarkingReply<T[]>> {
    const path = {
      exam: 'examcenter/teacher/marking/my_paper_task/question_info',
      arbitration: 'examcenter/teacher/arbitration/question_info',
      exception: 'examcenter/teacher/marking/exceptionQuestion/question_info',
    }[mode]
    const userId = String(QorUser.instance.id)
    const params = { examPaperId, needMarkedDetail: 'true', userId, classId }
    return ask(query('GET', path, params), readList(read))
  }

  static getQuestionDetail<T>(
    examPaperId: string,
    questionId: QorId,
    read: (detail: QorJsonMap) => T,
  ): Promise<ExamMarkingReply<T>> {
    const path = 'examcenter/teacher/markingset/questionDetail'
    const sender = silent(query('GET', path, { examPaperId, questionId }))
    return ask(sender, (data) => read(qorRequiredValue(data, 'map')))
  }

  static getMissionInfo<T>(
    request: { examPaperId: string; questionIds: QorId[]; classId?: string | undefined },
    mode: PaperType,
    read: ReadMap<T>,
  ): Promise<ExamMarkingReply<T[]>> {
    const path = {
      exam: 'examcenter/teacher/marking/my_mission/question_missions_app',
      arbitration: 'examcenter/teacher/arbitration/my_arbitration_missions',
      exception: 'examcenter/teacher/marking/exceptionQuestion/my_question_missions_app',
    }[mode]
    return ask(body('POST', path, request), (data) =>
      readList(read)(mode === 'arbitration' ? qorNoNullMap(data)['myMissions'] : data),
    )
  }

  // The students' answers

  static getStuQuestionDetailInfo<T>(
    examPaperId: string,
    isFullPicture: boolean,
    missionDetailIds: readonly QorId[],
    mode: PaperType,
    read: ReadMap<T>,
  ): Promise<ExamMarkingReply<T[]>> {
    const markingMissionDetailIds = [...missionDetailIds]
    const params = { examPaperId, isFullPicture, markingMissionDetailIds }
    const sender = {
      exam: () => query('GET', 'examcenter/teacher/marking/my_mission/stu_question_info', params),
      arbitration: () =>
        body(
          'POST',
          'examcenter/teacher/arbitration/arbitration_mission_info?isFullPicture=false',
          markingMissionDetailIds,
        ),
      exception: () =>
        query('GET', 'examcenter/teacher/marking/exceptionQuestion/stu_question_info', params),
    }[mode]()
    return ask(silent(sender), readList(read))
  }

  /** The server hands out the next answers. In ordinary marking it has no such request. */
  static async getStuQuestionDetailInfoEfficient<T>(
    request: {
      examPaperId: string
      isFullPicture: boolean
      questionIds: QorId[]
      classId?: string | undefined
    },
    mode: PaperType,
    read: ReadMap<T>,
  ): Promise<ExamMarkingReply<T[]>> {
    const { examPaperId, isFullPicture, questionIds, classId } = request
    if (mode === 'exam') return { status: 'failed', code: '', message: '' }
    const sender =
      mode === 'arbitration'
        ? body('POST', 'examcenter/teacher/arbitration/arbitration_efficient_mission_info', {
            examPaperId,
            isFullPicture: false,
            questionIds,
          })
        : query('GET', 'examcenter/teacher/marking/exceptionQuestion/stu_question_info_efficient', {
            examPaperId,
            isFullPicture,
            questionIds,
            classId,
          })
    return ask(silent(sender), readList(read))
  }

  /** Answers from other teachers' remaining work. */
  static getAssistStuQuestionInfo<T>(
    request: {
      examPaperId: string
      fetchCount: string
      onlyNew: boolean
      questionIds: QorId[]
      isFullPicture: boolean
      classId?: string | undefined
    },
    read: (data: QorJsonMap) => T,
  ): Promise<ExamMarkingReply<T>> {
    const { examPaperId, fetchCount, onlyNew, questionIds, isFullPicture, classId } = request
    const path = 'examcenter/teacher/marking/my_mission/multi_stu_question_info_efficient'
    const params = { examPaperId, fetchCount, onlyNew, questionIds, isFullPicture, classId }
    return ask(silent(query('GET', path, params)), (data) => read(qorRequiredValue(data, 'map')))
  }

  /** All answers of one student, to choose the right picture from. */
  static getStuQuestionList<T>(
    examPaperId: string,
    stuUserId: QorId,
    read: ReadMap<T>,
  ): Promise<ExamMarkingReply<T[]>> {
    const path = 'examcenter/teacher/marking/exceptionQuestion/stu_question_list'
    return ask(silent(query('GET', path, { examPaperId, stuUserId })), readList(read))
  }

  static submitMarkingInfo(submission: ZVNetParams, mode: PaperType): Promise<ExamMarkingReply> {
    const path = {
      exam: 'examcenter/teacher/marking/batch_save_marking_exception_info',
      arbitration: 'examcenter/teacher/arbitration/batch_save_arbitration_info_unlock',
      exception: 'examcenter/teacher/marking/exceptionQuestion/deal_un_lock',
    }[mode]
    return ask(silent(body('POST', path, submission)), () => {})
  }

  // Progress and problem papers

  static getMarkingProgress<T>(
    request: { examPaperId: string; questionIds: readonly QorId[]; classId: string },
    read: ReadMap<T>,
  ): Promise<ExamMarkingReply<T[]>> {
    const { examPaperId, questionIds, classId } = request
    const path = 'examcenter/teacher/markingprogress/question_marking_progress'
    const params = { examPaperId, questionIds: [...questionIds], classId }
    return ask(body('POST', path, params), readList(read))
  }

  static get_examcenter_teacher_marking_exceptionQuestion_labels(questionType: string) {
    const path = 'examcenter/teacher/marking/exceptionQuestion/labels'
    return query('GET', path, { questionType })
  }

  static post_examcenter_teacher_marking_exceptionQuestion_submit(
    comment: string,
    messageLabel: string,
    missionDetailIds: readonly QorId[],
    examPaperId: QorId,
  ): ZVNetSender {
    const markingMissionDetailIds = missionDetailIds.join()
    const params = { comment, messageLabel, markingMissionDetailIds, examPaperId }
    return query('POST', 'examcenter/teacher/marking/exceptionQuestion/submit', params)
  }

  static post_examcenter_teacher_arbitration_exceptionQuestion_submit(
    comment: string,
    messageLabel: string,
    arbitrationIds: readonly QorId[],
  ): ZVNetSender {
    const params = { comment, messageLabel, arbitrationId: arbitrationIds.join() }
    return query('POST', 'examcenter/teacher/arbitration/exceptionQuestion/submit', params)
  }
}

/** The marking screen has its own words for what these are refused. */
function silent(sender: ZVNetSender): ZVNetSender {
  return { ...sender, showToast: false }
}

function readList<T>(read: ReadMap<T>): (data: QorJsonValue | undefined) => T[] {
  return (data) =>
    qorNoNullList(data).map((one, index) => read(qorRequiredValue(one, 'map'), index))
}

async function ask<T>(
  sender: ZVNetSender,
  read: (data: QorJsonValue | undefined) => T,
): Promise<ExamMarkingReply<T>> {
  let result: { value: T } | undefined
  const { code, msg, response } = await ZVNetRequest.sendAndRead(sender, (data) => {
    result = { value: read(data) }
  })
  if (result) return { status: 'done', value: result.value }
  const subCode = response?.['subCode']
  const reason = typeof subCode === 'string' && subCode ? subCode : code
  return { status: 'failed', code: reason ?? '', message: msg ?? '' }
}
