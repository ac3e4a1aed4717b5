import { type QorPage, QorRefreshListPages } from '../../../common/list/qor_refresh_list_pages'
import type { HDResource } from '../../../common/file/hd_resource'
import { AudioManager } from '../../../common/sound/audio_manager'
import { OssManager } from '../../../common/upload/oss_manager'
import { host } from '../../../host/current_host'
import type { QorId, QorJsonMap } from '../../../json/qor_json'
import { kind } from '../../../json/qor_model'
import { ZVConfirm, type ZVQuestion } from '../../../kit/alerts/zv_confirm'
import { ZVLoading } from '../../../kit/feedback/zv_loading'
import { ZVToast } from '../../../kit/feedback/zv_toast'
import { Once } from '../../../kit/life/once'
import { QorRouter } from '../../../kit/navigation/qor_router'
import { ask, type QorAnswer, type QorFailure } from '../../../net/ask'
import { QorHolidayvideoNet } from '../../../net/qor_holidayvideo_net'
import { QorQACenterNet } from '../../../net/qor_qacenter_net'
import { shows, write } from '../../../net/write'
import type { ZVNetSender } from '../../../net/zv_net_sender'
import { isTopicOver, type QorAskModel } from '../model/qor_ask_model'
import {
  isReaction,
  isWithdrawn,
  QorAskContentModel,
  type QorAskReplyInfo,
} from '../model/qor_ask_reply_info'
import { isMe } from '../model/qor_ask_user'
import { stillWaiting } from '../tchAsk/topic_list_sender'
import { noLongerAsked, withdrawalQuestions } from '../views/ask_texts'
import { uploadAttachments } from './composer/ask_attachments'
import { AskComposerState } from './composer/ask_composer_state'

export const pageSize = 30

export type OwnReaction = 'APPROVE' | 'FLOWER'

/** What a reply says. */
export type Said = { content: QorJsonMap } | { action: OwnReaction }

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
  /** `behind`: what was sent last is missing. `outdated`: the last load of the thread has failed. */
  private shown: 'current' | 'outdated' | 'behind' = 'outdated'
  private readonly needs: ConversationNeeds
  private readonly sending = new Once()
  private readonly reacting = new Once()
  private readonly changing = new Once()

  constructor(needs: ConversationNeeds) {
    this.needs = needs
    this.composer = new AskComposerState(this.audio, needs.isHoliday)
    this.thread = new QorRefreshListPages(
      (pageNum, _query, signal) => this.fetchPage(pageNum, signal),
      ({ replyId }) => replyId,
    )
  }

  open(signal: AbortSignal): void {
    this.signal = signal
    this.audio.open(signal)
    this.composer.open(signal)
    this.thread.endWith(signal)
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
    // it lasts until the thread shows the reaction, which then refuses the next
    await this.reacting.run(async () => {
      const before = await this.readThread()
      if (!before) return
      const [newest] = this.thread.rows
      if (isMe(newest?.publishUser) && isReaction(newest?.action)) {
        ZVToast.show('只能选择一个内容发送哦~')
      } else if (await this.post({ action }, before)) await this.showSent()
    })
  }

  /** `isQuestion`: the whole topic goes with it. */
  async withdraw({ topicId, replyId }: QorAskReplyInfo, isQuestion: boolean): Promise<void> {
    const what = isQuestion ? 'question' : 'reply'
    const answer = await this.change(
      isQuestion
        ? () => QorQACenterNet.post_qacenter_tch_question_rollBackTopic(topicId)
        : () => QorQACenterNet.post_qacenter_tch_question_rollBackReply(replyId),
      () => this.thread.rows.every((one) => one.replyId !== replyId || isWithdrawn(one)),
      withdrawalQuestions[this.needs.isHoliday ? 'holidayReply' : what],
    )
    if (answer.status === 'done') this.audio.stop()
    const isOutdated = answer.status === 'failed' && isTopicOver(answer.code)
    if (answer.status === 'done' || isOutdated) await this.reload()
  }

  /**
   * Sends a request that changes the topic, once the user has agreed to the `question`. `isChanged`:
   * how the page shows it after a reload.
   */
  async change(
    sender: () => ZVNetSender,
    isChanged: () => boolean,
    question?: ZVQuestion,
  ): Promise<QorAnswer<void | undefined>> {
    const { signal } = this
    const answer = await this.changing.run(async () => {
      if (question && !(await ZVConfirm.ask({ left: '再想想', ...question, signal })))
        return undefined
      const isDone = () => shows(this.thread.reloadQuietly(), isChanged)
      return ZVLoading.during(write(sender(), kind.nothing, { signal, isDone }), { signal })
    })
    return answer ?? { status: 'dropped' }
  }

  openQuestion(topic: QorAskModel): void {
    this.audio.stop()
    void QorRouter.jumpToPageWithNavigator('/AskQuestionInfoPage', { arguments: topic })
  }

  private async fetchPage(pageNum: number, signal: AbortSignal): Promise<ReplyPage> {
    const page = await this.needs.fetchPage(pageNum, signal)
    if (pageNum > 1 || signal.aborted) return page
    if (page.status === 'done') this.shown = 'current'
    else if (this.shown === 'current') this.shown = 'outdated'
    return page
  }

  /**
   * The replies that were there when the user began to send. The newest says whom an answer goes to
   * and whether a reaction may follow, so nothing is sent while the thread can't be loaded.
   */
  private async readThread(): Promise<ReadonlySet<QorId> | undefined> {
    await this.opening
    // an earlier try may have worked: then the load brings what the user has not seen
    const seen = this.shown === 'behind' ? undefined : this.thread.value
    if (this.shown !== 'current') await this.thread.reloadQuietly()
    if (this.shown !== 'current') {
      if (!this.signal.aborted) ZVToast.show('对话加载失败，暂未发送，请重试')
      return undefined
    }
    return new Set((seen ?? this.thread.rows).map(({ replyId }) => replyId))
  }

  private async showSent(): Promise<void> {
    this.shown = 'behind'
    const { status } = await this.thread.reloadQuietly()
    if (status === 'failed') ZVToast.show('已发送，请刷新后查看')
  }

  private async sendAnswer(): Promise<void> {
    const before = await this.readThread()
    const { content, resources } = this.composer
    if (!before || (content !== '' && !(await this.isAllowed(content)))) return
    const data = await uploadAttachments(resources, this.signal)
    if (!data) return
    const fileInfo = data.map((file) => file.toJson())
    if (!(await this.post({ content: { content, fileInfo } }, before))) return
    OssManager.markFileInUse(data.map(({ url }) => url))
    // the answer stands in one place or the other
    await this.showSent()
    this.composer.clear()
  }

  private async isAllowed(text: string): Promise<boolean> {
    const check = QorHolidayvideoNet.get_holidayvideo_teacher_holidayvideo_sensitiveword_check(text)
    return (await ask(check, kind.nothing, this.signal)).status === 'done'
  }

  private async post(said: Said, before: ReadonlySet<QorId>): Promise<boolean> {
    const sender = this.needs.replySender(said)
    if (!sender) return false
    const isNew = (reply: QorAskReplyInfo) => !before.has(reply.replyId) && isSaid(said, reply)
    const isDone = () => shows(this.thread.reloadQuietly(), () => this.thread.rows.some(isNew))
    const answer = await write(sender, kind.nothing, { signal: this.signal, isDone })
    if (answer.status !== 'failed') return answer.status === 'done'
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

/** Whether this is what the user has said. */
function isSaid(said: Said, { publishUser, action, content }: QorAskReplyInfo): boolean {
  if (!isMe(publishUser)) return false
  if ('action' in said) return action === said.action
  const { content: text, fileInfo } = QorAskContentModel(said.content)
  return content?.content.trim() === text.trim() && pathsOf(content.fileInfo) === pathsOf(fileInfo)
}

function pathsOf(files: readonly HDResource[]): string {
  return files.map(({ path }) => path).join()
}
