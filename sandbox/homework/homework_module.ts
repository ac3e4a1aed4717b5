import type { QorId } from '../../src/json/qor_json'
import { MarkingRefusal } from '../exams/marking_refusal'
import type { Account } from '../school/account'
import type { Classorg } from '../school/school'
import { Refusal } from '../server/refusal'
import type { ExerciseQuestion } from './exercise'
import { StudentWork } from './student_work'
import type { WrittenAnswer } from './written_answer'

export type HomeworkType = 'FREELY' | 'ONLINE' | 'SCHEDULING' | 'READING'

/** Ordinary homework has one module, of its own type. */
export type ModuleType =
  | HomeworkType
  | 'EXERCISES'
  | 'PRE_EXERCISES'
  | 'AFTER_EXERCISES'
  | 'VIDEO'
  | 'MATERIALS'

export interface HomeworkClass {
  classorg: Classorg
  /** Of the homework's subject. */
  teacher: Account
}

export interface ModulePlan {
  /** The ids of its students' work and answers follow it. */
  id: bigint
  type: ModuleType
  classes: readonly HomeworkClass[]
  /** None until it is published. */
  period: { start: number; end: number } | undefined
  /** Those that a teacher marks. */
  questions: readonly ExerciseQuestion[]
  /** Students may hand in after the deadline. */
  allowsLate: boolean
  /** A punch-in in which each student has questions of their own. */
  isPersonal: boolean
  markingStatus: 'DRAFT' | 'EDITING' | 'MARKING' | 'FINISHED'
  /** Who share the answers of all classes. None: each teacher marks their own classes. */
  unified: { markers: readonly Account[]; allowsAssist: boolean } | undefined
}

export const idsPerModule = 100_000n
const idsPerStudent = 100n

/** A part of a homework that students do and hand in by itself. */
export class HomeworkModule {
  readonly plan: ModulePlan
  private readonly past: (module: HomeworkModule) => void
  private known: StudentWork[] | undefined
  private newcomers: StudentWork[] = []

  /** `past` plays what happened before the start. It runs when the work is first looked at. */
  constructor(plan: ModulePlan, past: (module: HomeworkModule) => void) {
    this.plan = plan
    this.past = past
  }

  /** Somebody has looked at the work. */
  get isKnown(): boolean {
    return this.known !== undefined
  }

  /** One for each student, class by class. */
  get works(): readonly StudentWork[] {
    if (!this.known) {
      let { id } = this.plan
      this.known = this.plan.classes.flatMap(({ classorg }) =>
        classorg.students.map(
          (student) => new StudentWork((id += idsPerStudent), student, classorg),
        ),
      )
      this.past(this)
    }
    return this.known
  }

  get answers(): WrittenAnswer[] {
    return this.works.flatMap(({ answers }) => answers)
  }

  get markers(): readonly Account[] {
    const { unified, classes } = this.plan
    return unified?.markers ?? [...new Set(classes.map(({ teacher }) => teacher))]
  }

  /** The deadline has passed, and nothing is accepted late. */
  get isClosed(): boolean {
    const { period, allowsLate } = this.plan
    return !allowsLate && period !== undefined && period.end < Date.now()
  }

  /** Somebody has joined a class whom the module does not know yet. */
  get isOutdated(): boolean {
    return this.works.length > 0 && this.newcomers.length > 0
  }

  /** The student came to the class after the module was given, and is in none of its lists. */
  joinedLater(work: StudentWork): void {
    this.known = this.works.filter((one) => one !== work)
    this.newcomers.push(work)
  }

  takeInNewcomers(): void {
    this.known = [...this.works, ...this.newcomers].toSorted((one, other) =>
      Number(one.id - other.id),
    )
    this.newcomers = []
  }

  /** Whether the id is one of its own, without a look at the work. */
  holds(id: QorId): boolean {
    return id > this.plan.id && id < this.plan.id + idsPerModule
  }

  classesOf(teacher: Account): Classorg[] {
    return this.plan.classes.filter((one) => one.teacher === teacher).map((one) => one.classorg)
  }

  /** Of those who take part, in one of the teacher's classes or in all of them. */
  worksOf(teacher: Account, classId: QorId | null = null): StudentWork[] {
    return this.registerOf(teacher, classId).filter(({ takesPart }) => takesPart)
  }

  /** The same, with those who don't. */
  registerOf(teacher: Account, classId: QorId | null = null): StudentWork[] {
    const classes = this.classesOf(teacher).filter(({ id }) => id === (classId ?? id))
    if (classId !== null && classes.length === 0)
      throw new Refusal('NO_PERMISSION', '您不是该班级的任课老师')
    return this.works.filter((work) => classes.includes(work.classorg))
  }

  answersTo(seq: number): WrittenAnswer[] {
    if (!this.plan.questions.some((one) => one.seq === seq)) {
      throw new MarkingRefusal('MARKING_QUESTION_NOT_PRESENT')
    }
    return this.answers.filter(({ question }) => question.seq === seq)
  }

  /** By its own id, or by its problem paper's. */
  answer(id: QorId): WrittenAnswer {
    const found = this.answers.find((one) => one.id === id || one.problem?.id === id)
    if (!found) throw new MarkingRefusal('MARKING_MISSION_NOT_PRESENT')
    return found
  }

  refuseUnlessMarker(user: Account): void {
    if (!this.markers.includes(user)) throw new Refusal('NO_PERMISSION', '您没有该练习的批改任务')
  }

  refuseUnlessMarking(): void {
    if (this.plan.markingStatus !== 'MARKING') throw new MarkingRefusal('MARKING_STATUS_INVALID')
  }
}
