import { kind, qorModel, type QorRead } from '../../../json/qor_model'
import { homeworkTaskMembers } from '../models/homework_task_members'

/** An ordinary homework in the list of tasks. */
export const HomeworkMarkingTaskModel = qorModel({
  ...homeworkTaskMembers,
  /** Both are 0 until it is published. */
  startTime: kind.int,
  endTime: kind.int,
  allowRevert: kind.flag,
  /** Under a quota: "DRAFT" and "EDITING" come before "MARKING", all others after it. */
  markingStatus: kind.text,
})
export type HomeworkMarkingTaskModel = QorRead<typeof HomeworkMarkingTaskModel>

export function isPublished({ startTime, endTime }: HomeworkMarkingTaskModel): boolean {
  return startTime !== 0 && endTime !== 0
}
