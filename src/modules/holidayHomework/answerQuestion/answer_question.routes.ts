import type { QorId } from '../../../json/qor_json'
import type { NextOf, Pages, Route } from '../../../kit/navigation/qor_routes'

interface Own {
  '/AnswerQuesListPage': Route<{
    holiday_video_id: QorId
    homework_id: QorId
    name: string
    study_type: string
    /** "holidayvideo" for a plan of videos, else it is a homework. */
    task_type: string
    /** Absent: yes. */
    is_holiday_task?: boolean
  }>
  '/QuestionInfoPage': Route<{
    /** "HOLIDAY_COMMON" for a question of a plan of videos, else it is a homework's. */
    resourceSource: string
    exampaperId: QorId
    questionId: string
    questionName?: string
  }>
}

declare module '../../../kit/navigation/qor_routes' {
  interface Routes extends Own {}
}

export const pages: Pages<Own> = {
  '/AnswerQuesListPage': async () => (await import('./answer_ques_list_page')).AnswerQuesListPage,
  '/QuestionInfoPage': async () => (await import('./question_info_page')).QuestionInfoPage,
}

export const next: NextOf<Own> = {
  '/AnswerQuesListPage': ['/HolidayAskDetailPage'],
}
