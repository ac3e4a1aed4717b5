import { makeAutoObservable } from 'mobx'
import { after } from '../../kit/life/lifetime'
import { Newest } from '../../kit/life/newest'
import type { QorAnswer } from '../../net/ask'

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

interface Source {
  reload(): Promise<QorAnswer<unknown>>
}

interface Loaded {
  /** Undefined until there is something to refresh. */
  readonly value?: unknown
}

/**
 * The upper end of a list, which reloads a `QorLoad`: when the user pulls it down, or when the
 * screen calls `refresh`. It tells of the newest refresh only, and not that the first load has
 * succeeded: the rows say so.
 */
export class QorRefreshListHead {
  status: QorRefreshStatus = 'idle'
  private pull = 0
  private readonly newest = new Newest()
  private readonly source: Source
  private readonly loaded: Loaded

  constructor(source: Source & Loaded, loaded: Loaded = source) {
    this.source = source
    this.loaded = loaded
    makeAutoObservable<QorRefreshListHead, 'newest' | 'source' | 'loaded'>(
      this,
      { newest: false, source: false, loaded: false },
      { autoBind: true },
    )
  }

  /**
   * How far the rows are pulled down. They move under the finger that pulls them and never by
   * themselves: a tap would meet another row. What the head tells later lies over them.
   */
  get height(): number {
    return this.pull
  }

  refresh(): Promise<void> {
    return this.show(this.source.reload())
  }

  /** Tells of a load that the screen has begun itself: `head.show(load.start(query))`. */
  async show(load: Promise<QorAnswer<unknown>>): Promise<void> {
    const signal = this.newest.begin()
    this.status = 'refreshing'
    this.pull = 0
    const isFirst = 'value' in this.loaded && this.loaded.value === undefined
    const { status } = await load
    if (signal.aborted) return
    if (status === 'dropped' || (status === 'done' && isFirst)) this.rest()
    else this.end(status, signal)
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

  private end(status: 'done' | 'failed', signal: AbortSignal): void {
    this.status = status
    after(endShownFor, () => this.status === status && this.rest(), signal)
  }

  private rest(): void {
    this.status = 'idle'
    this.pull = 0
  }
}
