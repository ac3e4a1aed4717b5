import type { QorJsonValue } from '../../../json/qor_json'
import { kind, qorModel, type QorKind, type QorRead } from '../../../json/qor_model'

const { text, int, number } = kind.lenient
const flag = (value: QorJsonValue | undefined) => value === true

/** What is no record reads as an empty one. */
function lenient<T>(model: QorKind<T>): QorKind<T> {
  return (value) => model(kind.records([value ?? null])[0] ?? {})
}

function numbersIn(values: readonly (QorJsonValue | undefined)[]) {
  return values.filter((value) => typeof value === 'number' || typeof value === 'bigint')
}

/** What the server allows for starting. */
const AiMarkingButtonModel = qorModel({
  /** False: it has been started, and can be reset. */
  show: flag,
  enable: flag,
  disableTip: text,
})

/** The machine's marking of one question type in one class. */
export type AiQuestionProgressModel = QorRead<typeof AiQuestionProgressModel>
const AiQuestionProgressModel = qorModel({
  questionType: text,
  /** From 0 to 1. */
  rate: number,
  startButton: lenient(AiMarkingButtonModel),
  aiMarkingSettingIds: kind.into(kind.list(kind.any), numbersIn),
  status: kind.oneOf(['MARKING', 'FINISHED'], undefined),
})

export type AiClassProgressModel = QorRead<typeof AiClassProgressModel>
const AiClassProgressModel = qorModel({
  classId: kind.orElse(kind.id, 0),
  className: text,
  totalStudentCount: int,
  uploadStudentCount: int,
  unUploadStudentCount: int,
  missStudentCount: int,
  questionInfoList: kind.list(lenient(AiQuestionProgressModel)),
})

export const AiClassProgressData = lenient(
  qorModel({
    /** The paper can be marked by machine. */
    showAi: flag,
    aiClassProgresses: kind.list(lenient(AiClassProgressModel)),
  }),
)

/** A class whose progress may be looked at, if `enable`. */
export type AiClassOptionModel = QorRead<typeof AiClassOptionModel>
export const AiClassOptionModel = lenient(
  qorModel({ id: kind.orElse(kind.id, 0), name: text, gradeCode: text, seq: int, enable: flag }),
)

/** One question's answers in one class. */
export type AiMarkingProgressRowModel = QorRead<typeof AiMarkingProgressRowModel>
const AiMarkingProgressRowModel = kind.into(
  qorModel({
    seq: kind.named(['seq2', 'seq', 'totalSeq'], number),
    itemShowNames: kind.list(text),
    finishedCount: int,
    totalCount: int,
    humanMarkedCount: int,
    autoMarkedCount: int,
    bigModelFinishedCount: number,
  }),
  ({ seq, itemShowNames, ...counts }) => ({
    ...counts,
    displayQuestionNo: itemShowNames.join('、') || String(seq ?? '-'),
  }),
)

const Detail = qorModel({
  rows: kind.named('aiMarkingClassProgressInfos', kind.list(lenient(AiMarkingProgressRowModel))),
  settingIds: kind.named(
    'aiMarkingSettings',
    kind.into(kind.records, (settings) => numbersIn(settings.map(({ id }) => id))),
  ),
  continueGenerateButtonDisable: flag,
})

export const AiMarkingProgressDetailModel = kind.into(lenient(Detail), (detail) => {
  const sum = (count: 'totalCount' | 'finishedCount' | 'humanMarkedCount') =>
    detail.rows.reduce((before, row) => before + row[count], 0)
  return {
    ...detail,
    humanMarkedCount: sum('humanMarkedCount'),
    isComplete: sum('totalCount') > 0 && sum('finishedCount') >= sum('totalCount'),
  }
})
