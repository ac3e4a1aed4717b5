import type { Account } from '../school/account'
import type { Student } from '../school/school'
import type { Answer, Question } from '../sheets/paper'
import { answerOf } from '../sheets/sheet_page'
import { ClassworkRefusal } from './classwork_refusal'
import { checkEntry, flagOf, refuseUnless, type ClassworkEntry, type CorrectFlag } from './result'
import { total, type WorksheetQuestion } from './worksheet'

const lockTime = 10 * 60_000
/** The ids of a hand-in's answers follow its own, and this far behind those of its missions. */
const missionIds = 50n

/** What a student has handed in: photos from a tablet, or sheets that were scanned. */
export class HandIn {
  readonly id: bigint
  readonly student: Student
  readonly way: 'PAD' | 'PAPER'
  readonly time: number
  /** When its pictures were last processed. */
  modifyTime: number
  readonly missions: Mission[]
  private lock: { teacher: Account; until: number } | undefined

  constructor(
    facts: Pick<HandIn, 'id' | 'student' | 'way' | 'time'>,
    answered: readonly WorksheetQuestion[],
  ) {
    this.id = facts.id
    this.student = facts.student
    this.way = facts.way
    this.time = this.modifyTime = facts.time
    this.missions = [...new Set(answered.map(({ missionSeq }) => missionSeq))].map((seq) => {
      const questions = answered.filter(({ missionSeq }) => missionSeq === seq)
      return new Mission(this.id + missionIds + BigInt(seq), this, questions)
    })
  }

  get answers(): ClassworkAnswer[] {
    return this.missions.flatMap(({ answers }) => answers)
  }

  get isMarked(): boolean {
    return this.missions.every(({ marker }) => marker)
  }

  answerTo(seq: number): ClassworkAnswer | undefined {
    return this.answers.find(({ question }) => question.seq === seq)
  }

  /** What the student wrote. A second hand-in reads differently. */
  written(printed: Question): Answer {
    return answerOf(printed, String(this.way === 'PAPER' ? this.student.id : this.id))
  }

  lockFor(teacher: Account): void {
    this.lock = { teacher, until: Date.now() + lockTime }
  }

  unlock(teacher: Account): void {
    if (this.lock?.teacher === teacher) this.lock = undefined
  }

  refuseIfLocked(user: Account): void {
    if (this.lock && this.lock.teacher !== user && this.lock.until > Date.now()) {
      throw new ClassworkRefusal('MARKING_MISSION_ASSISTED')
    }
  }
}

/** One student's answer to one question. */
export interface ClassworkAnswer {
  id: bigint
  question: WorksheetQuestion
  mission: Mission
  result?: { itemScores: string[]; correctFlag: CorrectFlag }
}

/** What is saved in one piece and has one ink file: as a rule one answer. */
export class Mission {
  readonly id: bigint
  readonly handIn: HandIn
  readonly answers: readonly ClassworkAnswer[]
  marker: Account | undefined
  /** The address of the ink file, or empty. None: the sandbox draws the ink when it is asked for. */
  markingDataUrl: string | undefined = ''
  /** How often a client has saved it. */
  saves = 0
  /** Who knows the present result. Nobody else may replace it. */
  private readonly informed = new Set<Account>()

  constructor(id: bigint, handIn: HandIn, questions: readonly WorksheetQuestion[]) {
    this.id = id
    this.handIn = handIn
    this.answers = questions.map((question) => ({
      id: handIn.id + BigInt(question.seq),
      question,
      mission: this,
    }))
  }

  showTo(user: Account): void {
    this.informed.add(user)
  }

  /** It waits, and the user has it on the screen or had. */
  isOpenTo(user: Account): boolean {
    return !this.marker && this.informed.has(user)
  }

  /** Checks one entry for each answer, and gives the step that stores them. */
  prepareSave(user: Account, entries: readonly ClassworkEntry[]): () => void {
    this.handIn.refuseIfLocked(user)
    if (this.marker && !this.informed.has(user))
      throw new ClassworkRefusal('MARKING_MISSION_MARKED')
    const { length } = this.answers
    refuseUnless(entries.length === length, `该任务有${length}道题`)
    for (const [at, { question }] of this.answers.entries()) {
      if (entries[at]) checkEntry(entries[at], question)
    }
    return () => {
      this.saves++
      const scores = entries.map(({ itemScores }) => itemScores)
      this.mark(user, scores, entries.at(-1)?.markingDataUrl)
    }
  }

  /** Plays a careful teacher with a red pen. */
  markAsDeserved(teacher: Account): void {
    const scores = this.answers.map(({ question: { printed, fullScores } }) => {
      const deserved = printed.flatMap((one) => this.handIn.written(one).scores)
      return (fullScores.length === 1 ? [total(deserved)] : deserved).map(String)
    })
    this.mark(teacher, scores, undefined)
  }

  private mark(teacher: Account, scores: string[][], markingDataUrl: string | undefined): void {
    for (const [at, answer] of this.answers.entries()) {
      const itemScores = scores[at] ?? []
      answer.result = { itemScores, correctFlag: flagOf(answer.question, itemScores) }
    }
    this.marker = teacher
    this.markingDataUrl = markingDataUrl
    this.informed.clear()
    this.showTo(teacher)
  }
}
