import { kind, qorModel, type QorRead } from '../json/qor_model'

export type QorSemester = QorRead<typeof QorSemester>
const QorSemester = qorModel({
  semester: kind.text,
  /** "NOW" marks the current one. */
  status: kind.text,
  /** Milliseconds since 1970. */
  startDatetime: kind.optional(kind.int),
  endDatetime: kind.optional(kind.int),
})

/** One school year. */
export type QorTermininfo = QorRead<typeof QorTermininfo>
export const QorTermininfo = qorModel({
  year: kind.int,
  termName: kind.text,
  /** "NOW" marks the current one. */
  status: kind.text,
  semesters: kind.list(QorSemester),
})
