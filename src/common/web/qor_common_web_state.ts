import { makeAutoObservable } from 'mobx'

const patience = 15_000

/**
 * A frame does not tell a page from the browser's own error page, so the address is asked first.
 * - `asking`: whether the address answers
 * - `loading`: it does, and the frame loads it
 */
export class QorCommonWebState {
  status: 'asking' | 'loading' | 'shown' | 'failed' = 'asking'
  readonly url: string
  private question = new AbortController()

  constructor(url: string) {
    this.url = url
    makeAutoObservable<this, 'question'>(this, { url: false, question: false }, { autoBind: true })
  }

  open(): void {
    void this.ask()
  }

  close(): void {
    this.question.abort()
  }

  async ask(): Promise<void> {
    this.status = 'asking'
    this.question = new AbortController()
    const { signal } = this.question
    const answers = await hasPage(
      this.url,
      AbortSignal.any([signal, AbortSignal.timeout(patience)]),
    )
    if (!signal.aborted) this.finishAsking(answers)
  }

  onFrameLoaded(): void {
    this.status = 'shown'
  }

  private finishAsking(answers: boolean): void {
    this.status = answers ? 'loading' : 'failed'
    this.question.abort()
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
