import type { Pages, Route, Undeclared } from '../../kit/navigation/qor_routes'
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
  '/TchAiCheckListPage': Route<Undeclared>
  '/TchAiCheckDetailPage': Route<Undeclared>
}

declare module '../../kit/navigation/qor_routes' {
  interface Routes extends Own {}
}

export const pages: Pages<Own> = {}
