import { percentOf } from '../../common/format/exact_numbers'
import { kind, qorModel, type QorRead } from '../../json/qor_model'

/** When, where and how long a student has worked. */
export const StudentAnswerInfoModel = qorModel({
  stuUserName: kind.text,
  /** "SUBMITTED", "OFFLINE" or "ONLINE". */
  status: kind.text,
  startAnswerDatetime: kind.optional(kind.int),
  submitDatetime: kind.optional(kind.int),
  /** In seconds. */
  answerTime: kind.optional(kind.int),
  clientType: kind.optional(kind.text),
  /** From 0 to 1. */
  correctRate: kind.optional(kind.real),
})
export type StudentAnswerInfoModel = QorRead<typeof StudentAnswerInfoModel>

/** With all its digits, and at least one after the point. */
export function correctRateText({ correctRate }: StudentAnswerInfoModel): string {
  if (correctRate === undefined) return '-'
  const percent = percentOf(correctRate)
  return `${Number.isInteger(percent) ? percent.toFixed(1) : percent}%`
}

const Evaluated = qorModel({
  name: kind.text,
  /** "UN_SUBMIT", "SUBMITED" (with one T, unlike above) or another. */
  status: kind.text,
  level: kind.int,
  joined: kind.flag,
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
  stuUid: kind.id,
  stuUname: kind.text,
  /** "PLAYED", "UNPLAYED" or "UNSIGNUP". */
  status: kind.text,
  playTimes: kind.int,
  playDuration: kind.text,
})
export type VideoMonitorDetailModel = QorRead<typeof VideoMonitorDetailModel>

/** One sitting before the video. */
export const VideoMonitorStudentPlayDetailModel = qorModel({
  createDatetime: kind.int,
  playDuration: kind.text,
  os: kind.text,
  browser: kind.text,
})
export type VideoMonitorStudentPlayDetailModel = QorRead<typeof VideoMonitorStudentPlayDetailModel>
