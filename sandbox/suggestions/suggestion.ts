import type { QorId } from '../../src/json/qor_json'
import type { Account } from '../school/account'
import type { Classorg, School, Student } from '../school/school'

/** An account, a student or a parent. */
export type Submitter = Pick<Account, 'id' | 'username' | 'name' | 'usertypeCode' | 'phoneNumber'>

/** Pictures go by their paths in the storage. */
export interface Handling {
  by: Account
  status: 'SOLVED' | 'UN_SOLVE'
  remarks: string
  pictures: string[]
  time: number
}

/** A complaint or suggestion to a school. */
export interface Suggestion {
  id: QorId
  school: School
  submitter: Submitter
  /** Whom a parent's complaint concerns. */
  children: { student: Student; classorg: Classorg }[]
  comment: string
  pictures: string[]
  phoneNumber: string
  time: number
  handling: Handling | undefined
}
