import { makeAutoObservable, observableRef } from 'mobx'
import type { QorId } from '../../json/qor_json'
import { done, type QorAnswer } from '../../net/ask'

interface Requests<Answer> {
  answers(ids: readonly QorId[]): Promise<QorAnswer<readonly Answer[]>>
  readonly isFullPicture?: boolean
}

interface Fetched<Answer> {
  key: string
  reply: Promise<QorAnswer<readonly Answer[]>>
}

/** The answers that come next, fetched while the teacher marks. */
export class NextAnswers<Answer> {
  /** What was fetched last. It stays until the next ones are there: its pictures are in use. */
  answers: readonly Answer[] = []
  private readonly requests: Requests<Answer>
  private fetched: Fetched<Answer> | undefined = undefined

  constructor(requests: Requests<Answer>) {
    this.requests = requests
    makeAutoObservable<NextAnswers<Answer>, 'requests' | 'fetched'>(this, {
      answers: observableRef,
      requests: false,
      fetched: false,
    })
  }

  /** Without ids nothing comes next. */
  fetch(ids: readonly QorId[]): void {
    if (ids.length === 0) this.fetched = undefined
    else void this.expect(ids, this.requests.answers(ids))
  }

  /** They have come with the reply to another request. */
  put(ids: readonly QorId[], answers: readonly Answer[]): void {
    void this.expect(ids, Promise.resolve(done(answers)))
  }

  /** The answers with these ids: those that were fetched, also while they are under way. */
  async load(ids: readonly QorId[]): Promise<QorAnswer<readonly Answer[]>> {
    const reply = this.fetched?.key === this.keyOf(ids) ? await this.fetched.reply : undefined
    const hasAnswers = reply?.status === 'done' && reply.value.length > 0
    return hasAnswers ? reply : this.requests.answers(ids)
  }

  /** Another question is marked. */
  forget(): void {
    this.fetched = undefined
    this.answers = []
  }

  /** For a batch, the same answers come with other pictures. */
  private keyOf(ids: readonly QorId[]): string {
    return [this.requests.isFullPicture, ...ids].join()
  }

  private async expect(ids: readonly QorId[], reply: Fetched<Answer>['reply']): Promise<void> {
    const fetched = { key: this.keyOf(ids), reply }
    this.fetched = fetched
    const result = await reply
    if (fetched === this.fetched && result.status === 'done') this.arrive(result.value)
  }

  private arrive(answers: readonly Answer[]): void {
    this.answers = answers
  }
}
