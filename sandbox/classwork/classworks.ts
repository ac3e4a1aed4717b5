/*
 * Holds the classwork that is built once from the sandbox state, and narrows it to what an account
 * has to do with. Access rests on `givenBy`, which depends on the school of the account's job.
 * Filtering keeps the order of `all`.
 */
import type { QorId } from '../../src/json/qor_json'
import type { Account } from '../school/account'
import type { SandboxState } from '../school/sandbox_state'
import { Refusal } from '../server/refusal'
import type { Classwork } from './classwork'
import { ClassworkRefusal } from './classwork_refusal'
import { firstClasswork } from './first_classwork'
import type { Mission } from './hand_in'
import { worksheets } from './worksheets'

/** The classwork of all schools, newest first. */
export class Classworks {
  readonly all: readonly Classwork[]

  constructor(state: SandboxState) {
    this.all = firstClasswork(state)
    for (const { paper } of Object.values(worksheets)) state.sheets.add(paper)
  }

  /** What concerns the user at the present school. */
  of(user: Account): Classwork[] {
    return this.all.filter((classwork) => classwork.givenBy(user).length > 0)
  }

  /** What the user has seen unmarked, and is still so. */
  openMissions(user: Account): Mission[] {
    // Reading `classes` makes the hand-ins, so classwork that nobody has looked at is dropped
    // first: none of its missions exist yet, so none can have been shown to the user.
    return this.of(user)
      .filter(({ isKnown }) => isKnown)
      .flatMap(({ classes }) => classes.flatMap(({ missions }) => missions))
      .filter((mission) => mission.isOpenTo(user))
  }

  find(user: Account, id: QorId): Classwork {
    const found = this.all.find(({ plan }) => plan.id === id)
    if (!found) throw new Refusal('CLASSWORK_NOT_FOUND', '作业不存在')
    if (found.givenBy(user).length === 0) throw new ClassworkRefusal('NO_PERMISSION')
    return found
  }
}
