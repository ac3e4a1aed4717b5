import type { QorId } from '../../src/json/qor_json'
import type { PasswordHash } from './password'
import type { Classorg, School } from './school'

/** What a teacher does in one class. */
export interface Duty {
  position: 'COURSETEACHER' | 'HEADTEACHER' | 'LESSONLEADER'
  gradeCode: string
  subjectCode: string
  classorg: Classorg
}

/** A person's place at one school. */
export interface Job {
  school: School
  /** The roles to choose from; none for the platform's own staff. */
  roles: string[]
  duties: Duty[]
}

/** Someone who can log in. */
export interface Account {
  id: QorId
  username: string
  password: PasswordHash
  name: string
  usertypeCode: string
  /** Empty while no phone is bound. */
  phoneNumber: string
  jobs: Job[]
  /** Where the user works now; a switch of school changes it. */
  job: Job
  /** Empty when the job has no roles. */
  role: string
  mustChangePassword: boolean
  mustAcceptPolicy: boolean
  /** A login on a device that the account has not used must be confirmed. */
  verifiesDevices: boolean
  /** The cancellation that was applied for. The token takes it back. */
  cancellation: { token: string } | undefined
  videoAuditor: boolean
}

/** Those who have such a duty in the class. */
export function onDuty(
  accounts: readonly Account[],
  classorg: Classorg,
  isMeant: (duty: Duty) => boolean,
): Account[] {
  return accounts.filter(({ jobs }) =>
    jobs.some(({ duties }) => duties.some((one) => one.classorg === classorg && isMeant(one))),
  )
}
