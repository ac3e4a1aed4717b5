import type { Pages, Route, Undeclared } from '../kit/navigation/qor_routes'

interface Own {
  '/HolidayTaskPage': Route
  '/HolidayTaskHomeworkListPage': Route<Undeclared>
  '/HolidayTaskHomeworkSearchListPage': Route<Undeclared>
  '/HolidayHomeworkMarkingListPage': Route<Undeclared>
  '/HolidayHomeworkMarkingSearchListPage': Route<Undeclared>
  '/OnlineOrFreelyMakingOverviewPage': Route<Undeclared>
  '/HolidayOnlineOrFreelyMakingOverviewPage': Route<Undeclared>
  '/OnlineOrFreelyReopenPage': Route<Undeclared>
  '/HolidayOnlineOrFreelyReopenPage': Route<Undeclared>
  '/ScheduleOrReadingReopenPage': Route<Undeclared>
  '/HolidayScheduleOrReadingReopenPage': Route<Undeclared>
}

declare module '../kit/navigation/qor_routes' {
  interface Routes extends Own {}
}

export const pages: Pages<Own> = {}
