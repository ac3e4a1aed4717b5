/*
 * Builds the requests of the marking screen without sending them: a method chooses the path,
 * arranges the ids and returns a sender for ask. Where a method takes a mode, that decides the
 * path and sometimes also the shape of the parameters, arbitration differing most from the others.
 * A sender wrapped in silent shows no toast when it fails, so its caller must tell the user. The
 * two functions at the end give the ids one common form.
 */
import type { QorId } from '../json/qor_json'
import { QorUser } from '../model/qor_user'
import { body, query, silent } from './qor_sender'
import type { ZVNetParams, ZVNetSender } from './zv_net_sender'

/** Ordinary marking, arbitration between two markers, and answers reported as problem papers. */
export type PaperType = 'exam' | 'arbitration' | 'exception'

export interface MarkedPaper {
  examPaperId: QorId
  /** Absent: all classes. */
  classId?: QorId | undefined
}

export interface MarkedQuestions extends MarkedPaper {
  questionIds: readonly QorId[]
}

/** The requests of the marking screen. It has its own words for the refusal of a silent one. */
export class ExamMarkingNet {
  static getExampaperStatus(examPaperId: QorId): ZVNetSender {
    return query('GET', 'examcenter/teacher/marking/paper_marking_status', { examPaperId })
  }

  // The questions and missions of the teacher

  static getQuestionInfo({ examPaperId, classId }: MarkedPaper, mode: PaperType): ZVNetSender {
    // Indexing the object by the mode makes a new PaperType without a path an error under strict
    // type checking.
    const path = {
      exam: 'examcenter/teacher/marking/my_paper_task/question_info',
      arbitration: 'examcenter/teacher/arbitration/question_info',
      exception: 'examcenter/teacher/marking/exceptionQuestion/question_info',
    }[mode]
    // The user is read when the sender is built, so this must be called while the right teacher is
    // logged in.
    const userId = String(QorUser.instance.id)
    return query('GET', path, { examPaperId, needMarkedDetail: 'true', userId, classId })
  }

  static getQuestionDetail(examPaperId: QorId, questionId: QorId): ZVNetSender {
    const path = 'examcenter/teacher/markingset/questionDetail'
    return silent(query('GET', path, { examPaperId, questionId }))
  }

  static getMissionInfo(questions: MarkedQuestions, mode: PaperType): ZVNetSender {
    const path = {
      exam: 'examcenter/teacher/marking/my_mission/question_missions_app',
      arbitration: 'examcenter/teacher/arbitration/my_arbitration_missions',
      exception: 'examcenter/teacher/marking/exceptionQuestion/my_question_missions_app',
    }[mode]
    // Paper 12 and class 3 go out as '12' and '3', while the question ids keep their own form.
    return body('POST', path, questionParams(questions))
  }

  // The students' answers

  static getStuQuestionDetailInfo(
    examPaperId: QorId,
    isFullPicture: boolean,
    missionDetailIds: readonly QorId[],
    mode: PaperType,
  ): ZVNetSender {
    // The sender gets a copy, so later changes to the caller's array don't reach the request.
    const markingMissionDetailIds = [...missionDetailIds]
    // Arbitration takes the bare array of ids as its body. The paper isn't sent, and the path
    // itself asks for isFullPicture=false whatever the caller passed.
    if (mode === 'arbitration') {
      const path = 'examcenter/teacher/arbitration/arbitration_mission_info?isFullPicture=false'
      return silent(body('POST', path, markingMissionDetailIds))
    }
    // The return above narrows mode to the two remaining kinds, so no arbitration entry is needed
    // here.
    const path = {
      exam: 'examcenter/teacher/marking/my_mission/stu_question_info',
      exception: 'examcenter/teacher/marking/exceptionQuestion/stu_question_info',
    }[mode]
    return silent(query('GET', path, { examPaperId, isFullPicture, markingMissionDetailIds }))
  }

  /** The server hands out the next answers. In ordinary marking it has no such request. */
  static getStuQuestionDetailInfoEfficient(
    questions: MarkedQuestions,
    isFullPicture: boolean,
    mode: Exclude<PaperType, 'exam'>,
  ): ZVNetSender {
    const { examPaperId, questionIds, classId } = questionParams(questions)
    if (mode === 'arbitration') {
      const path = 'examcenter/teacher/arbitration/arbitration_efficient_mission_info'
      // Arbitration isn't narrowed by class, and isFullPicture is always false here. Only problem
      // papers pass on both of the caller's values.
      return silent(body('POST', path, { examPaperId, isFullPicture: false, questionIds }))
    }
    const path = 'examcenter/teacher/marking/exceptionQuestion/stu_question_info_efficient'
    return silent(query('GET', path, { examPaperId, isFullPicture, questionIds, classId }))
  }

  /** Answers from other teachers' remaining work. */
  static getAssistStuQuestionInfo(
    questions: MarkedQuestions,
    wish: { fetchCount: number; onlyNew: boolean; isFullPicture: boolean },
  ): ZVNetSender {
    const { examPaperId, questionIds, classId } = questionParams(questions)
    const { fetchCount, onlyNew, isFullPicture } = wish
    const path = 'examcenter/teacher/marking/my_mission/multi_stu_question_info_efficient'
    // classId stays undefined when the questions are marked for all classes, as questionParams
    // doesn't fill it in.
    const params = { examPaperId, fetchCount, onlyNew, questionIds, isFullPicture, classId }
    return silent(query('GET', path, params))
  }

  /** All answers of one student, to choose the right picture from. */
  static getStuQuestionList(examPaperId: QorId, stuUserId: QorId): ZVNetSender {
    const path = 'examcenter/teacher/marking/exceptionQuestion/stu_question_list'
    return query('GET', path, { examPaperId, stuUserId })
  }

  static submitMarkingInfo(paper: MarkedPaper, results: ZVNetParams, mode: PaperType): ZVNetSender {
    const path = {
      exam: 'examcenter/teacher/marking/batch_save_marking_exception_info',
      arbitration: 'examcenter/teacher/arbitration/batch_save_arbitration_info_unlock',
      exception: 'examcenter/teacher/marking/exceptionQuestion/deal_un_lock',
    }[mode]
    // Arbitration results go out as they are, so they must already hold everything needed.
    // Otherwise the paper's ids are put in front of them, and a field of the same name in results
    // wins because it is spread last.
    const params = mode === 'arbitration' ? results : { ...paperParams(paper), ...results }
    return silent(body('POST', path, params))
  }

  // Progress and problem papers

  static getMarkingProgress(questions: MarkedQuestions): ZVNetSender {
    // The default replaces a missing class with a text, so this body has a classId in either case,
    // unlike the requests above.
    const { examPaperId, questionIds, classId = '' } = questionParams(questions)
    const path = 'examcenter/teacher/markingprogress/question_marking_progress'
    return body('POST', path, { examPaperId, questionIds, classId })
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
    // The ids become one text: 4 and 5 give '4,5', and a single id stands without a comma.
    const markingMissionDetailIds = missionDetailIds.join()
    const params = { comment, messageLabel, markingMissionDetailIds, examPaperId }
    // This POST is built with query and not with body, so the parameters are plain named values
    // and the ids can't go as an array in a body.
    return query('POST', 'examcenter/teacher/marking/exceptionQuestion/submit', params)
  }

  static post_examcenter_teacher_arbitration_exceptionQuestion_submit(
    comment: string,
    messageLabel: string,
    arbitrationIds: readonly QorId[],
  ): ZVNetSender {
    // The field is named in the singular but carries all the ids, so 8 and 9 become '8,9'. No
    // paper id accompanies them.
    const params = { comment, messageLabel, arbitrationId: arbitrationIds.join() }
    return query('POST', 'examcenter/teacher/arbitration/exceptionQuestion/submit', params)
  }
}

/** In a body the server takes these two ids as texts. */
function paperParams({ examPaperId, classId }: MarkedPaper) {
  // The optional call leaves a missing class undefined, where String would make the word
  // 'undefined' of it. examPaperId is required, so String does for it.
  return { classId: classId?.toString(), examPaperId: String(examPaperId) }
}

function questionParams(questions: MarkedQuestions) {
  // The question ids are copied into a new array, which leaves the caller's readonly one
  // untouched, and aren't turned into texts.
  return { ...paperParams(questions), questionIds: [...questions.questionIds] }
}
