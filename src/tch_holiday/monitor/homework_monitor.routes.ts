import type { QorId } from '../../json/qor_json'
import type { Pages, Route, Undeclared } from '../../kit/navigation/qor_routes'
import type { HolidayMarkingOverviewArguments, HomeworkArguments } from '../homework_arguments'

interface Monitored extends HomeworkArguments {
  holiday_task_id?: QorId
  /** To whom the homework was published. */
  publish_range_type: string
  is_has_video: boolean
}

interface Own {
  '/ScheduleOrReadingMonitorPage': Route<
    Monitored & { video_range_type: string; video_type: string; is_reading: boolean }
  >
  '/OnlineOrFreelyMonitorPage': Route<
    Monitored & { video_range_type?: string | undefined; source: string; type: string }
  >
  '/HolidayHomeworkModulesMonitorPage': Route<Undeclared>
  '/MonitorHomeworkStudentScoreRatePage': Route<Undeclared>
  '/MonitorVideoClazzDetailPage': Route<Undeclared>
  '/ScheduleDetailPage': Route<HolidayMarkingOverviewArguments & { isHoliday?: boolean }>
  '/TchAiCheckListPage': Route<Undeclared>
  '/TchAiCheckDetailPage': Route<Undeclared>
}

declare module '../../kit/navigation/qor_routes' {
  interface Routes extends Own {}
}

export const pages: Pages<Own> = {}
