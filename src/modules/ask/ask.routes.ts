import type { Pages, Route, Undeclared } from '../../kit/navigation/qor_routes'

interface Own {
  '/AskShowAllPage': Route<Undeclared>
  '/AskChatListPage': Route<Undeclared>
  '/AskQuestionInfoPage': Route<Undeclared>
  '/TchTogetherAskPage': Route<Undeclared>
  '/TchQuoteAskPage': Route<Undeclared>
  '/AskChartCreate': Route<Undeclared>
  '/TchGroupMemberPage': Route<Undeclared>
}

declare module '../../kit/navigation/qor_routes' {
  interface Routes extends Own {}
}

export const pages: Pages<Own> = {}
