import { kind, qorModel, type QorRead } from '../../../json/qor_model'

export type ClassStudentBean = QorRead<typeof ClassStudentBean>
export const ClassStudentBean = qorModel({
  classorgId: kind.orElse(kind.id, 0),
  id: kind.orElse(kind.id, 0),
  name: kind.text,
  phoneNumber: kind.text,
  /** The number within the class. */
  stuNo: kind.text,
  username: kind.text,
  /** The examination ticket numbers: the school's, and the county's or city's. */
  schoolTicketNumber: kind.text,
  cityRegNo: kind.text,
  positionNames: kind.list(kind.lenient.text),
})
