import type { QorId } from '../../src/json/qor_json'
import { MarkingRefusal } from '../exams/marking_refusal'
import type { Account } from '../school/account'
import { Refusal } from '../server/refusal'
import { concerns, moduleOf, type HolidayTask, type Homework } from './homework'
import type { HomeworkModule } from './homework_module'
import type { WrittenAnswer } from './written_answer'

/** The homework of all schools, newest first. */
export class Homeworks {
  readonly all: readonly Homework[]
  private readonly holidayTasks: readonly HolidayTask[]

  constructor(first: { homework: readonly Homework[]; holidayTasks: readonly HolidayTask[] }) {
    this.all = first.homework.toSorted((one, other) => other.createdAt - one.createdAt)
    this.holidayTasks = first.holidayTasks
  }

  /** What concerns the user at the present school. */
  of(user: Account): Homework[] {
    return this.all.filter((homework) => concerns(homework, user))
  }

  /** The videos and materials of holiday topics are open to every teacher of the school. */
  openTo(user: Account): Homework[] {
    return this.all.filter(
      (homework) => concerns(homework, user) || homework.holidayTask?.school === user.job.school,
    )
  }

  holidayTasksOf(user: Account): HolidayTask[] {
    return this.holidayTasks.filter(({ school }) => school === user.job.school)
  }

  find(user: Account, id: QorId, among = this.of(user)): Homework {
    const found = among.find((homework) => homework.id === id)
    if (!found) throw new Refusal('HOMEWORK_NOT_FOUND', '练习不存在')
    return found
  }

  /** What the user was given from a pile and has not saved. */
  openAnswers(user: Account): WrittenAnswer[] {
    return this.of(user)
      .flatMap(({ modules }) => modules.filter(({ isKnown }) => isKnown))
      .flatMap(({ answers }) => answers)
      .filter(({ marking, borrower }) => !marking && borrower === user)
  }

  /** A module in which the user marks. */
  toMark(user: Account, homeworkId: QorId, type?: string): HomeworkModule {
    const module = moduleOf(this.find(user, homeworkId), type)
    module.refuseUnlessMarker(user)
    return module
  }

  /** The same, for requests that name an answer or a problem paper, and at most the homework. */
  toMarkWith(user: Account, id: QorId, homeworkId?: QorId): HomeworkModule {
    const among = homeworkId === undefined ? this.of(user) : [this.find(user, homeworkId)]
    const module = among.flatMap(({ modules }) => modules).find((one) => one.holds(id))
    if (!module) throw new MarkingRefusal('MARKING_MISSION_NOT_PRESENT')
    module.refuseUnlessMarker(user)
    return module
  }
}
