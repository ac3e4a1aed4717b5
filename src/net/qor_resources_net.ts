import type { QorId, QorJsonMap } from '../json/qor_json'
import { body, query } from './qor_sender'
import type { ZVNetSender } from './zv_net_sender'

/** An explanation that was recorded on the board. */
export interface ExplainVideoRecord {
  /** The address of the uploaded file. */
  content: string
  createTime: number
  createUserId: QorId
  createUserName: string
  duration: string
  exampaperId: QorId
  resourceSource: string
  totalSeq: number
}

/** Times are texts of milliseconds. An empty grade or subject asks for all, like an absent one. */
export interface RecommendTaskFilter {
  year: string
  semester: string
  startTime: string
  endTime: string
  grade?: string | undefined
  subject?: string | undefined
}

/** The texts of questions, their explanation videos, and the questions that are recommended. */
export class QorResourcesNet {
  static getCommonHolidayHtmlByQuestionId(id: QorId, questionId: string): ZVNetSender {
    return query('GET', 'homework/common/holidaytask/question/content/html', { id, questionId })
  }

  static getHtmlByQuestionId(
    exampaperId: QorId,
    resourceSource: string,
    questionId: string,
  ): ZVNetSender {
    const params = { exampaperId, resourceSource, questionId }
    return query('GET', 'resources/exampaper/question/content/html', params)
  }

  static uploadVideo({ resourceSource, totalSeq, ...video }: ExplainVideoRecord): ZVNetSender {
    const record = { ...video, explainType: 'VIDEO', filename: '', resourceSource, totalSeq }
    return body('POST', 'resources/exampaper/question/video', record)
  }

  static post_resources_question_video_teacherVideoList(params: QorJsonMap): ZVNetSender {
    return body('POST', 'resources/question/video/teacher_video_list', params)
  }

  static get_recommend_recommendType_data_version(recommendId: QorId): ZVNetSender {
    return query('GET', 'resources/recommend/exam/data/version', { recommendId })
  }

  static get_resources_recommend_complex_task_search(
    page: number,
    { year, semester, startTime, endTime, grade, subject }: RecommendTaskFilter,
  ): ZVNetSender {
    const params = { page, size: 10, year, semester, startTime, endTime, grade, subject }
    return query('GET', 'resources/recommend/complex/task/search', params)
  }
}
