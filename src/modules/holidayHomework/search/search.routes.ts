/*
 * Registers the search page: the type of its argument, its lazy import, and the reader for an
 * argument that comes from the host app.
 */
import type { QorId } from '../../../json/qor_json'
import { kind } from '../../../json/qor_model'
import type { HostRoutes, Pages, Route } from '../../../kit/navigation/qor_routes'

interface Own {
  /** With the id of the holiday task. */
  '/HolidayHomeworkSearchPage': Route<QorId>
}

declare module '../../../kit/navigation/qor_routes' {
  // Merging into the shared Routes lets other modules open this path with a checked argument.
  interface Routes extends Own {}
}

export const pages: Pages<Own> = {
  '/HolidayHomeworkSearchPage': async () =>
    (await import('./holiday_homework_search_page')).HolidayHomeworkSearchPage,
}

export const hostRoutes: HostRoutes<Own> = { '/HolidayHomeworkSearchPage': kind.id }
