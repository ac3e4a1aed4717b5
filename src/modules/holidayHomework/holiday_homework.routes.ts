/*
 * Declares one route with its arguments, merges it into the shared route table, and imports the
 * page's module dynamically when its loader runs.
 */
import type { QorId } from '../../json/qor_json'
import type { Pages, Route } from '../../kit/navigation/qor_routes'

interface Own {
  '/HolidayResourcePage': Route<{ navTitle: string; homework_id: QorId; isTaskResource?: boolean }>
}

declare module '../../kit/navigation/qor_routes' {
  interface Routes extends Own {}
}

export const pages: Pages<Own> = {
  '/HolidayResourcePage': async () =>
    (await import('./resources/holiday_resource_page')).HolidayResourcePage,
}
