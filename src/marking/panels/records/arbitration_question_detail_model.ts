import { kind, qorModel, type QorRead } from '../../../json/qor_model'

/** One answer on whose score two markers had differed. */
export const ArbitrationQuestionDetailModel = qorModel({
  seqName: kind.text,
  score: kind.real,
  arbitratorName: kind.text,
  /** As the server writes it. */
  markingDate: kind.text,
})
export type ArbitrationQuestionDetailModel = QorRead<typeof ArbitrationQuestionDetailModel>
