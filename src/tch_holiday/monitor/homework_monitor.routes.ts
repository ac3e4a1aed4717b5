import type { Pages, Route, Undeclared } from '../../kit/navigation/qor_routes'

interface Own {
  '/ScheduleOrReadingMonitorPage': Route<Undeclared>
  '/OnlineOrFreelyMonitorPage': Route<Undeclared>
  '/HolidayHomeworkModulesMonitorPage': Route<Undeclared>
  '/MonitorHomeworkStudentScoreRatePage': Route<Undeclared>
  '/MonitorVideoClazzDetailPage': Route<Undeclared>
  '/ScheduleDetailPage': Route<Undeclared>
  '/TchAiCheckListPage': Route<Undeclared>
  '/TchAiCheckDetailPage': Route<Undeclared>
}

declare module '../../kit/navigation/qor_routes' {
  interface Routes extends Own {}
}

export const pages: Pages<Own> = {}
