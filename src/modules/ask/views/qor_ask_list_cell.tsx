/*
 * Builds the three cards of a topic on `QorAskContentView`: one to open, one to tick, and one with
 * the whole conversation. They differ in which message they show and what they put at the end of
 * its line. Tapping a file in the latter two goes through `markRead`, which changes the topic once
 * the server has agreed, and `UnreadMark` follows that change.
 */
import { runInAction } from 'mobx'
import { observer } from 'mobx-react-lite'
import { type KeyboardEvent, type MouseEvent, type ReactNode, use, useState } from 'react'
import { AudioManagerContext } from '../../../common/sound/audio_play_item'
import { TaskBadge } from '../../../global/task_tab/task_badge'
import { kind } from '../../../json/qor_model'
import { ZVClickGap } from '../../../kit/buttons/zv_click_gap'
import { ZVInkWell } from '../../../kit/buttons/zv_ink_well'
import { QorRouter } from '../../../kit/navigation/qor_router'
import { QorQACenterNet } from '../../../net/qor_qacenter_net'
import { write } from '../../../net/write'
import { hasContinueAsk, type QorAskModel } from '../model/qor_ask_model'
import { isWithdrawn, type QorAskReplyInfo } from '../model/qor_ask_reply_info'
import { questionLineOf } from './ask_texts'
import { QorAskContentView } from './qor_ask_content_view'
import { TickBox } from './tick_box'
import './ask_control.css'
import './qor_ask_list_cell.css'

/**
 * The topic itself, not a copy: `markRead` writes to it, and the marks read from it.
 */
interface CellProps {
  model: QorAskModel
}

interface QorAskListCellProps extends CellProps {
  /** The list is that of one homework, so the card doesn't say what it is about. */
  isFromMyAsk?: boolean
  /**
   * Runs for a click as well as for Enter, unless the tap came from a button inside the card or
   * too soon after the last.
   */
  onTap: () => void
}

/** A topic's question in short, to be opened. */
export function QorAskListCell({ model, isFromMyAsk = false, onTap }: QorAskListCellProps) {
  // Held in state so that one gap lasts as long as the card; a new one on each render would forget
  // the last tap.
  const [gap] = useState(() => new ZVClickGap())
  // a voice message or a link keeps its taps and keys to itself
  const tap = ({ target }: MouseEvent | KeyboardEvent) => {
    // The button is checked first, so a tap on a voice message doesn't use up the gap and block a
    // tap on the card that follows.
    if (!(target as Element).closest('button') && gap.accepts(1000)) onTap()
  }
  // An article takes no focus by itself, so it needs the `tabIndex` for Enter to reach it.
  return (
    <article
      className="qor-ask-list-cell--tappable"
      tabIndex={0}
      onClick={tap}
      onKeyDown={(event) => event.key === 'Enter' && tap(event)}
    >
      <QorAskContentView
        reply={model.askInfo}
        askModel={model}
        isFromList
        leading={!isFromMyAsk && <HolidayMark model={model} />}
        trailing={<UnreadMark model={model} />}
        questionLine={!isFromMyAsk && <QuestionLine model={model} reply={model.askInfo} />}
      />
    </article>
  )
}

interface TogetherAskListCellProps extends CellProps {
  /**
   * Only these two methods are needed, so a page state can be passed as it is.
   */
  choice: { isChosen(topic: QorAskModel): boolean; toggle(topic: QorAskModel): void }
}

/** What waits for an answer in a topic, to be ticked. */
export const TogetherAskListCell = observer(function TogetherAskListCell(
  props: TogetherAskListCellProps,
) {
  const { model, choice } = props
  // For a topic that was asked further this is its last reply, else the first question. An empty
  // `replyInfo` gives undefined and falls back to the question too.
  const head = (hasContinueAsk(model) && model.replyInfo.at(-1)) || model.askInfo
  // The unread mark goes with the original question only, so the same object is tested for, not an
  // equal id.
  const trailing = (
    <>
      {head === model.askInfo && <UnreadMark model={model} />}
      <TickBox
        label="一起回答"
        mark={choice.isChosen(model)}
        onTap={() => choice.toggle(model)}
        className="ask-control"
      />
    </>
  )
  return (
    <article>
      <QorAskContentView
        reply={head}
        askModel={model}
        leading={<HolidayMark model={model} />}
        trailing={trailing}
        questionLine={<QuestionLine model={model} reply={head} />}
        onFileTap={() => void markRead(model)}
      />
    </article>
  )
})

/**
 * The replies come from outside because the page loads them separately; `model.replyInfo` is not
 * read by this card.
 */
interface WholeAskListCellProps extends CellProps {
  replies: readonly QorAskReplyInfo[]
  /** What can be done with a message. */
  controlOf: (reply: QorAskReplyInfo) => ReactNode
}

/** A topic's question, and those of its replies that say something. */
export const WholeAskListCell = observer(function WholeAskListCell({
  model,
  replies,
  controlOf,
}: WholeAskListCellProps) {
  // In a DISCUSS topic just the opening message is shown, whatever replies are passed.
  const shown = model.topicType === 'DISCUSS' ? [] : replies.filter(isMessage)
  const trailing = (
    <>
      <UnreadMark model={model} />
      {controlOf(model.askInfo)}
    </>
  )
  // Only the question gets `onFileTap`, so tapping a file of a reply doesn't mark the topic as
  // read.
  return (
    <article className="qor-ask-list-cell--whole">
      <QorAskContentView
        reply={model.askInfo}
        askModel={model}
        leading={<HolidayMark model={model} />}
        trailing={trailing}
        onFileTap={() => void markRead(model)}
      />
      {shown.map((reply) => (
        <QorAskContentView
          key={String(reply.replyId)}
          reply={reply}
          askModel={model}
          trailing={controlOf(reply)}
        />
      ))}
    </article>
  )
})

/**
 * Leaves out entries without an author or content, those with `topicReply` set, and withdrawn
 * ones. Of the rest, empty text still counts if there is a file: a lone voice message is shown, an
 * entry with neither is not.
 */
function isMessage(reply: QorAskReplyInfo): boolean {
  const { publishUser, topicReply, content } = reply
  if (!publishUser || topicReply || !content || isWithdrawn(reply)) return false
  return content.content !== '' || content.fileInfo.length > 0
}

/**
 * For any other topic this yields false, which React draws as nothing.
 */
function HolidayMark({ model }: CellProps) {
  return model.resourceType === 'HOMEWORK_HOLIDAY' && <TaskBadge text="假期" color="#8679ff" />
}

/**
 * An observer of its own, because `QorAskListCell` is none: the badge can vanish without its card
 * being drawn again.
 */
const UnreadMark = observer(function UnreadMark({ model }: CellProps) {
  const isUnread = model.roleStatus === 'UN_READ' && model.topicType !== 'DISCUSS'
  return isUnread && <TaskBadge text="未读" color="var(--warning-color)" isOutlined />
})

/**
 * Needs a paper name; without one there is neither the line nor the link.
 */
function QuestionLine({ model, reply }: CellProps & { reply: QorAskReplyInfo }) {
  const audio = use(AudioManagerContext)
  if (!reply.content?.paperName) return null
  const { resourceType, resourceId } = model
  // A holiday topic can be viewed unless its `resourceId` is empty, a HOMEWORK topic can't, and
  // other types can.
  const canView =
    resourceType === 'HOMEWORK_HOLIDAY' ? resourceId !== '' : resourceType !== 'HOMEWORK'
  // Stops the voice first, since the question's page is about to cover the card it belongs to.
  const view = () => {
    audio?.stop()
    void QorRouter.jumpToPageWithNavigator('/AskQuestionInfoPage', { arguments: model })
  }
  return (
    <div className="qor-ask-list-cell__question">
      <span className="qor-ask-list-cell__paper">{questionLineOf(reply)}</span>
      {canView && (
        <ZVInkWell callBack={view} className="qor-ask-list-cell__link">
          查看原题
        </ZVInkWell>
      )}
    </div>
  )
}

/**
 * Sent on each file tap, even for a topic already read, which is why the write is marked as
 * repeatable.
 */
async function markRead(topic: QorAskModel): Promise<void> {
  const sender = QorQACenterNet.post_qacenter_student_question_read(topic.topicId)
  const { status } = await write(sender, kind.nothing, { isRepeatable: true })
  // The status changes only on success, so after a failure the badge stays and the next tap tries
  // again. Code after an `await` no longer runs inside a MobX action, hence `runInAction`.
  if (status === 'done') runInAction(() => (topic.roleStatus = 'DO'))
}
