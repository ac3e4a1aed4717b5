import type { Pages, Route } from '../../kit/navigation/qor_routes'
import type { QorAskModel } from './model/qor_ask_model'
import type { QorAskReplyInfo } from './model/qor_ask_reply_info'
import type { QorAskUser } from './model/qor_ask_user'

interface Own {
  '/AskShowAllPage': Route<{
    model: QorAskModel
    /** A reply is picked to be quoted, and goes to `callBack`. */
    isQuto: boolean
    callBack?: (reply: QorAskReplyInfo) => void
    /** Shows the topic as it is given. */
    isFromHistory?: boolean
  }>
  '/AskQuestionInfoPage': Route<QorAskModel>
  '/TchTogetherAskPage': Route<{
    originalTopic: QorAskModel
    selectTopics: QorAskModel[]
    callBack: (topics: QorAskModel[]) => void
    isHoliday?: boolean
    /** The topic is no longer one of those that wait. */
    isAnswered?: boolean
  }>
  '/TchQuoteAskPage': Route<{
    callBack: (reply: QorAskReplyInfo) => void
    isHoliday?: boolean
    /** The holiday topic that is being answered. */
    model?: QorAskModel
  }>
  '/AskChartCreate': Route<
    {
      model: QorAskModel
      /** Absent: "create". */
      type?: 'create' | 'edit'
      freeGroup?: boolean
      /** The group's name. */
      content?: string
      dataList?: QorAskUser[]
    },
    { model: QorAskModel }
  >
  '/TchGroupMemberPage': Route<
    {
      model: QorAskModel
      dataList: QorAskUser[]
      /** Nobody has to be a member. */
      freeGroup?: boolean
    },
    { selectDTO: QorAskUser[] }
  >
}

declare module '../../kit/navigation/qor_routes' {
  interface Routes extends Own {}
}

export const pages: Pages<Own> = {
  '/AskShowAllPage': async () => (await import('./tchAsk/ask_show_all_page')).AskShowAllPage,
  '/AskQuestionInfoPage': async () =>
    (await import('./question/ask_question_info_page')).AskQuestionInfoPage,
  '/TchTogetherAskPage': async () =>
    (await import('./tchAsk/tch_together_ask_page')).TchTogetherAskPage,
  '/TchQuoteAskPage': async () => (await import('./tchAsk/tch_quote_ask_page')).TchQuoteAskPage,
  '/AskChartCreate': async () =>
    (await import('./tchAsk/askGroup/ask_chart_create')).AskChartCreate,
  '/TchGroupMemberPage': async () =>
    (await import('./tchAsk/askGroup/tch_group_member_page')).TchGroupMemberPage,
}
