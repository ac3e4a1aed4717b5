/*
 * Holds what the holiday page shows and may do, on top of a general AskConversation that calls
 * back into this class for pages, senders and refusals. Loading page 1 first fetches the basic
 * info, then the replies of the topic named there. The getters for replying, muting and tips
 * derive from that info, so it has to be loaded again before a change on the server shows.
 */
import { makeAutoObservable, observableRef } from 'mobx'
import { pageOf } from '../../../common/list/qor_refresh_list_pages'
import { ask, done } from '../../../net/ask'
import { QorQACenterNet } from '../../../net/qor_qacenter_net'
import type { ZVNetParams, ZVNetSender } from '../../../net/zv_net_sender'
import { HomeworkTopicBasicInfo } from '../model/homework_topic_basic_info'
import { isTopicOver, type QorAskModel } from '../model/qor_ask_model'
import { picturesOf, QorAskReplyInfo } from '../model/qor_ask_reply_info'
import { AskConversation, pageSize, type ReplyPage } from './ask_conversation'
import type { Said } from './thread/thread_memory'
import type { HolidayAskArguments } from './holiday_ask_arguments'

/** The conversation with one student about a holiday homework. */
export class HolidayAskDetailPageState {
  basicInfo: HomeworkTopicBasicInfo | undefined = undefined
  /**
   * This initializer runs before the constructor body sets args and close, so both are reached
   * through functions that read them only when called.
   */
  readonly conversation = new AskConversation({
    isHoliday: true,
    topic: () => this.model,
    fetchPage: (pageNum, signal) => this.fetchPage(pageNum, signal),
    replySender: (said) => this.replySender(said),
    onRefused: (code) => this.onRefused(code),
    close: () => this.close(),
  })
  private readonly args: HolidayAskArguments
  private readonly close: () => void

  constructor(args: HolidayAskArguments, close: () => void) {
    this.args = args
    this.close = close
    makeAutoObservable<HolidayAskDetailPageState, 'args'>(
      this,
      { basicInfo: observableRef, conversation: false, args: false },
      { autoBind: true },
    )
  }

  open(signal: AbortSignal): void {
    this.conversation.open(signal)
  }

  /** None once the server has said that there is no topic. */
  get model(): QorAskModel | undefined {
    return this.basicInfo && this.basicInfo.topicId === undefined ? undefined : this.args.model
  }

  get hasQuestion(): boolean {
    return this.args.studyType !== 'VIDEO' && this.args.isHolidayTask !== false
  }

  /** What the list knew holds until the server has answered. */
  get canReply(): boolean {
    // Once the basic info is there, it alone decides. Before that, an isFinished that is absent
    // counts as no permission, and so does a failed load.
    if (this.basicInfo) return !this.basicInfo.finished
    return this.args.isFinished === false && this.conversation.thread.status !== 'failed'
  }

  get canMute(): boolean {
    return this.basicInfo?.finished === false && this.basicInfo.topicId !== undefined
  }

  get mayAsk(): boolean {
    return this.basicInfo?.roleActionStatus === 'NORMAL'
  }

  /** From the top down. */
  get tips(): string[] {
    if (!this.basicInfo) return []
    const { finished, qnaTimes, roleActionStatus } = this.basicInfo
    // The end times are in seconds and Date.now() in milliseconds: an end of 1000 is compared as
    // 1000000. One period still to end is enough to keep this tip away.
    return [
      finished && '所属假期作业已结束，不可继续回复',
      qnaTimes.every(({ end }) => end * 1000 <= Date.now()) && '答疑时间已过，无法答疑',
      roleActionStatus === 'FORBIDDEN' && '该学生已被禁言',
    ].filter((tip) => tip !== false)
  }

  /** Of the whole thread, from the question on. */
  get pictures(): string[] {
    // The rows come newest first, so they are turned round; the pictures within one message keep
    // their order.
    return this.conversation.thread.rows.toReversed().flatMap(picturesOf)
  }

  async toggleMute(): Promise<void> {
    const topicId = this.basicInfo?.topicId
    if (topicId === undefined) return
    // Taken before the request, as mayAsk may change while it runs. Muting has forbidden true and
    // counts as done when mayAsk is false; lifting the mute is the reverse, and asks for no
    // confirmation.
    const forbidden = this.mayAsk
    const { status } = await this.conversation.change(
      () =>
        QorQACenterNet.post_qacenter_teacher_homework_question_forbiddenTopic(topicId, forbidden),
      this.conversation.afterReload(() => this.mayAsk !== forbidden),
      forbidden ? { message: this.muteWarning, right: '确定禁言' } : undefined,
    )
    // Only a new basic info changes mayAsk, and with it the button's label.
    if (status === 'done') await this.conversation.reload()
  }

  private get muteWarning(): string {
    if (this.args.isHolidayTask === false) return '禁言后，在本专题答疑期间，该学生无法继续提问'
    return this.args.studyType === 'VIDEO'
      ? '禁言后，该学生在答疑期间将无法针对本专题提问'
      : '禁言后，该学生在答疑期间将无法针对本题提问'
  }

  private async fetchPage(pageNum: number, signal: AbortSignal): Promise<ReplyPage> {
    // Later pages rely on the topicId that page 1 stored. If the basic info fails, its answer is
    // returned as the page's own and the previous info stays.
    if (pageNum === 1) {
      const { homeworkId, topicId = 0 } = this.args
      const sender = QorQACenterNet.post_qacenter_teacher_homework_questiontopicBasicInfo(
        homeworkId,
        topicId,
      )
      const answer = await ask(sender, HomeworkTopicBasicInfo, signal)
      if (answer.status !== 'done') return answer
      this.setBasicInfo(answer.value)
    }
    const topicId = this.basicInfo?.topicId
    // A student without a topic has an empty thread, not a failed one.
    if (topicId === undefined) return done({ rows: [], totalCount: 0 })
    const params = { pageNum, pageSize, topicId: String(topicId) }
    // only the first page comes from the homework's own path
    const sender =
      pageNum === 1
        ? QorQACenterNet.post_qacenter_teacher_homework_question_replyList({
            ...params,
            topicReply: true,
          })
        : QorQACenterNet.post_qacenter_teacher_question_replyList(params)
    return ask(sender, pageOf(QorAskReplyInfo), signal)
  }

  private replySender(said: Said): ZVNetSender | undefined {
    if (!this.basicInfo) return undefined
    const { topicId } = this.basicInfo
    const params = { ...said, homeworkId: String(this.args.homeworkId), type: 'HOMEWORK_HOLIDAY' }
    const reply = (to: ZVNetParams) =>
      QorQACenterNet.post_qacenter_teacher_homework_question_reply({ ...params, ...to })
    // A reaction needs a topic to go to. A text can do without: it then carries just the
    // homework's id. With topic 1 and the chosen topics 4 and 9, topicIdList is [1, 4, 9].
    if ('action' in said) return topicId === undefined ? undefined : reply({ topicId })
    const others = this.conversation.composer.togetherTopics.map((one) => one.topicId)
    return reply(topicId === undefined ? {} : { topicIdList: [topicId, ...others] })
  }

  private onRefused(code: string): void {
    if (code === 'NO_AUTH' || code === 'ALL_ROLLBACK') this.close()
    else if (isTopicOver(code)) void this.conversation.reload()
  }

  /**
   * An action of its own, because MobX ends the action around an async method at its first await,
   * and fetchPage stores the info after one.
   */
  private setBasicInfo(basicInfo: HomeworkTopicBasicInfo): void {
    this.basicInfo = basicInfo
  }
}
