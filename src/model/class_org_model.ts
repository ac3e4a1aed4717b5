/*
 * One field list gives both the reader for a class record and its type.
 */
import { kind, qorModel, type QorRead } from '../json/qor_model'

/** One class of the teacher. */
export type ClassOrgModel = QorRead<typeof ClassOrgModel>
export const ClassOrgModel = qorModel({
  classorgId: kind.id,
  classorgName: kind.text,
  courseCode: kind.text,
  gradeName: kind.text,
})
