import { compareStructural, when } from 'mobx'
import { type QorPage, QorRefreshListPages } from '../../../common/list/qor_refresh_list_pages'
import { AudioManager } from '../../../common/sound/audio_manager'
import { OssManager } from '../../../common/upload/oss_manager'
import { host } from '../../../host/current_host'
import type { QorId } from '../../../json/qor_json'
import { kind } from '../../../json/qor_model'
import { ZVConfirm, type ZVQuestion } from '../../../kit/alerts/zv_confirm'
import { ZVLoading } from '../../../kit/feedback/zv_loading'
import { ZVToast } from '../../../kit/feedback/zv_toast'
import { answerInTime } from '../../../kit/life/answer_in_time'
import { Newest } from '../../../kit/life/newest'
import { Once } from '../../../kit/life/once'
import { QorRouter } from '../../../kit/navigation/qor_router'
import { ask, type QorAnswer, type QorFailure } from '../../../net/ask'
import { QorHolidayvideoNet } from '../../../net/qor_holidayvideo_net'
import { QorQACenterNet } from '../../../net/qor_qacenter_net'
import { type LookUp, shows, type Truth, write } from '../../../net/write'
import type { ZVNetSender } from '../../../net/zv_net_sender'
import { isTopicOver, type QorAskModel } from '../model/qor_ask_model'
import type { QorAskReplyInfo } from '../model/qor_ask_reply_info'
import { showsWithdrawn } from '../model/shows_withdrawn'
import { stillWaiting } from '../tchAsk/topic_list_sender'
import { holidayWithdrawal, noLongerAsked, withdrawalQuestions } from '../views/ask_texts'
import { uploadAttachments } from './composer/ask_attachments'
import { AskComposerState } from './composer/ask_composer_state'
import { type OwnReaction, type Said, type Seen, ThreadMemory } from './thread/thread_memory'

export const pageSize = 30

/** In milliseconds: a silent server must not hold the user for longer. */
const longestReload = 10_000
/** Whoever wants to leave waits no longer for the server, and is asked. */
const patience = 2000

export type ReplyPage = QorAnswer<QorPage<QorAskReplyInfo>>

/** What differs between the conversations. */
export interface ConversationNeeds {
  isHoliday: boolean
  topic: () => QorAskModel | undefined
  /** Newest first. The first page also brings the topic up to date. */
  fetchPage: (pageNum: number, signal: AbortSignal) => Promise<ReplyPage>
  /** Undefined: this can't be said here. */
  replySender: (said: Said) => ZVNetSender | undefined
  /** Hears the server's reason for refusing a reply. */
  onRefused: (code: string) => void
  close: () => void
}

/** The thread of a topic, and what the teacher adds to it or takes back. */
export class AskConversation {
  readonly audio = new AudioManager()
  readonly composer: AskComposerState
  readonly thread: QorRefreshListPages<QorAskReplyInfo>
  /** The page's. */
  signal = AbortSignal.abort()
  /** What is said earlier waits for the thread. */
  private opening = Promise.resolve()
  private readonly memory: ThreadMemory
  private readonly needs: ConversationNeeds
  private readonly sending = new Once()
  private readonly reacting = new Once()
  private readonly changing = new Once()
  private readonly leaving = new Once()
  /** The wait for an answer that has had no reply. */
  private readonly awaited = new Newest()
  /** Who else was to get that answer. */
  private tried: readonly QorId[] = []

  constructor(needs: ConversationNeeds) {
    this.needs = needs
    this.composer = new AskComposerState(this.audio, needs.isHoliday)
    this.thread = new QorRefreshListPages(
      (pageNum, _query, signal) => this.fetchPage(pageNum, signal),
      ({ replyId }) => replyId,
    )
    this.memory = new ThreadMemory(this.thread)
  }

  open(signal: AbortSignal): void {
    this.signal = signal
    this.audio.open(signal)
    this.composer.open(signal)
    this.thread.endWith(signal)
    this.awaited.endWith(signal)
    void host().playback.keepAwake(signal)
    this.opening = this.reload()
  }

  async reload(): Promise<void> {
    await this.thread.reloadQuietly()
  }

  async send(): Promise<void> {
    if (this.composer.isEmpty) return
    await this.sending.run(() => ZVLoading.during(this.sendAnswer(), { signal: this.signal }))
  }

  async react(action: OwnReaction): Promise<void> {
    const said = { action }
    // it lasts until the thread shows the reaction, which then refuses the next
    await this.reacting.run(async () => {
      const seen = await this.readThread()
      if (!seen) return
      if (this.memory.endsWithReaction && !this.memory.hasArrived(said, seen)) {
        ZVToast.show('只能选择一个内容发送哦~')
      } else if (await this.post(said, seen)) await this.showSent(said, seen)
    })
  }

  /** Closes the page. Whoever has written something that was not sent is asked first. */
  async leave(): Promise<void> {
    const question = { message: '返回后将不保存未发送的回复', left: '再想想', right: '确认返回' }
    await this.leaving.run(async () => {
      await this.lookForAnswer()
      if (await this.composer.mayLeave(question)) this.needs.close()
    })
  }

  /** Whether the user has written last. */
  get hasLastWord(): boolean {
    return this.memory.hasLastWord
  }

  /** `isQuestion`: the whole topic goes with it. */
  async withdraw({ topicId, replyId }: QorAskReplyInfo, isQuestion: boolean): Promise<void> {
    const question = withdrawalQuestions[isQuestion ? 'question' : 'reply']
    const isHoliday = this.needs.topic()?.resourceType === 'HOMEWORK_HOLIDAY'
    const answer = await this.change(
      isQuestion
        ? () => QorQACenterNet.post_qacenter_tch_question_rollBackTopic(topicId)
        : () => QorQACenterNet.post_qacenter_tch_question_rollBackReply(replyId),
      // a reload that finds the topic gone leaves the page by itself
      isQuestion ? this.afterReload(() => false) : () => showsWithdrawn(this.thread, replyId),
      isHoliday ? { ...question, message: holidayWithdrawal } : question,
    )
    if (answer.status === 'done') this.audio.stop()
    const isOutdated = answer.status === 'failed' && isTopicOver(answer.code)
    if (answer.status === 'done' || isOutdated) await this.reload()
  }

  /**
   * Sends a request that changes the topic, once the user has agreed to the `question`. For `isDone`
   * there is `afterReload`.
   */
  async change(
    sender: () => ZVNetSender,
    isDone: LookUp,
    question?: ZVQuestion,
  ): Promise<QorAnswer<void | undefined>> {
    const { signal } = this
    const answer = await this.changing.run(async () => {
      if (question && !(await ZVConfirm.ask({ left: '再想想', ...question, signal })))
        return undefined
      return ZVLoading.during(write(sender(), kind.nothing, { signal, isDone }), { signal })
    })
    return answer ?? { status: 'dropped' }
  }

  /** Judges by what the page shows then. */
  afterReload(isSo: () => Truth): LookUp {
    return () => shows(this.thread.reloadQuietly(), isSo)
  }

  openQuestion(topic: QorAskModel): void {
    this.audio.stop()
    void QorRouter.jumpToPageWithNavigator('/AskQuestionInfoPage', { arguments: topic })
  }

  private async fetchPage(pageNum: number, signal: AbortSignal): Promise<ReplyPage> {
    const page = await this.needs.fetchPage(pageNum, signal)
    if (pageNum === 1 && !signal.aborted) this.memory.noteLoad(page.status === 'done')
    return page
  }

  /**
   * The thread comes before what is sent: its newest reply says whom an answer goes to, and whether a
   * reaction may follow. But only a server that can't be reached holds that back.
   */
  private async readThread(): Promise<Seen | undefined> {
    await this.opening
    const { memory } = this
    const { seen } = memory
    if (!memory.isOutdated) return seen
    const answer = await this.thread.reloadQuietly()
    const isRefused = answer.status === 'failed' && !answer.isUnreached
    if (isRefused) ZVToast.withdraw(answer.message)
    if (isRefused || answer.status === 'done') return seen.replies ? seen : memory.seen
    if (!this.signal.aborted) ZVToast.show('对话加载失败，请重试')
    return undefined
  }

  private async showSent(said: Said, seen: Seen): Promise<void> {
    if (this.memory.hasArrived(said, seen)) return
    this.memory.noteSent(said)
    const answer = await answerInTime(this.thread.reloadQuietly(), longestReload)
    if (!answer || answer.status === 'failed') ZVToast.show('已发送，请刷新后查看')
  }

  private async sendAnswer(): Promise<void> {
    const read = await this.readThread()
    const { content, resources, togetherTopics } = this.composer
    // an earlier try has not gone to who was chosen since, whether it has arrived here or not
    const isForMore = togetherTopics.some(({ topicId }) => !this.tried.includes(topicId))
    const seen = read && isForMore ? this.memory.seen : read
    if (!seen || (content !== '' && !(await this.isAllowed(content)))) return
    const data = await uploadAttachments(resources, this.signal)
    if (!data) return
    const said = { content: { content, fileInfo: data.map((file) => file.toJson()) } }
    const urls = data.map(({ url }) => url)
    if (!(await this.post(said, seen))) {
      this.awaitArrival(said, seen, urls)
      return
    }
    this.awaited.cancel()
    OssManager.markFileInUse(urls)
    // the answer stands in one place or the other
    await this.showSent(said, seen)
    this.composer.clear()
  }

  /** One whose reply was lost may have arrived, and then leaves the composer. */
  private async lookForAnswer(): Promise<void> {
    const { composer, memory, signal, thread } = this
    if (composer.isEmpty || !thread.value || !memory.isOutdated) return
    await ZVLoading.whileReading(answerInTime(thread.reloadQuietly(), patience), { signal })
  }

  /**
   * A later load may show it all the same. Then it leaves the composer, unless that holds something
   * else by now. While another try is under way, that one decides.
   */
  private awaitArrival(said: Said, seen: Seen, urls: readonly string[]): void {
    const { composer, memory, sending } = this
    const held = () => [composer.content, composer.resources, composer.togetherTopics]
    const before = held()
    this.tried = composer.togetherTopics.map(({ topicId }) => topicId)
    when(
      () => !sending.isRunning && memory.hasArrived(said, seen) === true,
      () => {
        OssManager.markFileInUse(urls)
        if (compareStructural(held(), before)) composer.clear()
      },
      { signal: this.awaited.begin() },
    )
  }

  private async isAllowed(text: string): Promise<boolean> {
    const check = QorHolidayvideoNet.get_holidayvideo_teacher_holidayvideo_sensitiveword_check(text)
    return (await ask(check, kind.nothing, this.signal)).status === 'done'
  }

  private async post(said: Said, seen: Seen): Promise<boolean> {
    // an earlier try, whose reply was lost
    if (this.memory.hasArrived(said, seen)) return true
    const sender = this.needs.replySender(said)
    if (!sender) return false
    const isDone = this.afterReload(() => this.memory.hasArrived(said, seen))
    const answer = await write(sender, kind.nothing, { signal: this.signal, isDone })
    if (answer.status !== 'failed') return answer.status === 'done'
    // it may still be on its way
    if (!answer.response) this.memory.isOutdated = true
    const isOwn = 'action' in said || !answer.response || (await this.isAboutThis(answer))
    if (isOwn) this.needs.onRefused(answer.code)
    return false
  }

  /**
   * An answer to several topics is refused when one of them is gone. Those leave the answer, and the
   * user hears of it; only when there are none does the refusal concern this topic.
   */
  private async isAboutThis({ message }: QorFailure): Promise<boolean> {
    const { composer, needs, signal } = this
    const topics = composer.togetherTopics
    if (topics.length === 0) return true
    const waiting = await stillWaiting(topics, needs.isHoliday ? needs.topic() : undefined, signal)
    if (!waiting) return false
    const gone = topics.filter((topic) => !waiting.includes(topic))
    if (gone.length === 0) return true
    composer.setTogether(waiting)
    ZVToast.withdraw(message)
    ZVToast.show(noLongerAsked(gone))
    await this.reload()
    return false
  }
}
