import type { QorId } from '../../json/qor_json'

/** One of the classes between which the overview of a classwork switches. */
export interface ClassworkMarkingClassOption {
  classId: QorId
  /** With its grade: "初二(3)班". */
  name: string
  /** There is something that the user may mark. */
  enabled: boolean
}
