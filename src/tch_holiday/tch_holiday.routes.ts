/*
 * Declares the holiday pages' routes with their arguments, how each page is loaded, and which
 * pages follow some of them. The Own interface ties these together: it is merged into the app-wide
 * Routes, and both tables below are typed by it. Pages are imported only when their loader is
 * called, and several addresses share one loader.
 */
import type { QorId } from '../json/qor_json'
import type { NextOf, Pages, Route } from '../kit/navigation/qor_routes'
import type {
  HolidayMarkingOverviewArguments,
  HolidayReopenArguments,
  HolidayTaskArguments,
  HomeworkArguments,
  MarkingOverviewArguments,
} from './homework_arguments'

/**
 * The two schedule reopen addresses load the same component, yet only the holiday one must bring
 * marking_type; the component has to cope without it.
 */
interface Own {
  '/HolidayTaskPage': Route
  '/HolidayTaskHomeworkListPage': Route<
    HolidayTaskArguments & { school_id: QorId; grade_code: string }
  >
  '/HolidayTaskHomeworkSearchListPage': Route<{ holiday_task_id: QorId }>
  '/HolidayHomeworkMarkingListPage': Route<HolidayTaskArguments>
  '/HolidayHomeworkMarkingSearchListPage': Route<{ holiday_task_id: QorId }>
  '/OnlineOrFreelyMakingOverviewPage': Route<MarkingOverviewArguments>
  '/HolidayOnlineOrFreelyMakingOverviewPage': Route<HolidayMarkingOverviewArguments>
  '/OnlineOrFreelyReopenPage': Route<HomeworkArguments>
  '/HolidayOnlineOrFreelyReopenPage': Route<HolidayReopenArguments>
  '/ScheduleOrReadingReopenPage': Route<Omit<HolidayReopenArguments, 'marking_type'>>
  '/HolidayScheduleOrReadingReopenPage': Route<HolidayReopenArguments>
}

/**
 * Merging is by interface name, so an address declared elsewhere with another argument type would
 * be a compile error.
 */
declare module '../kit/navigation/qor_routes' {
  interface Routes extends Own {}
}

/**
 * Serves the ordinary and the holiday overview alike; their difference lies in the arguments.
 */
const overview = async () =>
  (await import('./overview/online_or_freely_making_overview_page'))
    .OnlineOrFreelyMakingOverviewPage

/**
 * Both reopen components live in this one module. Repeated import() calls resolve to the same
 * module, so opening the second kind does not load it anew.
 */
const reopen = () => import('./reopen/homework_reopen_page')
const exerciseReopen = async () => (await reopen()).OnlineOrFreelyReopenPage
const scheduleReopen = async () => (await reopen()).ScheduleOrReadingReopenPage

const topics = () => import('./topics/holiday_task_homework_list_page')
const marking = () => import('./marking_list/holiday_homework_marking_list_page')

/**
 * Each loader resolves to the component itself, not to its module, which is why every one picks a
 * named export. A new address in Own needs its loader here.
 */
export const pages: Pages<Own> = {
  '/HolidayTaskPage': async () => (await import('./topics/holiday_task_page')).HolidayTaskPage,
  '/HolidayTaskHomeworkListPage': async () => (await topics()).HolidayTaskHomeworkListPage,
  '/HolidayTaskHomeworkSearchListPage': async () =>
    (await topics()).HolidayTaskHomeworkSearchListPage,
  '/HolidayHomeworkMarkingListPage': async () => (await marking()).HolidayHomeworkMarkingListPage,
  '/HolidayHomeworkMarkingSearchListPage': async () =>
    (await marking()).HolidayHomeworkMarkingSearchListPage,
  '/OnlineOrFreelyReopenPage': exerciseReopen,
  '/HolidayOnlineOrFreelyReopenPage': exerciseReopen,
  '/ScheduleOrReadingReopenPage': scheduleReopen,
  '/HolidayScheduleOrReadingReopenPage': scheduleReopen,
  '/OnlineOrFreelyMakingOverviewPage': overview,
  '/HolidayOnlineOrFreelyMakingOverviewPage': overview,
}

/**
 * The keys are addresses of Own, while a value may belong to another feature, as
 * '/HomeworkMarkingPage' does. Pages such as the reopen ones have no entry.
 */
export const next: NextOf<Own> = {
  '/HolidayTaskPage': ['/HolidayTaskHomeworkListPage'],
  '/HolidayHomeworkMarkingListPage': [
    '/HolidayOnlineOrFreelyMakingOverviewPage',
    '/ScheduleDetailPage',
  ],
  '/OnlineOrFreelyMakingOverviewPage': ['/HomeworkMarkingPage'],
  '/HolidayOnlineOrFreelyMakingOverviewPage': ['/HomeworkMarkingPage'],
}
