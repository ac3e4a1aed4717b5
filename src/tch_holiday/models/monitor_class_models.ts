import { kind, qorModel, type QorRead } from '../../json/qor_model'

const classSize = {
  name: kind.text,
  classTotalCount: kind.int,
  /** Those of the class to whom the homework was published. */
  scopeTotalCount: kind.int,
}

/** Who of a class has handed in, and who is at it. */
export const MonitorStatusOverviewModel = qorModel({
  ...classSize,
  submittedCount: kind.int,
  unSubmittedOnlineCount: kind.int,
  unSubmittedOfflineCount: kind.int,
})
export type MonitorStatusOverviewModel = QorRead<typeof MonitorStatusOverviewModel>

/** Who of a class has finished a punch-in or a reading. */
export const HomeworkMonitorClassInfoModel = qorModel({
  ...classSize,
  id: kind.id,
  gradeCode: kind.text,
  submitCount: kind.int,
  unSubmittedCount: kind.int,
  /** From 0 to 1. */
  finishedRate: kind.lenient.real,
})
export type HomeworkMonitorClassInfoModel = QorRead<typeof HomeworkMonitorClassInfoModel>

/** Who of a class has watched the video. Rate and duration are ready to be shown. */
export const VideoMonitorModel = qorModel({
  id: kind.named('classorgId', kind.id),
  name: kind.named('classorgName', kind.text),
  gradeCode: kind.text,
  classTotalCount: kind.named('totalStuCount', kind.int),
  scopeTotalCount: kind.named('permissionStuCount', kind.int),
  playedStuCount: kind.int,
  playedRate: kind.text,
  avgPlayDuration: kind.text,
})
export type VideoMonitorModel = QorRead<typeof VideoMonitorModel>

const markingCounts = { name: kind.text, markedCount: kind.int, unMarkedCount: kind.int }

/** One question of a marker or a class, or one marker of a question. */
export const SubItemModel = qorModel({ ...markingCounts, correctCount: kind.int })
export type SubItemModel = QorRead<typeof SubItemModel>

/** How far a marker, a class or a question has come. */
export const MonitorMarkingStatusModel = qorModel({
  ...markingCounts,
  key: kind.orElse(kind.id, 0),
  subItems: kind.list(SubItemModel),
})
export type MonitorMarkingStatusModel = QorRead<typeof MonitorMarkingStatusModel>
