// A job takes twenty seconds; in tests it moves only with `control.advanceMachine(percent)`. It
// leaves one answer to each question to the class's marker.

import type { Account } from '../../school/account'
import type { EarlierWork } from '../earlier_work'
import type { ExamPaper } from '../exam_paper'
import type { ExamClass, QuestionGroup } from '../exam_plan'
import type { Mission } from '../script'

/** Who marks in the machine's name, and how. */
export interface Machine {
  account: Account
  work: EarlierWork
}

/** Nobody can log in as the machine: it is not among the school's accounts. */
export function machineAccount(staff: Account): Account {
  return { ...staff, id: 1, username: '', name: '智能阅卷' }
}

/** The machine's marking of one question type in one class. */
export class MachineJob {
  readonly paper: ExamPaper
  readonly examClass: ExamClass
  readonly questionType: string
  readonly groups: QuestionGroup[]
  /** How many of a hundred answers it has looked at. Undefined: it has not been started. */
  private percent: number | undefined
  private readonly machine: Machine

  constructor(paper: ExamPaper, examClass: ExamClass, questionType: string, machine: Machine) {
    this.paper = paper
    this.examClass = examClass
    this.questionType = questionType
    this.machine = machine
    this.groups = paper.plan.groups.filter(
      ({ questions }) => questions[0]?.onSheet.questionTypeCode === questionType,
    )
  }

  get status(): 'UNSTART' | 'MARKING' | 'FINISHED' {
    if (this.percent === undefined) return 'UNSTART'
    return this.percent < 100 ? 'MARKING' : 'FINISHED'
  }

  missions(groups = this.groups): Mission[] {
    const classId = this.examClass.classorg.id
    return groups
      .flatMap((group) => this.paper.allScripts({ group, classId }))
      .flatMap(({ missions }) => missions)
  }

  isOwn({ marker }: Mission): boolean {
    return marker === this.machine.account
  }

  start(): void {
    this.percent = 0
  }

  /** One answer to each question is too hard for it, and is left to the teacher. */
  advance(percent: number): void {
    if (this.percent === undefined) return
    this.percent = Math.min(100, this.percent + percent)
    for (const group of this.groups) {
      const all = this.missions([group])
      const hard = all[this.paper.plan.groups.indexOf(group) % all.length]
      for (const mission of all.slice(0, Math.floor((all.length * this.percent) / 100))) {
        if (mission !== hard && mission.isWaiting)
          this.machine.work.mark(mission, this.machine.account)
      }
    }
  }

  reset(): void {
    this.percent = undefined
    this.paper.resetClass(this.examClass, this.groups)
  }
}
