import type { QorId } from '../../json/qor_json'
import { kind, qorModel, type QorRead } from '../../json/qor_model'

/** A class that has abnormal cards in the paper. */
export type EPClassModel = QorRead<typeof EPClassModel>
export const EPClassModel = kind.into(
  qorModel({
    classId: kind.id,
    exceptionCount: kind.int,
    className: kind.text,
    gradeName: kind.lenient.text,
  }),
  ({ gradeName, className, ...rest }) => ({ ...rest, gradeClassName: gradeName + className }),
)

/** After a reload: the same class while it is listed, else the first. */
export function resolveRefreshedExceptionPaperClass(
  classes: readonly EPClassModel[],
  classId: QorId,
): EPClassModel | undefined {
  return classes.find((one) => one.classId === classId) ?? classes[0]
}
