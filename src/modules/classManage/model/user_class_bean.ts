import { DictionaryUtils } from '../../../global/dictionary_utils'
import { kind, qorModel, type QorRead } from '../../../json/qor_model'

const TeacherInfo = qorModel({ userId: kind.id, name: kind.text })

/** One class of the school, and what the user may do with its students. */
export type UserClassBean = QorRead<typeof UserClassBean>
export const UserClassBean = qorModel({
  id: kind.id,
  gradeCode: kind.text,
  name: kind.text,
  nickName: kind.text,
  /** "FUTURE": a class of the coming school year. */
  termStatus: kind.text,
  headTeacherList: kind.list(TeacherInfo),
  courseTeacherCount: kind.optional(kind.int),
  /** Absent: the class has no students. */
  stuCount: kind.optional(kind.int),
  canEditInfo: kind.flag,
  canResetPwd: kind.flag,
})

export function classDisplayName({ nickName, termStatus, gradeCode, name }: UserClassBean): string {
  const prefix = termStatus === 'FUTURE' ? '新' : ''
  return nickName || `${prefix}${DictionaryUtils.getNameByGradeCode(gradeCode)}${name}`
}
