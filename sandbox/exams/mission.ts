import type { QorId, QorJsonMap } from '../../src/json/qor_json'
import type { Account } from '../school/account'
import type { ExamQuestion } from './exam_plan'
import type { IdSource } from './id_source'

/** Ordinary marking, arbitration between two markers, and handling of problem papers. */
export type MarkingMode = 'exam' | 'arbitration' | 'exception'

/** What a teacher gave for one answer. Scores are served back in the form in which they came. */
export interface Marking {
  itemScores: (string | number)[]
  total: string | number
  /** The file with the teacher's strokes; empty when nothing was drawn. */
  markingDataUrl: string
  clickInfo?: QorJsonMap | undefined
  /** It was done before the school opened; its traces are drawn when somebody looks. */
  earlier?: 'strokes' | 'clicks'
}

/** A student's record of one question. */
export interface StudentAnswer {
  readonly id: QorId
  readonly question: ExamQuestion
  /** "EXCELLENT", "TYPICAL_MISTAKE" or empty. */
  tag: string
}

/** All that a mission needs to know of the script that it belongs to. */
interface Answers {
  readonly answers: readonly StudentAnswer[]
  readonly isDecided: boolean
}

/** The part of a mission that belongs to one question. Results are saved under its id. */
export interface DetailOn<S extends Answers> {
  readonly id: QorId
  readonly mission: MissionOn<S>
  readonly answer: StudentAnswer
  marking: Marking | undefined
}

const leaseTime = 10 * 60_000

/** One student's answers to a question group, as the work of one teacher. */
export class MissionOn<S extends Answers> {
  readonly mode: MarkingMode
  readonly script: S
  readonly details: readonly DetailOn<S>[]
  /** Whose work it is meant to be; undefined when several may take it. */
  assignee: Account | undefined
  /** Who has saved a result. */
  marker: Account | undefined
  /** When a result was first saved. */
  markedAt = 0
  /** The marker found that the answer can't be marked. */
  isReported = false
  /** Why a leader wants it done again, and by whom it was done. */
  sentBack: { marker: Account; comment: string } | undefined
  private lease: { teacher: Account; until: number } | undefined

  constructor(mode: MarkingMode, script: S, ids: IdSource, assignee?: Account) {
    this.mode = mode
    this.script = script
    this.assignee = assignee
    this.details = script.answers.map((answer) => ({
      id: ids.next(),
      mission: this,
      answer,
      marking: undefined,
    }))
  }

  get isMarked(): boolean {
    return this.details.every(({ marking }) => marking)
  }

  /** Somebody still has to do it. */
  get isWaiting(): boolean {
    return !this.isMarked && !(this.mode === 'exam' && this.script.isDecided)
  }

  get total(): number {
    return this.details.reduce((sum, { marking }) => sum + Number(marking?.total ?? 0), 0)
  }

  /** Taken over from another teacher's work. */
  get isAssisted(): boolean {
    return this.marker !== undefined && this.assignee !== undefined && this.marker !== this.assignee
  }

  /** One teacher works on it at a time. */
  lendTo(teacher: Account): void {
    if (!this.marker) this.lease = { teacher, until: Date.now() + leaseTime }
  }

  isLentTo(teacher: Account): boolean {
    return this.holder === teacher && !this.marker
  }

  isTakenFrom(teacher: Account): boolean {
    const { holder } = this
    return holder !== undefined && holder !== teacher
  }

  /** Whether it counts as this teacher's work now. */
  isOf(teacher: Account): boolean {
    return (this.marker ?? this.assignee) === teacher && !this.isTakenFrom(teacher)
  }

  /** Whether the teacher may save a result: a lease that nobody has taken over still counts. */
  isOpenTo(teacher: Account): boolean {
    const known = [this.assignee, this.marker, this.lease?.teacher]
    return known.includes(teacher) && !this.isTakenFrom(teacher)
  }

  save(marker: Account, markings: ReadonlyMap<DetailOn<S>, Marking>): void {
    for (const detail of this.details) detail.marking = markings.get(detail) ?? detail.marking
    this.marker = marker
    this.markedAt ||= Date.now()
    this.lease = undefined
    this.isReported = false
    this.sentBack = undefined
  }

  sendBack(comment: string): void {
    if (!this.marker) return
    this.sentBack = { marker: this.marker, comment }
    this.assignee = this.marker
    this.marker = undefined
    this.markedAt = 0
    for (const detail of this.details) detail.marking = undefined
  }

  /** It is another teacher's work from now on, also if the former one has loaded it. */
  moveTo(teacher: Account): void {
    this.assignee = teacher
    this.lease = undefined
  }

  private get holder(): Account | undefined {
    if (this.marker) return this.marker
    return this.lease && this.lease.until > Date.now() ? this.lease.teacher : undefined
  }
}
