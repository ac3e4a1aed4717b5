import { kind, qorModel, type QorRead } from '../json/qor_model'

/** One of the schools between which the user can switch. */
export type QorSchool = QorRead<typeof QorSchool>
export const QorSchool = qorModel({ id: kind.id, name: kind.required(kind.text) })

/** Anything but a list means no schools. */
export const QorSchools = kind.into(kind.any, (sent) =>
  Array.isArray(sent) ? kind.list(QorSchool)(sent) : [],
)
