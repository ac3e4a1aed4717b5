import { makeAutoObservable } from 'mobx'
import { ZVToast } from '../../kit/feedback/zv_toast'
import { Newest } from '../../kit/life/newest'
import type { QorAnswer, QorFailure } from '../../net/ask'

type Request<T> = (signal: AbortSignal) => Promise<QorAnswer<T>>

/** What the teacher waits for. The screen draws its overlay from it. */
export class MarkingActivity {
  status: 'none' | 'loading' | 'submitting' = 'none'
  private readonly requests = new Newest()

  constructor() {
    makeAutoObservable<MarkingActivity, 'requests'>(this, { requests: false })
  }

  endWith(signal: AbortSignal): void {
    this.requests.endWith(signal)
  }

  /** Of several loads only the newest counts. */
  load<T>(request: Request<T>): Promise<QorAnswer<T>> {
    return this.run('loading', request)
  }

  /** One submission at a time, and none while something loads. */
  async submit(send: Request<void>): Promise<QorAnswer> {
    if (this.status !== 'none') return { status: 'dropped' }
    const told = ZVToast.messages
    const answer = await this.run('submitting', send)
    if (answer.status === 'done') ZVToast.outdate(told)
    return answer
  }

  /** What is under way no longer counts. */
  cancel(): void {
    this.requests.cancel()
    this.status = 'none'
  }

  private async run<T>(
    status: 'loading' | 'submitting',
    request: Request<T>,
  ): Promise<QorAnswer<T>> {
    const signal = this.requests.begin()
    if (signal.aborted) return { status: 'dropped' }
    this.status = status
    const answer = await attempt(request, signal)
    if (signal.aborted) return { status: 'dropped' }
    this.cancel()
    return answer
  }
}

/** A failure that the app has found itself. */
export function refusal(message: string, code = ''): QorFailure {
  return { status: 'failed', code, message }
}

/** An error of our own must not leave the teacher waiting for ever. */
async function attempt<T>(request: Request<T>, signal: AbortSignal): Promise<QorAnswer<T>> {
  try {
    return await request(signal)
  } catch (error) {
    globalThis.reportError?.(error)
    return refusal('')
  }
}
