import type { QorId } from '../../src/json/qor_json'
import type { Account } from '../school/account'
import type { Student } from '../school/school'
import type { ExamClass, ExamQuestion, QuestionGroup } from './exam_plan'
import type { IdSource } from './id_source'
import {
  type DetailOn,
  type Marking,
  type MarkingMode,
  MissionOn,
  type StudentAnswer,
} from './mission'

export type Mission = MissionOn<Script>
export type MissionDetail = DetailOn<Script>

/** An answer that a marker can't mark; a leader decides about it. */
export interface ProblemPaper {
  readonly mission: Mission
  readonly submitter: Account
  readonly label: number
  readonly comment: string
}

type Place = Pick<Script, 'examClass' | 'student' | 'group'>

/** What one student wrote to the questions of a group, and everyone who works on it. */
export class Script {
  readonly examClass: ExamClass
  readonly student: Student
  readonly group: QuestionGroup
  readonly answers: readonly StudentAnswer[]
  /** One for each marker. */
  readonly missions: readonly Mission[]
  arbitration: Mission | undefined
  problem: ProblemPaper | undefined
  /** The question whose pictures hold this answer: the student wrote in the wrong place. */
  writtenAt: ExamQuestion | undefined
  /** Arbitrations and problem papers that nobody has to decide any more. */
  private readonly withdrawn: Mission[] = []
  private readonly ids: IdSource

  constructor({ examClass, student, group }: Place, markers: readonly Account[], ids: IdSource) {
    this.examClass = examClass
    this.student = student
    this.group = group
    this.ids = ids
    this.answers = group.questions.map((question) => ({ id: ids.next(), question, tag: '' }))
    this.missions = markers.map((marker) => new MissionOn<Script>('exam', this, ids, marker))
  }

  /** The answers can be marked: they are scanned, and marking has begun in the class. */
  get isOpen(): boolean {
    return this.group.isUploaded && this.examClass.status !== 'MARKINGSETTING'
  }

  /** Somebody with the last word has scored it. */
  get isDecided(): boolean {
    return this.arbitration?.isMarked === true || this.problem?.mission.isMarked === true
  }

  work(mode: MarkingMode): readonly Mission[] {
    if (mode === 'exam') return this.missions
    const mission = mode === 'arbitration' ? this.arbitration : this.problem?.mission
    return mission ? [mission] : []
  }

  isWithdrawn(mission: Mission): boolean {
    return this.withdrawn.includes(mission)
  }

  find(id: QorId): MissionDetail | undefined {
    const all = (['exam', 'arbitration', 'exception'] as const).flatMap((mode) => this.work(mode))
    return [...all, ...this.withdrawn]
      .flatMap(({ details }) => details)
      .find((detail) => detail.id === id)
  }

  save(mission: Mission, marker: Account, markings: ReadonlyMap<MissionDetail, Marking>): void {
    mission.save(marker, markings)
    // whoever reported it could mark it after all
    if (mission.mode === 'exam' && this.problem?.submitter === marker) {
      this.withdrawn.push(this.problem.mission)
      this.problem = undefined
    }
    this.settle()
  }

  /** Hands the answers on to a leader; until then they count as nothing. */
  report(mission: Mission, submitter: Account, label: number, comment: string): void {
    mission.save(submitter, new Map(mission.details.map((detail) => [detail, noScore(detail)])))
    mission.isReported = true
    this.problem ??= {
      mission: new MissionOn<Script>('exception', this, this.ids),
      submitter,
      label,
      comment,
    }
    this.settle()
  }

  /** An arbitration that the withdrawn score called for ends with it. */
  sendBack(mission: Mission, comment: string): void {
    mission.sendBack(comment)
    if (mission.mode === 'exam') this.settle()
  }

  /** Two markers who differ too much call for an arbitration. When they agree again, it ends. */
  private settle(): void {
    const [first, second] = this.missions
    const limit = this.group.arbitrationLimit
    if (limit === undefined || !first || !second || this.isDecided) return
    const isDisputed =
      [first, second].every(({ isMarked, isReported }) => isMarked && !isReported) &&
      Math.abs(first.total - second.total) > limit
    if (isDisputed) {
      this.arbitration ??= new MissionOn<Script>('arbitration', this, this.ids)
    } else if (this.arbitration) {
      this.withdrawn.push(this.arbitration)
      this.arbitration = undefined
    }
  }
}

function noScore({ answer }: MissionDetail): Marking {
  const itemScores = answer.question.onSheet.itemScores.map(() => '0')
  return { itemScores, total: 0, markingDataUrl: '' }
}
