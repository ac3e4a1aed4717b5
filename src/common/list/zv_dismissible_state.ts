import { makeAutoObservable } from 'mobx'
import { clamp } from '../format/clamp'

export type ZVDismissibleStatus = 'closed' | 'dragged' | 'open' | 'collapsing' | 'gone'

/** A row that is swiped open and, once its owner agrees, collapses. */
export class ZVDismissibleState {
  status: ZVDismissibleStatus = 'closed'
  /** How far the action is uncovered, from 0 to 1. */
  progress = 0

  constructor() {
    makeAutoObservable(this, {}, { autoBind: true })
  }

  get isLeaving(): boolean {
    return this.status === 'collapsing' || this.status === 'gone'
  }

  /** The finger has moved to the left by this share of the row's width. */
  drag(share: number): void {
    if (this.isLeaving) return
    this.status = 'dragged'
    this.progress = clamp(this.progress + share, 0, 1)
  }

  /** The finger has left at this speed, in pixels a second. Whether the row opens. */
  release([x, y]: readonly [number, number], threshold: number): boolean {
    if (this.status !== 'dragged') return false
    const isFling = Math.abs(x) >= 700 && Math.abs(x) - Math.abs(y) >= 400
    const opens = this.progress > 0 && (isFling ? x < 0 : this.progress > threshold)
    this.rest(opens ? 'open' : 'closed')
    return opens
  }

  /** The owner's answer. A yes counts also when the row was closed meanwhile, but only once. */
  answer(dismisses: boolean | undefined): void {
    if (this.isLeaving) return
    if (dismisses) this.status = 'collapsing'
    else this.rest('closed')
  }

  /** Whether it is this call that ends the row. */
  end(): boolean {
    if (this.status !== 'collapsing') return false
    this.status = 'gone'
    return true
  }

  private rest(status: 'open' | 'closed'): void {
    this.status = status
    this.progress = status === 'open' ? 1 : 0
  }
}
