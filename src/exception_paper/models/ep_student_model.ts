import { kind, qorModel, type QorRead } from '../../json/qor_model'

export type EPStudentModel = QorRead<typeof EPStudentModel>
export const EPStudentModel = qorModel({
  hasException: kind.flag,
  name: kind.text,
  /** The id of the student's card. */
  stuExampaperId: kind.id,
  stuNo: kind.text,
})
