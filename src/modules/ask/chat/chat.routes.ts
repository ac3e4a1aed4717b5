import type { Pages, Route } from '../../../kit/navigation/qor_routes'
import type { QorAskModel } from '../model/qor_ask_model'
import type { HolidayAskArguments } from './holiday_ask_arguments'

interface Own {
  /** Without a topic it says so, and closes. */
  '/AskChatListPage': Route<QorAskModel | undefined>
  '/HolidayAskDetailPage': Route<HolidayAskArguments>
}

declare module '../../../kit/navigation/qor_routes' {
  interface Routes extends Own {}
}

export const pages: Pages<Own> = {}
