import type { QorId } from '../../src/json/qor_json'
import { isStaff } from '../exams/task_record'
import type { Account } from '../school/account'
import type { Classorg, School, Student } from '../school/school'
import { ClassworkClass } from './classwork_class'
import { ClassworkRefusal } from './classwork_refusal'
import { HandIn, type Mission } from './hand_in'
import type { ClassworkEntry } from './result'
import type { Worksheet } from './worksheet'

export const idsPerClasswork = 1_000_000n
const idsPerHandIn = 100n

export interface ClassworkPlan {
  /** The ids of its hand-ins follow it. */
  id: bigint
  name: string
  /** "RECOMMEND_GENERAL" and "RECOMMEND_PERSONAL" are review handbooks. */
  createMode: string
  school: School
  gradeCode: string
  subjectCode: string
  scopeType: 'CLASS' | 'GROUP'
  padSupport: boolean
  start: number
  end: number
  worksheet: Worksheet
  /** The questions that are marked by machine first. */
  aiSeqs: readonly number[]
  given: readonly { classorg: Classorg; teacher: Account }[]
  /** Acts on all classes. Every other teacher has only their own. */
  leader: Account | undefined
}

/** One task, whose hand-ins are made when somebody looks at them. */
export class Classwork {
  readonly plan: ClassworkPlan
  /** Whose analysis list shows it. */
  publishRoles = ['HEADTEACHER', 'COURSETEACHER']
  private readonly playPast: (classwork: Classwork) => void
  private made: ClassworkClass[] | undefined
  private handIns = 0n

  constructor(plan: ClassworkPlan, playPast: (classwork: Classwork) => void) {
    this.plan = plan
    this.playPast = playPast
  }

  /** Somebody has looked at the hand-ins. */
  get isKnown(): boolean {
    return this.made !== undefined
  }

  get classes(): ClassworkClass[] {
    if (this.made) return this.made
    this.made = this.plan.given.map(
      ({ classorg, teacher }) => new ClassworkClass(classorg, teacher),
    )
    this.playPast(this)
    return this.made
  }

  get isHandbook(): boolean {
    return this.plan.createMode.startsWith('RECOMMEND')
  }

  isLedBy(user: Account): boolean {
    return user === this.plan.leader || isStaff(user)
  }

  /** Those that the user has to do with. */
  givenBy(user: Account): ClassworkPlan['given'] {
    if (user.job.school !== this.plan.school) return []
    return this.plan.given.filter(({ teacher }) => teacher === user || this.isLedBy(user))
  }

  classesOf(user: Account): ClassworkClass[] {
    const own = this.givenBy(user).map(({ classorg }) => classorg)
    return this.classes.filter(({ classorg }) => own.includes(classorg))
  }

  classOf(user: Account, classId: QorId): ClassworkClass {
    const found = this.classesOf(user).find(({ classorg }) => classorg.id === classId)
    if (!found) throw new ClassworkRefusal('NO_PERMISSION')
    return found
  }

  studentOf(user: Account, stuId: QorId): { student: Student; of: ClassworkClass } {
    for (const of of this.classesOf(user)) {
      const student = of.classorg.students.find(({ id }) => id === stuId)
      if (student) return { student, of }
    }
    throw new ClassworkRefusal('NO_PERMISSION')
  }

  handIn(to: ClassworkClass, facts: Pick<HandIn, 'student' | 'way' | 'time'>, without = 0): HandIn {
    const id = this.plan.id + ++this.handIns * idsPerHandIn
    const answered = this.plan.worksheet.questions.filter(({ seq }) => seq !== without)
    const handIn = new HandIn({ id, ...facts }, answered)
    to.accept(handIn)
    return handIn
  }

  /** A student's whole work, which is the user's until they open another's, or for ten minutes. */
  openStudent(user: Account, stuId: QorId): HandIn {
    const { student, of } = this.studentOf(user, stuId)
    const handIn = of.handInOf(student)
    if (!handIn) throw new ClassworkRefusal('MARKING_MISSION_NOT_PRESENT')
    if (of.stage === 'published') throw new ClassworkRefusal('MARKING_STATUS_INVALID')
    if (isStaff(user)) return handIn
    handIn.refuseIfLocked(user)
    for (const other of this.classes.flatMap(({ handIns }) => handIns)) other.unlock(user)
    handIn.lockFor(user)
    return handIn
  }

  /** By its own id or by that of one of its answers. */
  missionOf(user: Account, id: QorId): { mission: Mission; of: ClassworkClass } {
    const isMeant = (one: Mission) => one.id === id || one.answers.some((own) => own.id === id)
    for (const of of this.classes) {
      const mission = of.missions.find(isMeant)
      if (mission) return { mission, of: this.classOf(user, of.classorg.id) }
    }
    throw new ClassworkRefusal('MARKING_MISSION_NOT_PRESENT')
  }

  /** All or nothing. In a finished class, what is marked can still be changed. */
  save(user: Account, entries: readonly (ClassworkEntry & { missionId: QorId })[]): void {
    if (isStaff(user)) throw new ClassworkRefusal('PERMISSION_DENIED')
    const steps = [...new Set(entries.map(({ missionId }) => missionId))].map((id) => {
      const { mission, of } = this.missionOf(user, id)
      if (mission.id !== id) throw new ClassworkRefusal('MARKING_MISSION_NOT_PRESENT')
      if (of.stage === 'published' || (of.stage === 'finished' && !mission.marker)) {
        throw new ClassworkRefusal('MARKING_STATUS_INVALID')
      }
      const own = entries.filter(({ missionId }) => missionId === id)
      return mission.prepareSave(user, own)
    })
    for (const step of steps) step()
  }
}
