/*
 * Ties two conversation paths to the type of their argument and to loaders that import a page's
 * module only when they are called, so neither page is loaded along with the route table.
 */
import { kind } from '../../../json/qor_model'
import type { HostRoutes, Pages, Route } from '../../../kit/navigation/qor_routes'
import type { QorAskModel } from '../model/qor_ask_model'
import type { HolidayAskArguments } from './holiday_ask_arguments'

interface Own {
  /** Without a topic it says so, and closes. */
  '/AskChatListPage': Route<QorAskModel | undefined>
  '/HolidayAskDetailPage': Route<HolidayAskArguments>
}

/**
 * Merges the paths above into the shared `Routes` interface, which makes them known to the type
 * checker.
 */
declare module '../../../kit/navigation/qor_routes' {
  interface Routes extends Own {}
}

export const pages: Pages<Own> = {
  '/AskChatListPage': async () => (await import('./ask_chat_list_page')).AskChatListPage,
  '/HolidayAskDetailPage': async () =>
    (await import('./holiday_ask_detail_page')).HolidayAskDetailPage,
}

/**
 * Checks the topic against the model before the page gets it; a missing topic passes, too.
 */
export const hostRoutes: HostRoutes<Own> = {
  '/AskChatListPage': async (topic) =>
    kind.optional((await import('../model/qor_ask_model')).QorAskModel)(topic),
}
