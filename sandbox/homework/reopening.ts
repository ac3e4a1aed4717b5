import { Refusal } from '../server/refusal'
import type { Homework } from './homework'
import type { HomeworkModule } from './homework_module'
import type { StudentWork } from './student_work'

/**
 * What is handed in can be given back while it is still marked. Who has handed in nothing needs a
 * reopening only once the module is closed.
 */
export function canReopen(homework: Homework, module: HomeworkModule, work: StudentWork): boolean {
  if (!homework.allowsReopening || module.plan.markingStatus === 'FINISHED') return false
  return work.isHandedIn || (module.isClosed && !work.isReopened)
}

/** All of them, or none. Who did not take part does so from now on. */
export function reopen(homework: Homework, module: HomeworkModule, works: StudentWork[]): void {
  const barred = works.find((work) => !canReopen(homework, module, work))
  if (barred)
    throw new Refusal('HOMEWORK_NOT_REVERTIBLE', `${barred.student.name}的练习当前不能重开`)
  for (const work of works) {
    work.sendBack()
    work.review = undefined
    work.takesPart = true
  }
}
