import type { QorId } from '../json/qor_json'
import type { Pages, Route, Undeclared } from '../kit/navigation/qor_routes'
import type {
  HolidayMarkingOverviewArguments,
  HolidayReopenArguments,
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
  '/HolidayOnlineOrFreelyReopenPage': Route<HolidayReopenArguments>
  '/ScheduleOrReadingReopenPage': Route<Omit<HolidayReopenArguments, 'marking_type'>>
  '/HolidayScheduleOrReadingReopenPage': Route<HolidayReopenArguments>
}

declare module '../kit/navigation/qor_routes' {
  interface Routes extends Own {}
}

const overview = async () =>
  (await import('./overview/online_or_freely_making_overview_page'))
    .OnlineOrFreelyMakingOverviewPage

const reopen = () => import('./reopen/homework_reopen_page')
const exerciseReopen = async () => (await reopen()).OnlineOrFreelyReopenPage
const scheduleReopen = async () => (await reopen()).ScheduleOrReadingReopenPage

export const pages: Pages<Own> = {
  '/OnlineOrFreelyReopenPage': exerciseReopen,
  '/HolidayOnlineOrFreelyReopenPage': exerciseReopen,
  '/ScheduleOrReadingReopenPage': scheduleReopen,
  '/HolidayScheduleOrReadingReopenPage': scheduleReopen,
  '/OnlineOrFreelyMakingOverviewPage': overview,
  '/HolidayOnlineOrFreelyMakingOverviewPage': overview,
}
