import { kind, qorModel, type QorRead } from '../json/qor_model'

/** Which parts of the app are open to the user. Without data, nothing is. */
export type QorUserModuleAccess = QorRead<typeof QorUserModuleAccess>
export const QorUserModuleAccess = kind.into(
  kind.map,
  qorModel({
    QUESTION_RECOMMEND: kind.flag,
    SUGGESTION_AND_REPLY: kind.flag,
    SCHOOL_MANAGE: kind.flag,
    SUGGESTION_ACCEPTANCE: kind.flag,
    STUDENT_MONITOR: kind.flag,
    MARK_MANAGE: kind.flag,
    CLASSWORK_CENTER: kind.flag,
    MY_BUSINESS: kind.flag,
    HOMEWORK_CENTER: kind.flag,
    EXAM_ANALYSIS: kind.flag,
    HOMEWORK_ANALYSIS: kind.flag,
    CLASSWORK_ANALYSIS: kind.flag,
    BIND_EXAM_ANALYSIS: kind.flag,
    ENDOW_SCORE_ANALYSIS: kind.flag,
  }),
)

const Detail = qorModel({ module: kind.lenient.text, enable: (sent) => sent === true })

/** The finer rights, by their module. What is no record is passed over. */
export const QorPermissionDetails = kind.into(
  kind.records,
  (records) => new Map(records.map(Detail).map(({ module, enable }) => [module, enable])),
)
