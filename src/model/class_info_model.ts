import { kind, qorModel, type QorRead } from '../json/qor_model'

/** A class that a homework was given to. */
export const ClassInfoModel = qorModel({
  classId: kind.id,
  gradeCode: kind.text,
  /** Without the grade. */
  name: kind.text,
  year: kind.lenient.text,
  semester: kind.lenient.text,
  gradeName: kind.text,
})
export type ClassInfoModel = QorRead<typeof ClassInfoModel>

/**
 * Grade and class together. Where the server names no grade, a class of the `next` term is told
 * from the present one of that name by "新".
 */
export function displayNameWithFallback(
  { gradeName, name, year, semester }: ClassInfoModel,
  gradeNameFromCode: string,
  next?: { year: string; semester: string },
): string {
  if (gradeName) return gradeName + name
  const isNew = year !== '' && semester !== '' && year === next?.year && semester === next.semester
  return (isNew ? '新' : '') + gradeNameFromCode + name
}
