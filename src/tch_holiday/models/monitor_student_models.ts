import { percentOf } from '../../common/format/exact_numbers'
import { withFraction } from '../../common/format/with_fraction'
import { kind, qorModel, type QorRead } from '../../json/qor_model'

// some servers send their numbers as texts
const { text, int, number, flag } = kind.lenient
const { id } = kind

/** When, where and how long a student has worked. */
export const StudentAnswerInfoModel = qorModel({
  stuUserName: text,
  /** "SUBMITTED", "OFFLINE" or "ONLINE". */
  status: text,
  startAnswerDatetime: number,
  submitDatetime: number,
  /** In seconds. */
  answerTime: number,
  clientType: kind.optional(text),
  /** From 0 to 1. */
  correctRate: number,
})
export type StudentAnswerInfoModel = QorRead<typeof StudentAnswerInfoModel>

/** With all its digits, and at least one after the point. */
export function correctRateText({ correctRate }: StudentAnswerInfoModel): string {
  if (correctRate === undefined) return '-'
  return `${withFraction(percentOf(correctRate))}%`
}

const Evaluated = qorModel({
  name: text,
  /** "UN_SUBMIT", "SUBMITED" (with one T, unlike above) or another. */
  status: text,
  level: int,
  joined: flag,
})

const toCorrect = -1
const levels: Record<number, string> = { 1: 'A+', 2: 'A', 3: 'B', 4: 'C', [toCorrect]: '待修正' }

function evaluationOf({ joined, status, level }: QorRead<typeof Evaluated>): string {
  if (!joined) return '未参与'
  if (status === 'UN_SUBMIT') return level === toCorrect ? '已提交待修正' : '未提交'
  return status === 'SUBMITED' ? '已提交待批改' : (levels[level] ?? '')
}

/** What has become of a student's punch-in or reading. */
export const HomeworkStudentScoreModel = kind.into(Evaluated, (student) => ({
  name: student.name,
  joined: student.joined,
  evaluation: evaluationOf(student),
}))
export type HomeworkStudentScoreModel = QorRead<typeof HomeworkStudentScoreModel>

export const VideoMonitorDetailModel = qorModel({
  stuUid: id,
  stuUname: text,
  /** "PLAYED", "UNPLAYED" or "UNSIGNUP". */
  status: text,
  playTimes: int,
  playDuration: text,
})
export type VideoMonitorDetailModel = QorRead<typeof VideoMonitorDetailModel>

/** One sitting before the video. */
export const VideoMonitorStudentPlayDetailModel = qorModel({
  createDatetime: int,
  playDuration: text,
  os: text,
  browser: text,
})
export type VideoMonitorStudentPlayDetailModel = QorRead<typeof VideoMonitorStudentPlayDetailModel>
