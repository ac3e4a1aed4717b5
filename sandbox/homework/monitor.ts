/*
 * Narrows a module to the classes that one user may follow, each joined with its students' works.
 * `of` looks the homework up among those that concern the user, and the constructor then filters
 * the classes. `class` searches this narrowed list, so a class outside the user's view is refused
 * in the same way as an unknown id. The lists are drawn up once, in the constructor.
 */
import type { QorId } from '../../src/json/qor_json'
import { isStaff } from '../exams/task_record'
import type { Account } from '../school/account'
import { Refusal } from '../server/refusal'
import { heads, moduleOf, type Homework } from './homework'
import type { HomeworkClass, HomeworkModule } from './homework_module'
import type { Homeworks } from './homeworks'
import type { StudentWork } from './student_work'

export interface MonitoredClass extends HomeworkClass {
  /** Of those who take part. */
  works: StudentWork[]
  /** The same, with those who don't. */
  register: StudentWork[]
}

/** A module as one user follows it: in the classes they teach or head, or else in all. */
export class Monitor {
  readonly homework: Homework
  readonly module: HomeworkModule
  readonly classes: MonitoredClass[]

  constructor(homework: Homework, module: HomeworkModule, user: Account) {
    this.homework = homework
    this.module = module
    // Markers of a unified module share its answers by quota and not by class, so they see all
    // classes, as staff do.
    const seesAll = isStaff(user) || module.plan.unified?.markers.includes(user)
    this.classes = module.plan.classes
      .filter(({ classorg, teacher }) => seesAll || teacher === user || heads(user, classorg))
      .map((one) => {
        // Classes are matched as objects, not by id. With 30 students in the register and 2 who
        // don't take part, `works` has 28. A student who joins later appears in the `works` of a
        // new monitor, not of this one.
        const register = module.works.filter(({ classorg }) => classorg === one.classorg)
        return { ...one, register, works: register.filter(({ takesPart }) => takesPart) }
      })
  }

  static of(
    { state, user }: { state: { homework: Homeworks }; user: Account },
    { homeworkId, type }: { homeworkId: QorId; type?: string | undefined },
  ): Monitor {
    const homework = state.homework.find(user, homeworkId)
    return new Monitor(homework, moduleOf(homework, type), user)
  }

  class(id: QorId): MonitoredClass {
    const found = this.classes.find(({ classorg }) => classorg.id === id)
    if (!found) throw new Refusal('NO_PERMISSION', '您没有查看该班级的权限')
    return found
  }
}
