import { kind, qorModel, type QorRead } from '../../json/qor_model'

// some servers send their numbers as texts
const { text, int, real } = kind.lenient
/** 0 for a row without one. */
const id = kind.orElse(kind.id, 0)

const classSize = {
  name: text,
  classTotalCount: int,
  /** Those of the class to whom the homework was published. */
  scopeTotalCount: int,
}

/** Who of a class has handed in, and who is at it. */
export const MonitorStatusOverviewModel = qorModel({
  ...classSize,
  submittedCount: int,
  unSubmittedOnlineCount: int,
  unSubmittedOfflineCount: int,
})
export type MonitorStatusOverviewModel = QorRead<typeof MonitorStatusOverviewModel>

/** Who of a class has finished a punch-in or a reading. */
export const HomeworkMonitorClassInfoModel = qorModel({
  ...classSize,
  id,
  gradeCode: text,
  submitCount: int,
  unSubmittedCount: int,
  /** From 0 to 1. */
  finishedRate: real,
})
export type HomeworkMonitorClassInfoModel = QorRead<typeof HomeworkMonitorClassInfoModel>

/** Who of a class has watched the video. Rate and duration are ready to be shown. */
export const VideoMonitorModel = qorModel({
  id: kind.named('classorgId', id),
  name: kind.named('classorgName', text),
  gradeCode: text,
  classTotalCount: kind.named('totalStuCount', int),
  scopeTotalCount: kind.named('permissionStuCount', int),
  playedStuCount: int,
  playedRate: text,
  avgPlayDuration: text,
})
export type VideoMonitorModel = QorRead<typeof VideoMonitorModel>

const markingCounts = { name: text, markedCount: int, unMarkedCount: int }

/** One question of a marker or a class, or one marker of a question. */
export const SubItemModel = qorModel({ ...markingCounts, correctCount: int })
export type SubItemModel = QorRead<typeof SubItemModel>

/** How far a marker, a class or a question has come. */
export const MonitorMarkingStatusModel = qorModel({
  ...markingCounts,
  key: id,
  subItems: kind.list(SubItemModel),
})
export type MonitorMarkingStatusModel = QorRead<typeof MonitorMarkingStatusModel>
