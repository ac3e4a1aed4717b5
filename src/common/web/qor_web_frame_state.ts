import { makeAutoObservable } from 'mobx'
import { Newest } from '../../kit/life/newest'
import type { ScreenState } from '../../kit/life/use_screen_state'

const patience = 15_000

/**
 * A frame does not tell a page from the browser's own error page, so the address is asked first.
 * - `asking`: whether the address answers
 * - `loading`: it does, and the frame loads it
 */
export class QorWebFrameState implements ScreenState {
  status: 'asking' | 'loading' | 'shown' | 'failed' = 'asking'
  private readonly url: string
  private readonly question = new Newest()

  constructor(url: string) {
    this.url = url
    makeAutoObservable<this, 'url' | 'question'>(
      this,
      { url: false, question: false },
      { autoBind: true },
    )
  }

  get hasOwnOrigin(): boolean {
    return new URL(this.url, location.href).origin !== location.origin
  }

  open(signal: AbortSignal): void {
    this.question.endWith(signal)
    void this.ask()
  }

  async ask(): Promise<void> {
    this.status = 'asking'
    const signal = this.question.begin()
    const inTime = AbortSignal.any([signal, AbortSignal.timeout(patience)])
    // "" would be the app's own page
    const answers = this.url !== '' && (await hasPage(this.url, inTime))
    if (!signal.aborted) this.finishAsking(answers)
  }

  onFrameLoaded(): void {
    this.status = 'shown'
  }

  private finishAsking(answers: boolean): void {
    this.status = answers ? 'loading' : 'failed'
    // the page itself is not needed here
    this.question.cancel()
  }
}

async function hasPage(url: string, signal: AbortSignal): Promise<boolean> {
  try {
    // a page of another origin says only that it is there
    const reply = await fetch(url, { mode: 'no-cors', signal })
    return reply.ok || reply.type === 'opaque'
  } catch {
    return false
  }
}
