import type { Account } from '../school/account'
import type { Classorg, Student } from '../school/school'
import type { ExerciseQuestion } from './exercise'
import { totalOf } from './marking'
import { WrittenAnswer } from './written_answer'

export type WorkState =
  | 'notStarted'
  | 'answering'
  | 'handedIn'
  | 'marked'
  | 'sentBack'
  | 'handedInAgain'

/** What a teacher says to a reading or a punch-in as a whole. */
export interface Review {
  teacher: Account
  /** 1 to 4 for A+, A, B and C; -1 sends the work back. */
  level: number
  comment: string
  voiceUrls: string[]
  markedImageUrls: string[]
}

/** One time that a student had the video open. */
export interface Sitting {
  time: number
  /** How long it played. */
  seconds: number
  os: string
  /** In the app, its version. */
  browser: string
}

/** What one student has done in one module. Every list and figure is computed from these. */
export class StudentWork {
  /** The ids of its answers follow it. */
  readonly id: bigint
  readonly student: Student
  readonly classorg: Classorg
  /** False: in the class, but not among those who were given the homework. */
  takesPart = true
  device: 'ANDROID' | 'IOS' | 'BROWSER' | undefined
  startedAt: number | undefined
  /** None while nothing is handed in, also after it was sent back. */
  handedInAt: number | undefined
  handIns = 0
  /** The student may hand in once more, whatever the deadline. */
  isReopened = false
  /** Without the questions that the student left out. */
  answers: WrittenAnswer[] = []
  /** The addresses of the recordings, where they were really uploaded. */
  readings: string[] | undefined
  review: Review | undefined
  /** The sittings before the video of a video module. */
  readonly watched: Sitting[] = []
  private lastHandIn: number | undefined

  constructor(id: bigint, student: Student, classorg: Classorg) {
    this.id = id
    this.student = student
    this.classorg = classorg
  }

  get isHandedIn(): boolean {
    return this.handedInAt !== undefined
  }

  /** Sent back to be corrected, it still counts as handed in, and as to be marked. */
  get isSubmitted(): boolean {
    return this.isHandedIn || this.review !== undefined
  }

  /** When that was. */
  get submittedAt(): number | undefined {
    return this.isSubmitted ? this.lastHandIn : undefined
  }

  get state(): WorkState {
    if (!this.isHandedIn) {
      if (this.handIns > 0) return 'sentBack'
      return this.startedAt === undefined ? 'notStarted' : 'answering'
    }
    if (this.isMarked) return 'marked'
    return this.handIns > 1 ? 'handedInAgain' : 'handedIn'
  }

  /** The state in the platform's words. */
  get submitStatus(): 'UN_SUBMIT' | 'SUBMITED' | 'MARKINGED' {
    return !this.isHandedIn ? 'UN_SUBMIT' : this.isMarked ? 'MARKINGED' : 'SUBMITED'
  }

  /** From the first look to the hand-in. */
  get answerSeconds(): number | undefined {
    const { submittedAt, startedAt = 0 } = this
    return submittedAt === undefined ? undefined : Math.round((submittedAt - startedAt) / 1000)
  }

  get total(): number {
    return totalOf(this.answers.map(({ marking }) => marking))
  }

  /** From 0 to 1. Half right counts half. */
  get correctRate(): number {
    const worth = [0, 1, 0.5]
    const right = this.answers.reduce(
      (sum, one) => sum + (worth[one.marking?.verdict ?? 0] ?? 0),
      0,
    )
    return Number((right / (this.answers.length || 1)).toFixed(4))
  }

  start(time: number, device: StudentWork['device']): void {
    this.startedAt ??= time
    this.device = device
  }

  handIn(time: number, questions: readonly ExerciseQuestion[]): void {
    this.start(time, this.device ?? 'ANDROID')
    this.handedInAt = this.lastHandIn = time
    this.isReopened = false
    this.readings = undefined
    const writer = { student: this.student, classorg: this.classorg, handIn: ++this.handIns, time }
    this.answers = questions.map((one) => new WrittenAnswer(this.id + BigInt(one.seq), one, writer))
  }

  /** The student has to do it again. */
  sendBack(): void {
    this.handedInAt = undefined
    this.isReopened = true
    this.answers = []
  }

  /** Level -1 sends the work back; any other accepts it as it was last handed in. */
  take(review: Review): void {
    this.review = review
    this.isReopened = false
    if (review.level > 0) this.handedInAt = this.lastHandIn
    else this.sendBack()
  }

  private get isMarked(): boolean {
    if (this.answers.length > 0) return this.answers.every(({ marking }) => marking)
    return (this.review?.level ?? -1) > 0
  }
}
