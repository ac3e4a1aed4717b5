import type { QorId } from '../../src/json/qor_json'
import type { Account } from '../school/account'
import { Refusal } from '../server/refusal'
import type { ClassStatus, ExamClass, ExamPlan, QuestionGroup } from './exam_plan'
import type { IdSource } from './id_source'
import { MarkingRefusal } from './marking_refusal'
import type { MarkingMode } from './mission'
import { type Mission, type MissionDetail, Script } from './script'

/** Which part of an exam is meant: of all its questions and classes unless told otherwise. */
export interface Part {
  group?: QuestionGroup | undefined
  classId?: QorId | undefined
}

type Markers = (group: QuestionGroup, place: { at: number; classId: QorId }) => Account[]

/** What fills an exam with work, when somebody first looks. */
export interface ExamWork {
  ids: IdSource
  markersOf: Markers
  /** Plays what teachers did before the school opened. */
  begin: (scripts: Script[]) => void
}

/** An exam and all work on it. */
export class ExamPaper {
  readonly plan: ExamPlan
  private readonly work: ExamWork
  private readonly scripts = new Map<QuestionGroup, Script[]>()

  constructor(plan: ExamPlan, work: ExamWork) {
    this.plan = plan
    this.work = work
  }

  get status(): ClassStatus {
    const all = this.plan.classes.map(({ status }) => status)
    const isOver = all.every((status) => status === 'FINISHED' || status === 'SCOREPUBLISHED')
    if (isOver) return all.includes('FINISHED') ? 'FINISHED' : 'SCOREPUBLISHED'
    return all.every((status) => status === 'MARKINGSETTING') ? 'MARKINGSETTING' : 'MARKINGPROCESS'
  }

  /** The answers that can be marked or have been. */
  openScripts(part: Part = {}): Script[] {
    return this.allScripts(part).filter(({ isOpen }) => isOpen)
  }

  allScripts({ group, classId }: Part = {}): Script[] {
    if (this.scripts.size === 0) this.begin()
    const found = group ? (this.scripts.get(group) ?? []) : [...this.scripts.values()].flat()
    if (classId === undefined) return found
    return found.filter(({ examClass }) => examClass.classorg.id === classId)
  }

  /** All work that is done or waits. What a decision has made needless is no work any more. */
  missions(mode: MarkingMode, part: Part = {}): Mission[] {
    return this.openScripts(part)
      .flatMap((script) => script.work(mode))
      .filter(({ isMarked, isWaiting }) => isMarked || isWaiting)
  }

  /** Undefined for an id that a reset has ended. */
  detail(id: QorId): MissionDetail | undefined {
    for (const script of this.scripts.values()) {
      for (const one of script) {
        const found = one.find(id)
        if (found) return found
      }
    }
    return undefined
  }

  classOf(classId: QorId): ExamClass {
    const found = this.plan.classes.find(({ classorg }) => classorg.id === classId)
    if (!found) throw new Refusal('CLASS_NOT_FOUND', '班级没有参加这场考试')
    return found
  }

  /** The questions must belong together. */
  groupOf(questionIds: readonly QorId[]): QuestionGroup {
    const found = this.plan.groups.find(({ questions }) =>
      questionIds.every((id) => questions.some((question) => question.id === id)),
    )
    if (!found || questionIds.length === 0) throw new MarkingRefusal('MARKING_QUESTION_NOT_PRESENT')
    return found
  }

  /** Everything that was done for these questions is gone, and the work is handed out anew. */
  reset(group: QuestionGroup): void {
    this.allScripts()
    this.scripts.set(group, this.newScripts(group))
  }

  /** The same for one class. */
  resetClass(examClass: ExamClass, groups = this.plan.groups): void {
    for (const group of groups) {
      const fresh = this.newScripts(group)
      const scripts = this.allScripts({ group }).map((old, at) =>
        old.examClass === examClass ? (fresh[at] ?? old) : old,
      )
      this.scripts.set(group, scripts)
    }
  }

  leads(user: Account, group: QuestionGroup): boolean {
    const { subjectLeader, questionLeaders } = this.plan
    return subjectLeader === user || questionLeaders.get(user)?.includes(group) === true
  }

  /** Whether the user may be handed such work. */
  mayWork(user: Account, mode: MarkingMode, group: QuestionGroup): boolean {
    if (mode === 'exam') return this.plan.markers.includes(user)
    if (mode === 'arbitration') {
      return group.arbitrationLimit !== undefined && this.leads(user, group)
    }
    return this.leads(user, group) || this.plan.reviewer === user
  }

  private begin(): void {
    for (const group of this.plan.groups) this.scripts.set(group, this.newScripts(group))
    this.work.begin([...this.scripts.values()].flat())
  }

  private newScripts(group: QuestionGroup): Script[] {
    const { ids, markersOf } = this.work
    const places = this.plan.classes.flatMap((examClass) =>
      examClass.students.map((student) => ({ examClass, student, group })),
    )
    return places.map((place, at) => {
      const classId = place.examClass.classorg.id
      return new Script(place, markersOf(group, { at, classId }), ids)
    })
  }
}
