import type { QorId } from '../json/qor_json'

/** Which homework a screen is about. */
export interface HomeworkArguments {
  homework_id: QorId
  homework_name: string
}

/** For the screens that show how far the marking of a homework has come. */
export interface MarkingOverviewArguments {
  homework_id: string
  homework_name: string
  /** "IMMEDIATELY" (class by class) or "UNIFIED" (under a quota). */
  marking_mode: string
  /** 1: punch-in homework. */
  isPunch?: 0 | 1
  /** A student has a rate in place of a total. */
  is_online_homework?: boolean
}

export interface HolidayMarkingOverviewArguments extends MarkingOverviewArguments {
  /** The module, such as "EXERCISES". */
  marking_type?: string | undefined
}

export interface HolidayReopenArguments extends HomeworkArguments {
  /** Without it nobody asks whether the students are out of date. */
  holiday_task_id?: QorId | undefined
  /** The module, such as "EXERCISES". Reading homework has none. */
  marking_type?: string | undefined
}

export interface HolidayTaskArguments {
  holiday_task_id: QorId
  holiday_task_name: string
}
