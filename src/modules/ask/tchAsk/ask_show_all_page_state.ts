/*
 * Loads a topic with its replies and withdraws either. `open` ties the loads and the audio to the
 * screen's signal; a topic from the history is then set as given, while others go through `head`.
 * Its `load` fetches the topic first and the replies only if the topic still exists. `withdraw`
 * confirms, writes and then refreshes through the same head. Holiday homework uses requests of its
 * own for reading both.
 */
import { QorRefreshListHead } from '../../../common/list/qor_refresh_list_head'
import { pageOf, QorRefreshListPages } from '../../../common/list/qor_refresh_list_pages'
import { QorLoad } from '../../../common/load/qor_load'
import { AudioManager } from '../../../common/sound/audio_manager'
import { kind } from '../../../json/qor_model'
import { ZVConfirm } from '../../../kit/alerts/zv_confirm'
import { Once } from '../../../kit/life/once'
import type { RouteArguments } from '../../../kit/navigation/qor_routes'
import { ask } from '../../../net/ask'
import { QorQACenterNet as Net } from '../../../net/qor_qacenter_net'
import { shows, write } from '../../../net/write'
import { isTopicOver, QorAskModel, QuotedAskModel } from '../model/qor_ask_model'
import { QorAskReplyInfo } from '../model/qor_ask_reply_info'
import { showsWithdrawn } from '../model/shows_withdrawn'
import { withdrawalQuestions } from '../views/ask_texts'

const pageSize = 20

/** One topic with all its replies. */
export class AskShowAllPageState {
  /** The topic, or none when it is gone. */
  readonly topics = new QorLoad((_: void, signal) => this.fetchTopic(signal))
  readonly replies = new QorRefreshListPages<QorAskReplyInfo>(
    (pageNum, _, signal) => this.fetchReplies(pageNum, signal),
    ({ replyId }) => replyId,
  )
  readonly head = new QorRefreshListHead({ reload: () => this.load() })
  readonly audio = new AudioManager()
  private readonly withdrawing = new Once()
  private readonly args: RouteArguments['/AskShowAllPage']
  private signal: AbortSignal | undefined

  constructor(args: RouteArguments['/AskShowAllPage']) {
    this.args = args
  }

  /** Those that came with the topic stand in while there is no page of them. */
  repliesOf(topic: QorAskModel): readonly QorAskReplyInfo[] {
    const hasNoPages = this.args.isFromHistory || this.replies.status === 'failed'
    // While a first load is still on its way this gives an empty list, not the topic's own
    // replies, so those don't show briefly before the page replaces them.
    return this.replies.value ?? (hasNoPages ? topic.replyInfo : [])
  }

  open(signal: AbortSignal): void {
    this.signal = signal
    this.audio.open(signal)
    this.topics.endWith(signal)
    this.replies.endWith(signal)
    if (this.args.isFromHistory) this.topics.set([this.args.model])
    else void this.head.refresh()
  }

  async withdraw({ topicReply, topicId, replyId }: QorAskReplyInfo): Promise<void> {
    const { signal } = this
    const question = withdrawalQuestions[topicReply ? 'question' : 'reply']
    const sender = topicReply
      ? Net.post_qacenter_student_question_rollBackTopic(topicId)
      : Net.post_qacenter_student_question_rollBackReply(replyId)
    await this.withdrawing.run(async () => {
      if (!(await ZVConfirm.ask({ ...question, signal }))) return
      // Judges the outcome by loading again. The topic is asked for first: if it is gone, its
      // reply is gone with it, and that answer serves both cases. Only for a reply whose topic
      // still exists does the thread decide. A topic load that didn't succeed is passed on as it
      // is, since it proves neither outcome.
      const isDone = async () => {
        const isGone = await shows(this.topics.reload(), (topics) => topics.length === 0)
        const isClear = topicReply || isGone.status !== 'done' || isGone.value
        return isClear ? isGone : showsWithdrawn(this.replies, replyId)
      }
      const answer = await write(sender, kind.nothing, { signal, isDone })
      // A code that says the topic is over means that what shows is outdated, so the page
      // refreshes as after a success. Other failures leave it as it stands.
      const isStale = answer.status === 'failed' && isTopicOver(answer.code)
      if (this.args.isFromHistory || (answer.status !== 'done' && !isStale)) return
      // Playback stops before the refresh, because the entry that is playing may not be in the
      // list that comes back.
      this.audio.stop()
      await this.head.refresh()
    })
  }

  private get isHoliday(): boolean {
    return this.args.model.resourceType === 'HOMEWORK_HOLIDAY'
  }

  private async load() {
    const answer = await (this.topics.value ? this.topics.reload() : this.topics.start())
    // The answer handed to the head is the topic's alone; a failed load of the replies shows in
    // `replies.status`, which `repliesOf` reads.
    if (answer.status === 'done' && answer.value.length > 0) await this.replies.reload()
    return answer
  }

  private fetchTopic(signal: AbortSignal) {
    const { topicId, paperId = null } = this.args.model
    const params = { id: topicId, pageNum: 1, pageSize }
    // The request and the model of its rows both switch on `isHoliday` and have to stay in step.
    // The slice keeps at most one row, though the request allows for 20.
    const sender = this.isHoliday
      ? Net.post_qacenter_teacher_homework_question_topicList({ homeworkIds: [paperId], ...params })
      : Net.post_qacenter_tch_question_topicList(params)
    const page = pageOf(this.isHoliday ? QuotedAskModel : QorAskModel)
    return ask(
      sender,
      kind.into(page, ({ rows }) => rows.slice(0, 1)),
      signal,
    )
  }

  private fetchReplies(pageNum: number, signal: AbortSignal) {
    const params = { pageNum, pageSize, topicId: String(this.args.model.topicId) }
    const sender = this.isHoliday
      ? Net.post_qacenter_teacher_homework_question_replyList(params)
      : Net.post_qacenter_student_question_replyList(params)
    return ask(sender, pageOf(QorAskReplyInfo), signal)
  }
}
