import { TimeUtils } from '../../../../common/format/time_utils'
import { kind, qorModel, type QorRead } from '../../../../json/qor_model'

/** A complaint or suggestion, as its submitter sees it. */
export const SRModel = qorModel({
  comment: kind.required(kind.text),
  fileUrls: kind.addresses,
  submitDatetime: kind.into(kind.optional(kind.int), (time) => TimeUtils.formatDateTimeStamp(time)),
  phoneNumber: kind.into(kind.text, (number) => number || '-'),
  /** The school's answer; empty while there is none. */
  remarks: kind.required(kind.text),
  isSolved: kind.required(kind.flag),
  remarkFileUrls: kind.addresses,
})
export type SRModel = QorRead<typeof SRModel>
