import type { QorId } from '../../json/qor_json'
import { type ClassorgInfoModel, gradeClassNameFor } from '../models/classorg_info_model'
import type { MonitorClassArguments } from './monitor_arguments'

/** What a view of the monitor is about: a homework, or one module of a holiday homework. */
export interface Monitored {
  homeworkId: QorId
  homeworkName: string
  /** The module. Ordinary homework has none. */
  type: string | undefined
  classOrgList: readonly ClassorgInfoModel[]
  /** To whom it was published, in words. */
  rangeText: string
  /** Given, the view that can synchronise the students asks whether they are out of date. */
  holidayTaskId: QorId | undefined
}

export type MarkingWay = '按人' | '按班' | '按题'

export interface MarkingView {
  kind: 'marking'
  of: Monitored
  /** The way shown at first. */
  way: MarkingWay
  /** The segments of the switch. None: there is no switch. */
  ways: readonly MarkingWay[]
  /** Absent: a class is named from the list of classes. */
  gradeCode?: string
  hasCorrectRate: boolean
}

export type MonitorView =
  | MarkingView
  | { kind: 'online'; of: Monitored; isScheduleOrReading: boolean }
  | { kind: 'student'; of: Monitored; hasCorrectRate: boolean }
  | { kind: 'progress'; of: Monitored }
  | { kind: 'video'; of: Monitored; hasVideo: boolean }
  | { kind: 'module'; tabs: MonitorTab[] }

export interface MonitorTab {
  label: string
  view: MonitorView
}

/** For the page that a tap on a class opens. */
export function classArguments(
  { homeworkId, homeworkName, classOrgList }: Monitored,
  row: { id: QorId; name: string; gradeCode: string },
): MonitorClassArguments {
  return {
    homework_id: homeworkId,
    homework_name: homeworkName,
    class_org_list: classOrgList,
    class_org_id: row.id,
    grade_class_name: gradeClassNameFor(classOrgList, row),
  }
}
