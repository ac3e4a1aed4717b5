/*
 * Draws one row of a thread, either as a centred notice or as a message with avatar, optional
 * question line, body and withdraw button. AskThread decides whether the time shows and hands
 * every row the same context, through which taps reach the conversation or the picture preview.
 * The cell keeps no state; it is an observer, so it follows the observable data it reads.
 */
import { observer } from 'mobx-react-lite'
import { TimeUtils } from '../../../../common/format/time_utils'
import { ZVInkWell } from '../../../../kit/buttons/zv_ink_well'
import type { QorAskModel } from '../../model/qor_ask_model'
import { isReaction, type QorAskReplyInfo } from '../../model/qor_ask_reply_info'
import { isMe } from '../../model/qor_ask_user'
import { AskNotice, AskReaction } from '../../views/ask_marks'
import { noticeOf, questionLineOf } from '../../views/ask_texts'
import { QorAskFilesView } from '../../views/qor_ask_files_view'
import type { AskConversation } from '../ask_conversation'
import './ask_chat_list_cell.css'

/** What all rows of a thread share. It stays the same object, so that rows are drawn once. */
export interface ThreadContext {
  conversation: AskConversation
  /** Absent in a holiday conversation, whose rows name no question. */
  topic?: QorAskModel
  onImageTap: (url: string) => void
}

interface AskChatListCellProps {
  reply: QorAskReplyInfo
  showTime: boolean
  /**
   * Handed on to conversation.withdraw, so the caller must set it for the row that is the topic's
   * question; absent means an ordinary reply.
   */
  isQuestion?: boolean
  context: ThreadContext
}

/**
 * Stands in for the topic when the context has none, with the two members that noticeOf is given
 * to word its notice.
 */
const holidayTopic = { topicType: 'QUIZ', resourceType: 'HOMEWORK_HOLIDAY' }

/** One entry of a thread. The user's own stand on the right. */
export const AskChatListCell = observer(function AskChatListCell(props: AskChatListCellProps) {
  const { reply, showTime, isQuestion = false, context } = props
  const { conversation, topic, onImageTap } = context
  // Comes before everything else: an entry with a notice shows neither time, avatar nor withdraw
  // button, even if showTime is set.
  const notice = noticeOf(reply, topic ?? holidayTopic)
  if (notice) return <AskNotice>{notice}</AskNotice>
  const isOwn = isMe(reply.publishUser)
  return (
    <>
      {showTime && (
        <AskNotice>{TimeUtils.formatDateTimeStamp(reply.publishTime, 'MM-dd HH:mm')}</AskNotice>
      )}
      <article className={`ask-chat-cell ${isOwn ? 'ask-chat-cell--own' : ''}`}>
        <span className="ask-chat-cell__avatar">
          {isOwn ? '我' : avatarName(reply.publishUser?.name ?? '')}
        </span>
        <div className="ask-chat-cell__column">
          {topic && reply.content?.paperName && (
            <QuestionRow topic={topic} onOpen={() => conversation.openQuestion(topic)} />
          )}
          <div className="ask-chat-cell__message">
            {isReaction(reply.action) ? (
              <AskReaction action={reply.action} />
            ) : (
              <AskChatContent reply={reply} onImageTap={onImageTap} />
            )}
            {isOwn && reply.rollBackInfo?.show && (
              <ZVInkWell
                className="ask-chat-cell__withdraw"
                callBack={() => void conversation.withdraw(reply, isQuestion)}
              >
                撤回
              </ZVInkWell>
            )}
          </div>
        </div>
      </article>
    </>
  )
})

function QuestionRow({ topic, onOpen }: { topic: QorAskModel; onOpen: () => void }) {
  // Three cases: a holiday topic shows nothing, a "HOMEWORK" topic shows the line without the
  // link, and any other kind shows both. The caller has already left out replies without a
  // paperName.
  if (topic.resourceType === 'HOMEWORK_HOLIDAY') return null
  return (
    <div className="ask-chat-cell__question">
      <span>{questionLineOf(topic)}</span>
      {topic.resourceType !== 'HOMEWORK' && <ZVInkWell callBack={onOpen}>查看原题</ZVInkWell>}
    </div>
  )
}

function AskChatContent(props: { reply: QorAskReplyInfo; onImageTap: (url: string) => void }) {
  // A reply may lack its content; the defaults then give an empty text, which draws no paragraph,
  // and no files.
  const { content = '', fileInfo = [] } = props.reply.content ?? {}
  // The class name stops at three: no files give 0, two give 2, and five still give 3.
  const columns = `ask-chat-bubble__files--${Math.min(fileInfo.length, 3)}`
  return (
    <div className="ask-chat-bubble">
      {content && <p>{content}</p>}
      <QorAskFilesView {...props} className={`ask-chat-bubble__files ${columns}`} />
    </div>
  )
}

/** Six characters fit. */
function avatarName(name: string): string {
  return name.length < 7 ? name : name.slice(-7, -1)
}
