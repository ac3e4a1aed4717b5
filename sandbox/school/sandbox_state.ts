import { Exams } from '../exams/exams'
import { FirstExams } from '../exams/first_exams'
import { ExerciseBooks } from '../homework/exercise_books'
import { FirstHomework } from '../homework/first_homework'
import { Homeworks } from '../homework/homeworks'
import { Refusal } from '../server/refusal'
import { Sessions } from '../server/sessions'
import { Sheets } from '../sheets/sheets'
import { ObjectStorage } from '../storage/object_storage'
import type { Account } from './account'
import { FirstSchool } from './first_school'
import { ScanLogins } from './scan_logins'
import { SmsCodes } from './sms_codes'

/** A class that holds one subject of the school, such as its homework. */
type StatePart<T> = new (state: SandboxState) => T

/** Everything that the platform knows. Every answer is computed from it. */
export class SandboxState {
  private readonly first = new FirstSchool()
  readonly schools = this.first.schools
  readonly classorgs = this.first.classorgs
  readonly courses = this.first.courses
  readonly accounts = this.first.accounts
  readonly sessions = new Sessions()
  readonly scanLogins = new ScanLogins(this.sessions)
  readonly storage = new ObjectStorage()
  readonly sheets = new Sheets(this.classorgs, this.storage)
  readonly exams = new Exams(new FirstExams(this.first, this.sheets).papers)
  readonly homework = new Homeworks(new FirstHomework(this.first))
  readonly books = new ExerciseBooks(this.homework, this.storage)
  readonly smsCodes: SmsCodes

  /** While set, the API refuses everything. The flag file that confirms it is separate. */
  circuitBroken = false
  maintenanceFlag = false
  /** Every account is refused on a device that it has not used before. */
  refuseNewDevices = false
  /** The day by which the school years go. */
  calendar = () => Date.now()
  /** The one other origin whose pages may use the platform; empty for the sandbox's own. */
  appOrigin = ''
  /** The newest installation package of the app. */
  readonly newestVersion = { version: '1.0.0', isrelease: 'YES', forceupdate: false, comm: '' }

  private readonly parts = new Map<StatePart<object>, object>()

  /** `notice` is told what would reach a person outside the app, such as a short message. */
  constructor(notice: (text: string) => void) {
    this.smsCodes = new SmsCodes(notice)
  }

  /** This school's one instance of a part, made when it is first asked for. */
  part<T extends object>(Part: StatePart<T>): T {
    if (!this.parts.has(Part)) this.parts.set(Part, new Part(this))
    return this.parts.get(Part) as T
  }

  account(username: string): Account {
    const found = this.accounts.find((account) => account.username === username)
    if (!found) throw new Refusal('USER_NOT_FOUND', '用户不存在')
    return found
  }
}
