import type { QorFailure } from '../../net/ask'
import { isGone } from './marking_outcome'

/**
 * The answer that was wanted is gone: the list loads anew by itself, and marking goes on with what is
 * left. Not over and over: without an answer in between, a second failure is shown.
 */
export class ListRenewal {
  isUnderWay = false

  /** Whether the list is to load anew after this refusal. Otherwise it is shown. */
  begin(failure: QorFailure): boolean {
    this.isUnderWay = !this.isUnderWay && failure.response !== undefined && isGone(failure)
    return this.isUnderWay
  }

  /** An answer has come. */
  end(): void {
    this.isUnderWay = false
  }
}
