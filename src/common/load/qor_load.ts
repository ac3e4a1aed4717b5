import { makeAutoObservable, observableRef } from 'mobx'
import { onEnd } from '../../kit/life/lifetime'
import { Newest } from '../../kit/life/newest'
import type { QorAnswer, QorFailure } from '../../net/ask'

export type QorLoadStatus = 'idle' | 'loading' | 'ready' | 'failed'

type Fetch<T, Query> = (query: Query, signal: AbortSignal) => Promise<QorAnswer<T>>

/**
 * Something that a screen loads. Only the newest load counts, and `value` always belongs to
 * `query`: `start` forgets the value of the former query, `reload` keeps it until a newer is there.
 */
export class QorLoad<T, Query = void> {
  status: QorLoadStatus = 'idle'
  query: Query | undefined
  value: T | undefined
  /** Of the last load, while the status is `failed`. */
  failure: QorFailure | undefined
  private readonly newest = new Newest()
  private readonly fetch: Fetch<T, Query>

  constructor(fetch: Fetch<T, Query>) {
    this.fetch = fetch
    makeAutoObservable<QorLoad<T, Query>, 'newest' | 'fetch'>(
      this,
      {
        query: observableRef,
        value: observableRef,
        failure: observableRef,
        newest: false,
        fetch: false,
      },
      { autoBind: true },
    )
  }

  /** With the screen's signal, what is still on its way changes nothing any more. */
  endWith(signal: AbortSignal): this {
    this.newest.endWith(signal)
    return this
  }

  /** Loads for another tab, filter, class or student. */
  start(query: Query): Promise<QorAnswer<T>> {
    this.query = query
    this.value = undefined
    return this.load()
  }

  /** Loads again for the same query. Before `start` there is nothing to repeat. */
  async reload(): Promise<QorAnswer<T>> {
    return this.status === 'idle' ? { status: 'dropped' } : this.load()
  }

  /** The screen knows better than the last reply, and than one that is still on its way. */
  set(value: T): void {
    this.newest.cancel()
    this.take({ status: 'done', value })
  }

  /** Nobody waits for an answer any longer: the server counts as unreached. */
  giveUp(): void {
    if (this.status !== 'loading') return
    this.newest.cancel()
    this.take({ status: 'failed', code: '', message: '', isUnreached: true })
  }

  clear(): void {
    this.newest.cancel()
    this.status = 'idle'
    this.query = undefined
    this.value = undefined
    this.failure = undefined
  }

  private async load(): Promise<QorAnswer<T>> {
    const signal = this.newest.begin()
    if (signal.aborted) return { status: 'dropped' }
    this.status = 'loading'
    this.failure = undefined
    const answer = await answerOf(() => this.fetch(this.query as Query, signal), signal)
    if (signal.aborted) return { status: 'dropped' }
    this.take(answer)
    return answer
  }

  private take(answer: QorAnswer<T>): void {
    this.status = answer.status === 'done' ? 'ready' : 'failed'
    this.failure = answer.status === 'failed' ? answer : undefined
    if (answer.status === 'done') this.value = answer.value
  }
}

/**
 * The answer of a load. It is `dropped` as soon as the signal is aborted, so that nobody waits for
 * a reply that won't count; and an error of our own must not leave the screen waiting for ever.
 */
export async function answerOf<T>(
  fetch: () => Promise<QorAnswer<T>>,
  signal: AbortSignal,
): Promise<QorAnswer<T>> {
  if (signal.aborted) return { status: 'dropped' }
  try {
    return await new Promise((resolve, reject) => {
      onEnd(signal, () => resolve({ status: 'dropped' }))
      fetch().then(resolve, reject)
    })
  } catch (error) {
    globalThis.reportError?.(error)
    return { status: 'failed', code: '', message: '' }
  }
}
