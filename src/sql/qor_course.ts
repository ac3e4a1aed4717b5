import { kind, qorModel, type QorRead } from '../json/qor_model'

const text = kind.required(kind.text)
const names = {
  code: text,
  name: text,
  gradeCode: text,
  gradeName: text,
  subjectCode: text,
  subjectName: text,
}

/** One subject as a grade of the school teaches it. Every member must be there. */
export type QorCourse = QorRead<typeof QorCourse>
export const QorCourse = qorModel({
  ...names,
  /** 1: taught at present. */
  active: kind.into(kind.required(kind.flag), Number),
  seq: kind.required(kind.int),
})

/** What the local database has kept of a course. */
export const QorCourseRow = qorModel({ ...names, active: () => 1, seq: kind.int })
