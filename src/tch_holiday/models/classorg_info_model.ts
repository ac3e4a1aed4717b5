import { DictionaryUtils } from '../../global/dictionary_utils'
import type { QorId } from '../../json/qor_json'
import { kind, qorModel, type QorRead } from '../../json/qor_model'

/** A school class, as the monitors and the reopen pages list it. */
export const ClassorgInfoModel = qorModel({
  classorgId: kind.id,
  gradeCode: kind.text,
  gradeName: kind.text,
  /** Grade and class together. */
  gradeClassName: kind.text,
})
export type ClassorgInfoModel = QorRead<typeof ClassorgInfoModel>

export type ChosenClass = Pick<ClassorgInfoModel, 'classorgId' | 'gradeClassName'>

/** The full name of a row's class, which the row itself names without its grade. */
export function gradeClassNameFor(
  classOrgList: readonly ClassorgInfoModel[],
  row: { id: QorId; name: string; gradeCode: string; gradeName?: string | undefined },
): string {
  const listed = classOrgList.find((one) => one.classorgId === row.id && one.gradeClassName)
  if (listed) return listed.gradeClassName
  return (row.gradeName || DictionaryUtils.getNameByGradeCode(row.gradeCode)) + row.name
}
