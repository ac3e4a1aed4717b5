/*
 * Declares the routes of the monitor with the types of their arguments, and imports the code of a
 * page only when its function is called. Own is the one list of paths: it is merged into the
 * routes of the navigation and also types the two maps below.
 */
import type { NextOf, Pages, Route } from '../../kit/navigation/qor_routes'
import type { HolidayMarkingOverviewArguments } from '../homework_arguments'
import type {
  MonitorArguments,
  MonitorClassArguments,
  OnlineOrFreelyMonitorArguments,
  ScheduleOrReadingMonitorArguments,
  ScoreRateArguments,
} from './monitor_arguments'

interface Own {
  '/ScheduleOrReadingMonitorPage': Route<ScheduleOrReadingMonitorArguments>
  '/OnlineOrFreelyMonitorPage': Route<OnlineOrFreelyMonitorArguments>
  '/HolidayHomeworkModulesMonitorPage': Route<MonitorArguments>
  '/MonitorHomeworkStudentScoreRatePage': Route<ScoreRateArguments>
  '/MonitorVideoClazzDetailPage': Route<MonitorClassArguments>
  '/ScheduleDetailPage': Route<HolidayMarkingOverviewArguments & { isHoliday?: boolean }>
}

/**
 * The path must lead to the same module as the import above, or the interfaces would not merge and
 * PageProps could not find the arguments by these paths.
 */
declare module '../../kit/navigation/qor_routes' {
  interface Routes extends Own {}
}

/**
 * Three pages live in this module. A module is evaluated once, so opening the second of them
 * reuses what the first has loaded.
 */
const frames = () => import('./monitor_pages')

export const pages: Pages<Own> = {
  '/ScheduleDetailPage': async () =>
    (await import('../schedule_detail/schedule_detail_page')).ScheduleDetailPage,
  '/OnlineOrFreelyMonitorPage': async () => (await frames()).OnlineOrFreelyMonitorPage,
  '/ScheduleOrReadingMonitorPage': async () => (await frames()).ScheduleOrReadingMonitorPage,
  '/HolidayHomeworkModulesMonitorPage': async () =>
    (await frames()).HolidayHomeworkModulesMonitorPage,
  '/MonitorHomeworkStudentScoreRatePage': async () =>
    (await import('./class_pages/monitor_homework_student_score_rate_page'))
      .MonitorHomeworkStudentScoreRatePage,
  '/MonitorVideoClazzDetailPage': async () =>
    (await import('./class_pages/monitor_video_clazz_detail_page')).MonitorVideoClazzDetailPage,
}

export const next: NextOf<Own> = {
  '/ScheduleDetailPage': ['/AHCorrectPage', '/PIHCorrectPage'],
}
