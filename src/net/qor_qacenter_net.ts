import type { QorId } from '../json/qor_json'
import { body, query, silent } from './qor_sender'
import type { ZVNetParams, ZVNetSender } from './zv_net_sender'

const teacher = 'qacenter/teacher/question'
const student = 'qacenter/student/question'
const holiday = 'qacenter/teacher/homework/question'

/** Students' questions. The same id travels as a number in some requests, as a text in others. */
export class QorQACenterNet {
  // The teacher's paths

  static post_qacenter_tch_question_topicList(params: ZVNetParams): ZVNetSender {
    return body('POST', `${teacher}/topicList`, params)
  }

  static post_qacenter_teacher_question_replyList(params: ZVNetParams): ZVNetSender {
    return body('POST', `${teacher}/replyList`, params)
  }

  static post_qacenter_tch_question_reply(params: ZVNetParams): ZVNetSender {
    return body('POST', `${teacher}/reply`, params)
  }

  static post_qacenter_tch_question_quiz(params: ZVNetParams): ZVNetSender {
    return body('POST', `${teacher}/quiz`, params)
  }

  static post_qacenter_tch_question_rollBackReply(replyId: QorId): ZVNetSender {
    return query('POST', `${teacher}/rollBackReply`, { replyId })
  }

  static post_qacenter_tch_question_rollBackTopic(topicId: QorId): ZVNetSender {
    return query('POST', `${teacher}/rollBackTopic`, { topicId })
  }

  static post_qacenter_teacher_question_finishTopic(finish: boolean, topicId: QorId): ZVNetSender {
    return query('POST', `${teacher}/finishTopic`, { finish, topicId })
  }

  static post_qacenter_teacher_question_viewQuestion(question: {
    paperId: QorId
    questionId: string
    resourceType: string
    stuId: QorId
  }): ZVNetSender {
    return silent(query('POST', `${teacher}/viewQuestion`, question))
  }

  static post_qacenter_teacher_question_updateReplyTotalSec(
    replyId: QorId,
    lengths: { url: string; totalSec: number }[],
  ): ZVNetSender {
    const path = `${teacher}/updateReplyTotalSec?replyId=${replyId}`
    return body('POST', path, lengths)
  }

  /** The students of a class, or the members of a group. */
  static get_usercenter_tch_userinfo_classorgtchinfo(of: {
    classId?: QorId | string
    topicId?: QorId
  }): ZVNetSender {
    const params = { classId: of.classId || undefined, topicId: of.topicId }
    return query('GET', `${teacher}/topicClassStudentInfo`, params)
  }

  static post_qacenter_tch_genDiscuss(params: ZVNetParams): ZVNetSender {
    return body('POST', `${teacher}/genDiscuss`, params)
  }

  static post_qacenter_tch_dismissDiscuss(topicId: QorId): ZVNetSender {
    return query('POST', `${teacher}/dismissDiscuss`, { topicId })
  }

  static post_qacenter_tch_deleteDiscuss(topicId: QorId): ZVNetSender {
    return query('POST', `${teacher}/deleteDiscuss`, { topicId })
  }

  // The students' paths, which serve a teacher too

  static post_qacenter_student_question_topicList(params: ZVNetParams): ZVNetSender {
    return body('POST', `${student}/topicList`, params)
  }

  static post_qacenter_student_question_replyList(params: ZVNetParams): ZVNetSender {
    return body('POST', `${student}/replyList`, params)
  }

  static post_qacenter_student_question_reply(params: ZVNetParams): ZVNetSender {
    return body('POST', `${student}/reply`, params)
  }

  static post_qacenter_student_question_rollBackReply(replyId: QorId): ZVNetSender {
    return query('POST', `${student}/rollBackReply`, { replyId })
  }

  static post_qacenter_student_question_rollBackTopic(topicId: QorId): ZVNetSender {
    return query('POST', `${student}/rollBackTopic`, { topicId })
  }

  static post_qacenter_student_question_read(topicId: QorId): ZVNetSender {
    return query('POST', `${student}/read`, { topicId })
  }

  // Questions on holiday homework

  static post_qacenter_teacher_homework_question_topicList(params: ZVNetParams): ZVNetSender {
    return body('POST', `${holiday}/topicList`, params)
  }

  static post_qacenter_teacher_homework_question_replyList(params: ZVNetParams): ZVNetSender {
    return body('POST', `${holiday}/replyList`, params)
  }

  static post_qacenter_teacher_homework_question_reply(params: ZVNetParams): ZVNetSender {
    return body('POST', `${holiday}/reply`, params)
  }

  static post_qacenter_teacher_homework_question_forbiddenTopic(
    topicId: QorId,
    forbidden: boolean,
  ): ZVNetSender {
    return query('POST', `${holiday}/forbiddenTopic`, { topicId, forbidden })
  }

  static post_qacenter_teacher_homework_questiontopicBasicInfo(
    homeworkId: QorId,
    topicId: QorId | null = null,
  ): ZVNetSender {
    return query('POST', `${holiday}/topicBasicInfo`, { homeworkId, topicId })
  }
}
