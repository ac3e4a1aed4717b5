import { makeAutoObservable, observableRef } from 'mobx'
import { answerOf } from '../../../../common/load/qor_load'
import { Newest } from '../../../../kit/life/newest'
import type { QorAnswer, QorFailure } from '../../../../net/ask'

type Work<T> = (signal: AbortSignal) => Promise<QorAnswer<T>>

/** What the screen waits for. However that ends, the wait ends too. */
export class ClassworkActivity {
  /** `advancing`: the next answer loads, and the submitted one is still in sight. */
  status: 'loading' | 'advancing' | 'failed' | 'ready' | 'submitting' = 'loading'
  /** Of the last load. */
  failure: QorFailure | undefined = undefined
  private readonly loadGeneration = new Newest()

  constructor() {
    makeAutoObservable<ClassworkActivity, 'loadGeneration'>(this, {
      failure: observableRef,
      loadGeneration: false,
    })
  }

  endWith(signal: AbortSignal): void {
    this.loadGeneration.endWith(signal)
  }

  /** Another place is about to be loaded, unless results are on their way. Whether it is. */
  leave(): boolean {
    if (this.status !== 'submitting') this.status = 'loading'
    return this.status === 'loading'
  }

  /** Only the newest load counts. Whether this one has brought something to show. */
  async load(work: Work<unknown>, status: 'loading' | 'advancing' = 'loading'): Promise<boolean> {
    const signal = this.loadGeneration.begin()
    this.status = status
    const reply = await answerOf(() => work(signal), signal)
    if (signal.aborted || reply.status === 'dropped') return false
    this.end(reply.status === 'failed' ? reply : undefined)
    return reply.status === 'done'
  }

  /** For a submit and what belongs to it: meanwhile the screen takes no touch and can't be left. */
  async submit<T>(work: Work<T>): Promise<QorAnswer<T>> {
    const signal = this.loadGeneration.begin()
    this.status = 'submitting'
    const reply = await answerOf(() => work(signal), signal)
    this.end()
    return reply
  }

  private end(failure?: QorFailure): void {
    this.status = failure ? 'failed' : 'ready'
    this.failure = failure
  }
}
