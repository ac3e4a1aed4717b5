/*
 * Loads the unanswered topics page by page, takes out the one that is being answered, and keeps
 * the choice among the rest. What `fetch` learns while filtering feeds `otherCount`, because the
 * server's total may include the topic that was taken out.
 */
import { makeAutoObservable, observableRef } from 'mobx'
import {
  pageOf,
  type QorPage,
  QorRefreshListPages,
} from '../../../common/list/qor_refresh_list_pages'
import { AudioManager } from '../../../common/sound/audio_manager'
import type { RouteArguments } from '../../../kit/navigation/qor_routes'
import { ask, done } from '../../../net/ask'
import { QorAskModel } from '../model/qor_ask_model'
import { topicListSender } from './topic_list_sender'

type Arguments = Omit<RouteArguments['/TchTogetherAskPage'], 'callBack'>

/** The other unanswered topics, and those of them that the same reply shall answer. */
export class TchTogetherAskPageState {
  /**
   * Begins as the caller's own array and is observed by reference, so it must be replaced, not
   * changed in place: a push would alter the caller's list and go unnoticed here.
   */
  chosen: QorAskModel[]
  readonly audio = new AudioManager()
  readonly list = new QorRefreshListPages<QorAskModel>(
    (pageNum, _, signal) => this.fetch(pageNum, signal),
    ({ topicId }) => topicId,
  )
  /** Whether the topic that is being answered was among the pages so far. */
  private hasDropped = false
  /**
   * Kept out of the observables; as a private field it has to be named in the type argument of
   * `makeAutoObservable`.
   */
  private readonly args: Arguments

  constructor(args: Arguments) {
    this.args = args
    this.chosen = args.selectTopics
    makeAutoObservable<this, 'args'>(
      this,
      { chosen: observableRef, audio: false, list: false, args: false },
      { autoBind: true },
    )
  }

  open(signal: AbortSignal): void {
    this.audio.open(signal)
    void this.list.endWith(signal).start()
  }

  /** While the own question waits, the server counts it too. */
  get otherCount(): number {
    const { totalCount, status } = this.list
    // With a total of 22 and the own topic on page 2, this gives 21 from the start. If the list
    // ends without having shown it, the server no longer counts it and the total stands.
    const isCounted = this.hasDropped || (!this.args.isAnswered && status !== 'exhausted')
    return Math.max(isCounted ? totalCount - 1 : totalCount, 0)
  }

  /** Who was chosen before can also be taken back, all of them. */
  get canConfirm(): boolean {
    return this.chosen.length > 0 || this.args.selectTopics.length > 0
  }

  isChosen({ topicId }: QorAskModel): boolean {
    return this.chosen.some((one) => one.topicId === topicId)
  }

  /**
   * Compares ids, not objects, since a chosen topic may come from an earlier visit and be another
   * object than the row.
   */
  toggle(topic: QorAskModel): void {
    const others = this.chosen.filter(({ topicId }) => topicId !== topic.topicId)
    this.chosen = this.isChosen(topic) ? others : [...others, topic]
  }

  private async fetch(pageNum: number, signal: AbortSignal) {
    const { isHoliday, originalTopic } = this.args
    const sender = topicListSender(
      { pageNum, status: 'UN_DO' },
      isHoliday ? originalTopic : undefined,
    )
    const answer = await ask(sender, pageOf(QorAskModel), signal)
    if (answer.status !== 'done') return answer
    return done(this.withoutOriginal(pageNum, answer.value))
  }

  /**
   * `leftOut` lets the list reconcile its rows with the total: 20 rows with the own topic among
   * them become 19 and one left out. Page 1 starts `hasDropped` afresh, so a reload forgets what
   * earlier pages showed; later pages keep a true value.
   */
  private withoutOriginal(pageNum: number, page: QorPage<QorAskModel>): QorPage<QorAskModel> {
    const rows = page.rows.filter(({ topicId }) => topicId !== this.args.originalTopic.topicId)
    const dropped = page.rows.length - rows.length
    this.hasDropped = dropped > 0 || (pageNum > 1 && this.hasDropped)
    return { ...page, rows, leftOut: (page.leftOut ?? 0) + dropped }
  }
}
