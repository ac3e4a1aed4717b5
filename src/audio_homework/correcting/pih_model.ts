import { kind, qorModel, type QorRead } from '../../json/qor_model'
import { addresses, correctionMembers, requiredFlag, requiredText } from '../correction_record'

const answerMembers = {
  stuAnswer: kind.text,
  stuAnswerImgUrl: addresses,
  stuAnswerVoiceUrl: addresses,
  /** Each student has questions of their own. */
  personalTask: requiredFlag,
}

/** A student's punch-in homework, as the teacher gets it. */
export const PIHModel = qorModel({
  ...correctionMembers,
  ...answerMembers,
  markImgUrl: kind.addresses,
  personalGenerated: kind.flag,
  personalQuestionIds: kind.required(kind.whole(kind.any)),
})
export type PIHModel = QorRead<typeof PIHModel>

/** The same, as the student gets it. */
export const ScheduleHWInfoModel = qorModel({
  ...answerMembers,
  /** The instructions. */
  comment: requiredText,
  level: kind.optional(kind.into(kind.real, Math.trunc)),
  modified: requiredFlag,
  status: requiredText,
  unSubmitStatus: kind.optional(kind.text),
  tchComment: requiredText,
  tchVoiceUrl: addresses,
  markImgUrl: addresses,
})
export type ScheduleHWInfoModel = QorRead<typeof ScheduleHWInfoModel>
