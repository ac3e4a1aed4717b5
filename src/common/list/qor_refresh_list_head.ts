import { makeAutoObservable } from 'mobx'

/**
 * - `pulling`, `ready`: under the finger, the second once it is far enough to refresh
 * - `done`, `failed`: how the refresh ended, shown for a moment
 */
export type QorRefreshStatus = 'idle' | 'pulling' | 'ready' | 'refreshing' | 'done' | 'failed'

export const endHeight = 60
const farthestPull = 80
const endShownFor = 600

/** The list follows a finger at half its speed, and only so far. */
export function pullOf(distance: number): number {
  return Math.min(Math.max(distance, 0) / 2, farthestPull)
}

/**
 * The upper end of a list, which refreshes it: when the user pulls it down, or when the screen
 * calls `refresh`. A newer refresh overtakes an older one, whose signal is then aborted.
 */
export class QorRefreshListHead {
  status: QorRefreshStatus = 'idle'
  private pull = 0
  private newest = new AbortController()
  private readonly onRefresh: (signal: AbortSignal) => Promise<boolean>

  /** `onRefresh` answers whether it succeeded, and changes nothing once its signal is aborted. */
  constructor(onRefresh: (signal: AbortSignal) => Promise<boolean>) {
    this.onRefresh = onRefresh
    makeAutoObservable<QorRefreshListHead, 'newest' | 'onRefresh'>(
      this,
      { newest: false, onRefresh: false },
      { autoBind: true },
    )
  }

  get height(): number {
    const isOpen =
      this.status === 'refreshing' || this.status === 'done' || this.status === 'failed'
    return isOpen ? endHeight : this.pull
  }

  async refresh(): Promise<void> {
    const { signal } = this.begin()
    let success = false
    try {
      success = await this.onRefresh(signal)
    } finally {
      if (!signal.aborted) this.end(success, signal)
    }
  }

  pullTo(distance: number): void {
    if (this.status === 'refreshing') return
    this.pull = pullOf(distance)
    this.status = this.pull >= endHeight ? 'ready' : 'pulling'
  }

  release(): void {
    if (this.status === 'ready') void this.refresh()
    else if (this.status === 'pulling') this.rest()
  }

  /** The screen has closed: what is still on its way changes nothing any more. */
  close(): void {
    this.newest.abort()
    this.rest()
  }

  private begin(): AbortController {
    this.newest.abort()
    this.newest = new AbortController()
    this.status = 'refreshing'
    return this.newest
  }

  private end(success: boolean, signal: AbortSignal): void {
    const status = success ? 'done' : 'failed'
    this.status = status
    setTimeout(() => {
      if (!signal.aborted && this.status === status) this.rest()
    }, endShownFor)
  }

  private rest(): void {
    this.status = 'idle'
    this.pull = 0
  }
}
