import { kind, qorModel, type QorRead } from '../../../json/qor_model'

/** A teacher who can be given marking tasks. Two records with one id are the same teacher. */
export type TeacherModel = QorRead<typeof TeacherModel>
export const TeacherModel = qorModel({
  id: kind.orElse(kind.id, 0),
  name: kind.text,
  phoneNumber: kind.text,
  gradeCode: kind.text,
})
