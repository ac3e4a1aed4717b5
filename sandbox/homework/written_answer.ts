import type { Account } from '../school/account'
import type { Classorg, Student } from '../school/school'
import { sum } from '../school/sum'
import type { PictureShape } from '../sheets/book_page'
import type { Answer } from '../sheets/paper'
import { answerOf } from '../sheets/sheet_page'
import type { ExerciseQuestion } from './exercise'
import { checkedResult, verdictOf, type MarkingEntry, type Result } from './marking'

/** A page of an exercise book, as it is stored. */
export interface Photo {
  /** The answer that the page was written for: a student may upload it to another. */
  of: WrittenAnswer
  /** Which part of that answer, from 0. */
  part: number
  /** Clockwise from upright. */
  degrees: number
}

export interface Marking extends Result {
  /** None: the system has marked it. */
  teacher: Account | undefined
  /** The address of the stroke file, or empty. None: the sandbox draws the strokes when asked. */
  markingDataUrl: string | undefined
  /** Rises with each answer that is marked for the first time. */
  place: number
}

/** Why a marker could not mark an answer. It is dealt with once the answer is marked. */
export interface Problem {
  id: bigint
  reason: 'UPLOAD_ERROR' | 'BLURRING' | 'IDENTICAL' | 'OTHER'
  reporter: Account
  dealt?: { teacher: Account; time: number }
}

export interface Writer {
  student: Student
  classorg: Classorg
  /** The first hand-in is 1. */
  handIn: number
  time: number
}

const leaseTime = 10 * 60_000
/** Problem papers have ids of their own, this far behind their answers'. */
const problemIds = 50n
let places = 0

/** One student's answer to one question, whichever way it is read or marked. */
export class WrittenAnswer {
  readonly id: bigint
  readonly question: ExerciseQuestion
  readonly writer: Writer
  photos: Photo[]
  /** `turned`: how the phone lay, clockwise. Its files say how they are turned back. */
  camera: { shape?: PictureShape; turned?: 90 | 270 } = {}
  marking: Marking | undefined
  problem: Problem | undefined
  /** How often a client has saved it. */
  saves = 0
  private lease: { teacher: Account; until: number } | undefined

  constructor(id: bigint, question: ExerciseQuestion, writer: Writer) {
    this.id = id
    this.question = question
    this.writer = writer
    this.photos = question.parts.map((_, part) => ({ of: this, part, degrees: 0 }))
  }

  /** What the student wrote, part by part. */
  get written(): Answer[] {
    const seed = `${this.id} ${this.writer.handIn}`
    return this.question.parts.map((part) => answerOf(part, seed))
  }

  /** The points, or the verdict where there are none. */
  get shownScore(): number | undefined {
    return this.marking?.score ?? this.marking?.verdict
  }

  /** Who was given it last and has not saved it, also when the time is over. */
  get borrower(): Account | undefined {
    return this.lease?.teacher
  }

  /** Whether it may be handed to anybody. */
  get isFree(): boolean {
    return !this.marking && (!this.lease || this.lease.until <= Date.now())
  }

  lendTo(teacher: Account): void {
    this.lease = { teacher, until: Date.now() + leaseTime }
  }

  report(reason: Problem['reason'], reporter: Account): void {
    this.problem = { id: this.id + problemIds, reason, reporter }
  }

  /** Checks the entry, and answers the step that stores it. `photos`: those that were marked. */
  prepareSave(teacher: Account, entry: MarkingEntry, photos = this.photos): () => void {
    const result = checkedResult(entry, this.question, photos.length)
    return () => {
      this.photos = photos.map((photo, at) => ({
        ...photo,
        degrees: (photo.degrees + (entry.rotates?.[at] ?? 0)) % 360,
      }))
      this.saves++
      this.mark({ ...result, teacher, markingDataUrl: entry.markingDataUrl }, Date.now())
    }
  }

  /** Plays a careful teacher. */
  markAsDeserved(teacher: Account, time: number): void {
    const { parts, fullScore } = this.question
    const reached = sum(this.written.flatMap(({ scores }) => scores))
    const possible = sum(parts.flatMap(({ itemScores }) => itemScores))
    const score = fullScore && Math.round((reached / possible) * fullScore)
    const verdict = verdictOf(score ?? reached, fullScore ?? possible)
    this.mark({ score, verdict, teacher, markingDataUrl: undefined }, time)
  }

  private mark(marking: Omit<Marking, 'place'>, time: number): void {
    this.marking = { ...marking, place: this.marking?.place ?? places++ }
    this.lease = undefined
    if (this.problem && marking.teacher) this.problem.dealt = { teacher: marking.teacher, time }
  }
}
