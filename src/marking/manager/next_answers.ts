import { makeAutoObservable, observableRef } from 'mobx'
import type { QorId } from '../../json/qor_json'
import type { MarkingRequests } from './marking_requests'
import type { StuAnswers } from '../models/stu_question_info'
import { done, type QorAnswer } from '../../net/ask'

interface Fetched {
  key: string
  reply: Promise<QorAnswer<StuAnswers>>
}

/** The answers that come next, fetched while the teacher marks. */
export class NextAnswers {
  /** What was fetched last. It stays until the next ones are there: its pictures are in use. */
  answers: StuAnswers = []
  private readonly requests: MarkingRequests
  private fetched: Fetched | undefined = undefined

  constructor(requests: MarkingRequests) {
    this.requests = requests
    makeAutoObservable<NextAnswers, 'requests' | 'fetched'>(this, {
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
  put(answers: StuAnswers): void {
    const ids = answers.map(({ markingMissionDetailId }) => markingMissionDetailId)
    void this.expect(ids, Promise.resolve(done(answers)))
  }

  /** The answers with these ids: those that were fetched, also while they are under way. */
  async load(ids: readonly QorId[]): Promise<QorAnswer<StuAnswers>> {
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

  private async expect(ids: readonly QorId[], reply: Fetched['reply']): Promise<void> {
    const fetched = { key: this.keyOf(ids), reply }
    this.fetched = fetched
    const result = await reply
    if (fetched === this.fetched && result.status === 'done') this.arrive(result.value)
  }

  private arrive(answers: StuAnswers): void {
    this.answers = answers
  }
}
