import type { QorId } from '../json/qor_json'
import type { Pages, Route, Undeclared } from '../kit/navigation/qor_routes'
import type {
  HolidayMarkingOverviewArguments,
  HomeworkArguments,
  MarkingOverviewArguments,
} from './homework_arguments'

interface Own {
  '/HolidayTaskPage': Route
  '/HolidayTaskHomeworkListPage': Route<Undeclared>
  '/HolidayTaskHomeworkSearchListPage': Route<Undeclared>
  '/HolidayHomeworkMarkingListPage': Route<{ holiday_task_id: QorId; holiday_task_name: string }>
  '/HolidayHomeworkMarkingSearchListPage': Route<Undeclared>
  '/OnlineOrFreelyMakingOverviewPage': Route<MarkingOverviewArguments>
  '/HolidayOnlineOrFreelyMakingOverviewPage': Route<HolidayMarkingOverviewArguments>
  '/OnlineOrFreelyReopenPage': Route<HomeworkArguments>
  '/HolidayOnlineOrFreelyReopenPage': Route<Undeclared>
  '/ScheduleOrReadingReopenPage': Route<HomeworkArguments>
  '/HolidayScheduleOrReadingReopenPage': Route<Undeclared>
}

declare module '../kit/navigation/qor_routes' {
  interface Routes extends Own {}
}

const overview = async () =>
  (await import('./overview/online_or_freely_making_overview_page'))
    .OnlineOrFreelyMakingOverviewPage

export const pages: Pages<Own> = {
  '/OnlineOrFreelyMakingOverviewPage': overview,
  '/HolidayOnlineOrFreelyMakingOverviewPage': overview,
}
