import { decimalText, percentOf } from '../../common/format/exact_numbers'
import { TimeUtils } from '../../common/format/time_utils'
import { kind, type QorKind, qorModel, type QorRead } from '../../json/qor_model'

function recordsOf<T>(read: QorKind<T>): QorKind<T[]> {
  return kind.into(kind.records, (records) => records.map((one) => read(one)))
}

const { real } = kind.lenient

/** Two opposite corners in either order, in pixels of the upright photo. */
const HolidayAIMarkBoxDTO = qorModel({ x1: real, y1: real, x2: real, y2: real })
export type HolidayAIMarkBoxDTO = QorRead<typeof HolidayAIMarkBoxDTO>

const HolidayAIMarkInfoDTO = qorModel({
  /** From the upper left corner of the photo's answer box. */
  box: kind.into(kind.map, HolidayAIMarkBoxDTO),
  correct: kind.into(kind.any, (sent) => sent === true),
})

export const HolidayAIImageInfoDTO = qorModel({
  url: kind.lenient.text,
  /** Where the answers are. */
  box: kind.into(kind.any, (sent) => recordsOf(HolidayAIMarkBoxDTO)([sent ?? null])[0]),
  markInfo: recordsOf(HolidayAIMarkInfoDTO),
})
export type HolidayAIImageInfoDTO = QorRead<typeof HolidayAIImageInfoDTO>

/** `pending`: can be sent to the check. `other`: mostly, the check is under way. */
type RowState = 'notSubmitted' | 'pending' | 'finished' | 'other'

function stateOf(status: string, aiMarkStatus: string | undefined): RowState {
  if (status === 'UN_SUBMIT') return 'notSubmitted'
  if (!['SUBMITED', 'SUBMITTED', 'MARKINGED', 'MARKED'].includes(status)) return 'other'
  if (aiMarkStatus === undefined) return 'pending'
  return aiMarkStatus === 'SUCCESS' ? 'finished' : 'other'
}

/** A student's photographed work, and what the server's check has found in it. */
export const AiCheckStuInfo = kind.into(
  qorModel({
    stuId: kind.id,
    stuName: kind.text,
    status: kind.text,
    submitTime: kind.real,
    aiMarkStatus: kind.optional(kind.text),
    /** A fraction up to 1, and a percentage above it. */
    aiCorrectRate: kind.optional(kind.real),
    imgMarkInfo: recordsOf(HolidayAIImageInfoDTO),
  }),
  (sent) => ({ ...sent, state: stateOf(sent.status, sent.aiMarkStatus) }),
)
export type AiCheckStuInfo = QorRead<typeof AiCheckStuInfo>

export function formatCorrectRate({ state, aiCorrectRate: rate }: AiCheckStuInfo): string {
  if (state !== 'finished' || rate === undefined) return '-'
  if (rate <= 0) return '0%'
  return `${decimalText(rate <= 1 ? percentOf(rate) : rate, { keepZeros: true })}%`
}

export function formatSubmitTime({ state, submitTime }: AiCheckStuInfo): string {
  if (state === 'notSubmitted') return '-'
  return TimeUtils.formatDateTimeStamp(submitTime, 'yyyy.MM.dd HH:mm') || '-'
}
