import { makeAutoObservable } from 'mobx'
import { ZVToast } from '../../kit/feedback/zv_toast'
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

/**
 * The upper end of a list, which reloads a `QorLoad`: when the user pulls it down, or when the
 * screen calls `refresh`. It tells of the newest refresh only.
 */
export class QorRefreshListHead {
  status: QorRefreshStatus = 'idle'
  private pull = 0
  private readonly newest = new Newest()
  private readonly source: Source

  constructor(source: Source) {
    this.source = source
    makeAutoObservable<QorRefreshListHead, 'newest' | 'source'>(
      this,
      { newest: false, source: false },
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

  /** For what was just sent from another screen: who doesn't find it here must not send it again. */
  async showSent(): Promise<void> {
    const load = this.source.reload()
    void this.show(load)
    if ((await load).status === 'failed') ZVToast.show('已提交，请刷新后查看')
  }

  /** Tells of a load that the screen has begun itself: `head.show(load.start(query))`. */
  show(load: Promise<QorAnswer<unknown>>): Promise<void> {
    return this.tell(load, false)
  }

  /** Who has pulled is told of the success too; else it would only cover the rows that it brought. */
  private async tell(load: Promise<QorAnswer<unknown>>, wasPulled: boolean): Promise<void> {
    const signal = this.newest.begin()
    this.status = 'refreshing'
    this.pull = 0
    const { status } = await load
    if (signal.aborted) return
    if (status === 'failed' || (status === 'done' && wasPulled)) this.end(status, signal)
    else this.rest()
  }

  pullTo(distance: number): void {
    if (this.status === 'refreshing') return
    this.pull = pullOf(distance)
    this.status = this.pull >= endHeight ? 'ready' : 'pulling'
  }

  release(): void {
    if (this.status === 'ready') void this.tell(this.source.reload(), true)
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
