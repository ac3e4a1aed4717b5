import { kind, qorModel, type QorRead } from '../../json/qor_model'

/** One subject of a filter; `seq` is its place among the others. */
export const HDListCourse = qorModel({ code: kind.text, name: kind.text, seq: kind.int })
export type HDListCourse = QorRead<typeof HDListCourse>
