import type { QorId } from '../../json/qor_json'
import type { HomeworkArguments } from '../homework_arguments'
import type { ClassorgInfoModel } from '../models/classorg_info_model'

export interface MonitorArguments extends HomeworkArguments {
  /** Without it nobody asks whether the students are out of date. */
  holiday_task_id?: QorId | undefined
}

interface PublishedArguments extends MonitorArguments {
  /** To whom the homework was published. */
  publish_range_type: string
  is_has_video: boolean
}

export interface OnlineOrFreelyMonitorArguments extends PublishedArguments {
  video_range_type?: string | undefined
  source: string
  type: string
}

export interface ScheduleOrReadingMonitorArguments extends PublishedArguments {
  video_range_type: string
  /** "VOD"; anything else means replays. */
  video_type: string
  is_reading: boolean
}

/** For the pages about the students of one class, which can be changed there. */
export interface MonitorClassArguments extends HomeworkArguments {
  class_org_list: readonly ClassorgInfoModel[]
  class_org_id: QorId
  grade_class_name: string
}

export interface ScoreRateArguments extends MonitorClassArguments {
  student_homework_type?: string | undefined
}
