import { foldable } from '../../../global/task_tab/foldable'
import { kind, qorModel, type QorRead } from '../../../json/qor_model'

const Task = qorModel({
  classworkId: kind.id,
  classworkName: kind.text,
  subjectName: kind.text,
  /** Students may hand in on tablets. */
  padSupport: kind.flag,
  startTime: kind.optional(kind.int),
  endTime: kind.optional(kind.int),
  classworkRoleInfo: kind.into(kind.map, qorModel({ roleTypes: kind.list(kind.text) })),
  createMode: kind.text,
  /** "GROUP": it was given to groups of students, not to classes. */
  scopeType: kind.text,
  groupOperation: kind.flag,
  /** One for each class or group. */
  classStatus: kind.list(kind.any),
  showReset: kind.flag,
  showClassInfo: kind.flag,
  showDownLoad: kind.flag,
})

/** One classwork, or one review handbook. */
export type ClassworkMarkingTaskModel = QorRead<typeof ClassworkMarkingTaskModel>
export const ClassworkMarkingTaskModel = foldable(Task)

/** Undefined: it is no review handbook. */
export function handbookKindOf({ createMode }: ClassworkMarkingTaskModel): string | undefined {
  if (createMode === 'RECOMMEND_GENERAL') return '典例精练'
  return createMode === 'RECOMMEND_PERSONAL' ? '个性化错题' : undefined
}
