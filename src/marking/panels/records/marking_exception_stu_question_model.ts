import { kind, qorModel, type QorRead } from '../../../json/qor_model'

/** One answer that was reported as a problem paper. */
export const MarkingExceptionStuQuestionModel = qorModel({
  seqStr: kind.text,
  submitUser: kind.text,
  exceptionLabel: kind.text,
  dealUser: kind.text,
  /** Milliseconds. 0: it has not been dealt with. */
  dealTime: kind.int,
})
export type MarkingExceptionStuQuestionModel = QorRead<typeof MarkingExceptionStuQuestionModel>
