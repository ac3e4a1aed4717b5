import { makeAutoObservable } from 'mobx'
import { after } from '../../kit/life/lifetime'
import { Newest } from '../../kit/life/newest'
import type { ScreenState } from '../../kit/life/use_screen_state'
import { firstReply } from './first_reply'

/** After this time what has come is shown, and another try offered, while the frame loads on. */
const patience = 15_000
/** A server that takes longer to answer again is there, and has sent the page. */
const timeToAnswer = 3000

/**
 * A frame does not tell a page from the browser's own error page, so the address is asked: before the
 * frame loads it, and again when the frame has something to show.
 * - `asking`: whether the address answers
 * - `loading`: it does, and the frame loads it
 * - `slow`: it has done so for long; a page that breaks off half-way, or lacks a picture, never ends loading
 */
export class QorWebFrameState implements ScreenState {
  status: 'asking' | 'loading' | 'slow' | 'shown' | 'failed' = 'asking'
  private readonly url: string
  private readonly newest = new Newest()

  constructor(url: string) {
    this.url = url
    makeAutoObservable<this, 'url' | 'newest'>(
      this,
      { url: false, newest: false },
      { autoBind: true },
    )
  }

  get hasOwnOrigin(): boolean {
    return new URL(this.url, location.href).origin !== location.origin
  }

  /** Not while the address is asked, and not after it has failed. */
  get hasFrame(): boolean {
    return this.status !== 'asking' && this.status !== 'failed'
  }

  open(signal: AbortSignal): void {
    this.newest.endWith(signal)
    void this.ask()
  }

  async ask(): Promise<void> {
    this.status = 'asking'
    const signal = this.newest.begin()
    // "" would be the app's own page
    const reply = this.url === '' ? undefined : await firstReply(this.url, signal)
    if (signal.aborted) return
    this.become(reply?.ok || reply?.type === 'opaque' ? 'loading' : 'failed')
    after(patience, () => this.status === 'loading' && this.become('slow'), signal)
  }

  async onFrameLoaded(): Promise<void> {
    this.status = 'shown'
    const signal = this.newest.begin()
    after(timeToAnswer, () => this.newest.cancel(), signal)
    const reply = await firstReply(this.url, signal)
    if (!signal.aborted && !reply) this.become('failed')
  }

  private become(status: QorWebFrameState['status']): void {
    this.status = status
  }
}
