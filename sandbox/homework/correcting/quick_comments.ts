import type { Account } from '../../school/account'

/** The comments that teachers keep for correcting readings and punch-ins. */
export class QuickComments {
  readonly byTeacher = new Map<Account, string[]>()
}
