import type { Account } from '../school/account'
import type { Classorg, Student } from '../school/school'
import type { HandIn, Mission } from './hand_in'

/** A class, or a group of students, with what it has handed in for one classwork. */
export class ClassworkClass {
  readonly classorg: Classorg
  readonly teacher: Account
  /** `published`: the students can see their results. */
  stage: 'open' | 'finished' | 'published' = 'open'
  /** Scans that could not be assigned to a student. The class can't be finished before they are. */
  problemPapers = 0
  private readonly byStudent = new Map<Student, HandIn>()

  constructor(classorg: Classorg, teacher: Account) {
    this.classorg = classorg
    this.teacher = teacher
  }

  /** In the order of the class register. */
  get handIns(): HandIn[] {
    return this.classorg.students.flatMap((student) => this.byStudent.get(student) ?? [])
  }

  get missions(): Mission[] {
    return this.handIns.flatMap(({ missions }) => missions)
  }

  get missingStudents(): Student[] {
    return this.classorg.students.filter((student) => !this.byStudent.has(student))
  }

  get canFinish(): boolean {
    return this.stage === 'open' && this.byStudent.size > 0 && this.problemPapers === 0
  }

  handInOf(student: Student): HandIn | undefined {
    return this.byStudent.get(student)
  }

  /** A scanned sheet stays bound to its student. */
  canTakeBack(student: Student): boolean {
    return this.stage === 'open' && this.handInOf(student)?.way === 'PAD'
  }

  accept(handIn: HandIn): void {
    this.byStudent.set(handIn.student, handIn)
  }

  takeBack(student: Student): void {
    this.byStudent.delete(student)
  }
}
