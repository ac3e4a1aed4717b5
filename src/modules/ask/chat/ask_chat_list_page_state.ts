/*
 * Holds the state behind the page of one topic: the current model, the conversation with its
 * thread and composer, and the actions on topic and group. The conversation calls back for the
 * topic, a page of replies, the sender of an answer and the handling of a refusal, so it works
 * with the model that is current at that time. Reading page one also reads the topic again, and
 * the new model goes in after the replies have been answered. Closing a topic and ending a group
 * run through conversation.change(), followed by a reload or by leaving the page.
 */
import { makeAutoObservable, observableRef } from 'mobx'
import { pageOf } from '../../../common/list/qor_refresh_list_pages'
import { kind } from '../../../json/qor_model'
import { ZVLoading } from '../../../kit/feedback/zv_loading'
import { ZVToast } from '../../../kit/feedback/zv_toast'
import { QorRouter } from '../../../kit/navigation/qor_router'
import { ask } from '../../../net/ask'
import { QorQACenterNet } from '../../../net/qor_qacenter_net'
import type { ZVNetSender } from '../../../net/zv_net_sender'
import { counterpartOf, isTopicOver, QorAskModel } from '../model/qor_ask_model'
import { picturesOf, QorAskReplyInfo } from '../model/qor_ask_reply_info'
import { isMe, QorAskUser } from '../model/qor_ask_user'
import { topicGone } from '../views/ask_texts'
import { AskConversation, pageSize, type ReplyPage } from './ask_conversation'
import type { Said } from './thread/thread_memory'

/** Those of a list of students who belong to the group: a save sends them all back. */
const Members = kind.into(kind.records, (records) =>
  kind.whole(QorAskUser)(records.filter(({ topicId }) => (topicId ?? '') !== '')),
)

/** Without the question, which has its own place. A page that isn't full ends the thread. */
const Replies = kind.into(pageOf(QorAskReplyInfo), (page) => ({
  ...page,
  rows: page.rows.filter(({ topicReply }) => !topicReply),
  isLast: page.rows.length + (page.leftOut ?? 0) < pageSize,
}))

/** The conversation of an ordinary question, or of a discussion group. */
export class AskChatListPageState {
  model: QorAskModel
  /**
   * Field initializers run before the constructor body, while model and close are still undefined.
   * The arrow functions put off reading them until they are called.
   */
  readonly conversation = new AskConversation({
    isHoliday: false,
    topic: () => this.model,
    fetchPage: (pageNum, signal) => this.fetchPage(pageNum, signal),
    replySender: (said) => this.replySender(said),
    onRefused: (code) => this.onRefused(code),
    close: () => this.close(),
  })
  private readonly close: () => void

  constructor(model: QorAskModel, close: () => void) {
    this.model = model
    this.close = close
    makeAutoObservable(this, { model: observableRef, conversation: false }, { autoBind: true })
  }

  open(signal: AbortSignal): void {
    this.conversation.open(signal)
  }

  get isGroup(): boolean {
    return this.model.topicType === 'DISCUSS'
  }

  get isOpen(): boolean {
    return this.model.topicStatus === 'OPEN'
  }

  get canReply(): boolean {
    return this.isOpen && (this.isGroup || this.model.topicType === 'QUIZ')
  }

  /** Newest first. Those that came with the topic stand in while there is no page of them. */
  get replies(): readonly QorAskReplyInfo[] {
    // The replies of the model run the other way round, and toReversed() turns a copy without
    // touching the model. A loaded but empty thread stays empty, since ?? falls back just on null
    // or undefined.
    return this.conversation.thread.value ?? this.model.replyInfo.toReversed()
  }

  /** Of the whole thread, from the question on. */
  get pictures(): string[] {
    // The replies are turned back to oldest first: with question a and replies [c, b] the order is
    // a, b, c. The page looks up the tapped picture's index in this same list.
    return [this.model.askInfo, ...this.replies.toReversed()].flatMap(picturesOf)
  }

  /** A free group stays once somebody has written in it. */
  get canEndGroup(): boolean {
    // While no thread is loaded, replies falls back to those of the model, so they count here as
    // well.
    return this.isGroup && (this.model.change || this.replies.length === 0)
  }

  /** Closes an open topic, and reopens a closed one. */
  async finishTopic(): Promise<void> {
    // Settled before the dialog opens, because a reload behind it may change isOpen. A topic that
    // was open is still sent finish = true, as the dialog promised, even if it is found closed
    // meanwhile.
    const finish = this.isOpen
    const { topicId } = this.model
    // The second argument checks after a reload whether the change took effect: for finish = true,
    // isOpen must have become false.
    const { status } = await this.conversation.change(
      () => QorQACenterNet.post_qacenter_teacher_question_finishTopic(finish, topicId),
      this.conversation.afterReload(() => this.isOpen !== finish),
      finish
        ? { message: '关闭后，只能查看历史交流信息', right: '确认关闭' }
        : { message: '开启后，可继续回复', right: '确认开启' },
    )
    if (status !== 'done') return
    // Set before the reload, so the switch and canReply follow at once and do not depend on that
    // reload succeeding.
    this.setStatus(finish ? 'FINISH' : 'OPEN')
    await this.conversation.reload()
  }

  async createGroup(): Promise<void> {
    this.conversation.audio.stop()
    await QorRouter.jumpToPageWithNavigator('/AskChartCreate', { arguments: { model: this.model } })
    await this.conversation.reload()
  }

  /** A group that was made from a question is dismissed, a free one deleted. */
  async endGroup(): Promise<void> {
    // Both are read before the dialog, so a model replaced meanwhile can't turn the confirmed
    // action into the other one.
    const { topicId, change } = this.model
    // a reload that finds the group gone leaves the page by itself
    const isGone = this.conversation.afterReload(() => !this.isGroup)
    const { status } = await (change
      ? this.conversation.change(
          () => QorQACenterNet.post_qacenter_tch_dismissDiscuss(topicId),
          isGone,
          { message: '解散后，讨论组将被删除，组内发言将被清空', right: '确认解散' },
        )
      : this.conversation.change(
          () => QorQACenterNet.post_qacenter_tch_deleteDiscuss(topicId),
          isGone,
          { message: '确定删除此讨论组？', right: '确认删除' },
        ))
    if (status === 'done') this.close()
  }

  async manageMembers(): Promise<void> {
    const { signal, audio } = this.conversation
    const { topicId } = this.model
    const sender = QorQACenterNet.get_usercenter_tch_userinfo_classorgtchinfo({ topicId })
    // Members accepts the list only as a whole: if one record of the group can't be read, the
    // status isn't done and the editor stays shut. An empty list is a valid answer and opens it.
    const answer = await ZVLoading.whileReading(ask(sender, Members, signal), { signal })
    if (answer.status !== 'done') return
    // Read again after the wait, since a reload may have replaced the model in the meantime.
    const { model } = this
    const first = model.change ? counterpartOf(model) : model.publishUser
    const rank = ({ id }: QorAskUser) => (id === first?.id ? 0 : 1)
    // The sort is stable, so the others keep the server's order: with asker 30, the ids [31, 30]
    // become [30, 31].
    const dataList = answer.value.toSorted((one, other) => rank(one) - rank(other))
    audio.stop()
    const edited = await QorRouter.jumpToPageWithNavigator('/AskChartCreate', {
      arguments: {
        model,
        type: 'edit',
        freeGroup: !model.change,
        content: model.topicName,
        dataList,
      },
    })
    // Leaving the editor without a result gives nothing to take over, and the model stays.
    if (edited) this.setModel(edited.model)
  }

  private async fetchPage(pageNum: number, signal: AbortSignal): Promise<ReplyPage> {
    const { topicId } = this.model
    let topic: QorAskModel | undefined
    // Later pages only extend the thread, so they don't ask for the topic again.
    if (pageNum === 1) {
      const params = { id: topicId, pageNum, pageSize: 20 }
      const sender = QorQACenterNet.post_qacenter_student_question_topicList(params)
      const answer = await ask(sender, pageOf(QorAskModel), signal)
      if (answer.status !== 'done') return answer
      topic = answer.value.rows.at(-1)
      if (!topic) return this.leaveGoneTopic()
    }
    // Replies compares the length of a page with this same pageSize to find the end of the thread.
    // Request and comparison must therefore keep using one constant.
    const params = { pageNum, pageSize, topicId: String(topicId) }
    const sender = QorQACenterNet.post_qacenter_student_question_replyList(params)
    // A refused or failed list still lets the fresh topic in; a dropped reading leaves the old one
    // in place.
    const replies = await ask(sender, Replies, signal)
    // what the topic allows changes together with the thread
    if (topic && replies.status !== 'dropped') this.setModel(topic)
    return replies
  }

  private leaveGoneTopic(): ReplyPage {
    ZVToast.show(this.isGroup ? '讨论组已解散或已从讨论组移除' : topicGone)
    this.close()
    return { status: 'dropped' }
  }

  private replySender(said: Said): ZVNetSender {
    const topicId = String(this.model.topicId)
    if (this.isGroup)
      return QorQACenterNet.post_qacenter_student_question_reply({ ...said, topicId })
    if (isMe(this.model.publishUser)) {
      // The replies run from newest to oldest, so the first is the one to answer. Reply 2 written
      // by somebody else gives userIdList ['2'].
      const [newest] = this.replies
      // the server takes the id of the reply that is answered, not that of its author
      const isOwn = this.conversation.hasLastWord || isMe(newest?.publishUser)
      const userIdList = [!newest || isOwn ? '' : String(newest.replyId)]
      const params = { ...said, courseCode: '', type: 'CUSTOM', topicId, userIdList }
      return QorQACenterNet.post_qacenter_tch_question_quiz(params)
    }
    const topics = [this.model, ...this.conversation.composer.togetherTopics]
    // A reaction goes to this topic alone, a written answer also to the questions chosen to be
    // answered together, with this one in front: choosing topic 4 gives [topicId, 4].
    const to = 'action' in said ? { topicId } : { topicIdList: topics.map((one) => one.topicId) }
    return QorQACenterNet.post_qacenter_tch_question_reply({ ...said, ...to })
  }

  private onRefused(code: string): void {
    // A missing topic closes the page of a question but not that of a group. Codes that
    // isTopicOver() accepts lead to a reload, whose first page brings the new status or finds the
    // topic gone.
    if (code === 'NO_AUTH' || (code === 'TOPIC_NOT_PRESENT' && !this.isGroup)) this.close()
    else if (isTopicOver(code)) void this.conversation.reload()
  }

  private setModel(model: QorAskModel): void {
    // makeAutoObservable makes this method an action. Code behind an await no longer runs inside
    // the action of its async method, so it writes through here and through setStatus().
    this.model = model
  }

  private setStatus(status: string): void {
    this.model.topicStatus = status
  }
}
