import type { QorId } from '../../src/json/qor_json'
import type { SandboxState } from '../school/sandbox_state'
import type { Classwork } from './classwork'
import type { ClassworkClass } from './classwork_class'
import { Classworks } from './classworks'
import type { ClassworkAnswer, HandIn } from './hand_in'

/** A classwork's ink file, as the app uploads it. */
export interface StoredInk {
  imageUrls: string[]
  histories: { imageIndex: number; points: number[][] }[]
}

/**
 * What a test can do to classwork beside the app: `sandbox.state.part(ClassworkCommands)`. A
 * classwork is named by its name, a student by id.
 */
export class ClassworkCommands {
  private readonly state: SandboxState

  constructor(state: SandboxState) {
    this.state = state
  }

  /** Its id, and class by class who has handed in and all that is stored. */
  stored(name: string) {
    const { plan, classes, publishRoles } = this.named(name)
    const storedClass = ({ classorg, stage, handIns }: ClassworkClass) => ({
      id: classorg.id,
      name: classorg.name,
      stage,
      students: handIns.map(({ student, way, answers }) => ({
        id: student.id,
        name: student.name,
        way,
        answers: answers.map((answer) => this.storedAnswer(answer)),
      })),
    })
    return { id: plan.id, publishRoles, classes: classes.map(storedClass) }
  }

  /** A colleague opens the student's work, whoever has it, and keeps it for ten minutes. */
  lock(name: string, stuId: QorId, by = 'md_j02_math_1'): void {
    this.handInOf(name, stuId).lockFor(this.state.account(by))
  }

  /** A colleague marks the student's answer to the question `seq`, or all answers. */
  mark(name: string, stuId: QorId, { seq = 0, by = 'md_j02_math_1' } = {}): void {
    for (const { question, mission } of this.handInOf(name, stuId).answers) {
      if (seq === 0 || question.seq === seq) mission.markAsDeserved(this.state.account(by))
    }
  }

  /** The student hands in on a tablet, for the first time or after a reopening. */
  handIn(name: string, stuId: QorId): void {
    const classwork = this.named(name)
    const { student, of } = classwork.studentOf(this.state.account('teacher'), stuId)
    if (of.handInOf(student)) throw new Error(`${student.name} has handed in already`)
    classwork.handIn(of, { student, way: 'PAD', time: Date.now() })
  }

  /** The same pictures get another "modifyTime". */
  touch(name: string, stuId: QorId): void {
    this.handInOf(name, stuId).modifyTime += 60_000
  }

  private storedAnswer({ question, mission, result }: ClassworkAnswer) {
    const { id, marker, saves, markingDataUrl = '' } = mission
    const file = markingDataUrl ? this.state.storage.at(markingDataUrl) : undefined
    return {
      seq: question.seq,
      missionId: id,
      itemScores: result?.itemScores,
      correctFlag: result?.correctFlag,
      marker: marker?.username,
      saves,
      markingDataUrl,
      ink: file && (JSON.parse(file.bytes.toString()) as StoredInk),
    }
  }

  private handInOf(name: string, stuId: QorId): HandIn {
    const handIns = this.named(name).classes.flatMap((one) => one.handIns)
    const found = handIns.find(({ student }) => student.id === stuId)
    if (!found) throw new Error(`${stuId} has not handed in ${name}`)
    return found
  }

  private named(name: string): Classwork {
    const found = this.state.part(Classworks).all.find(({ plan }) => plan.name === name)
    if (!found) throw new Error(`No classwork is named ${name}`)
    return found
  }
}
