/*
 * Draws one message of a topic: the author's line, an optional question line, then the message and
 * its files. `Author` words the line from who wrote to whom, and `Message` chooses between a
 * notice, a reaction and plain text. The cards fill the slots around them with marks and buttons,
 * so this view knows nothing of reading, ticking or withdrawing.
 */
import type { ReactNode } from 'react'
import { TimeUtils } from '../../../common/format/time_utils'
import { previewPictures } from '../../homework/media/hd_thumbnails'
import { counterpartOf, type QorAskModel } from '../model/qor_ask_model'
import {
  isReaction,
  isWithdrawn,
  picturesOf,
  type QorAskReplyInfo,
} from '../model/qor_ask_reply_info'
import { isMe } from '../model/qor_ask_user'
import { AskNotice, AskReaction } from './ask_marks'
import { noticeOf } from './ask_texts'
import { QorAskFilesView } from './qor_ask_files_view'
import './qor_ask_content_view.css'

interface QorAskContentViewProps {
  reply: QorAskReplyInfo
  askModel: QorAskModel
  /** Before the author's name. */
  leading?: ReactNode
  /** At the end of the author's line: marks and buttons. */
  trailing?: ReactNode
  /** Between the author's line and the message. */
  questionLine?: ReactNode
  /** Three lines of the text, and files that leave their taps to the card. */
  isFromList?: boolean
  /**
   * Handed on to the files, which call it after a tap on one of their tiles.
   */
  onFileTap?: (() => void) | undefined
}

/** One message of a topic's card. */
export function QorAskContentView(props: QorAskContentViewProps) {
  const { reply, askModel, isFromList = false, onFileTap } = props
  // The preview takes all pictures of the message and a position, so the tapped url is looked up
  // among them; the second of three opens at index 1.
  const showPicture = (url: string) => {
    const pictures = picturesOf(reply)
    previewPictures(pictures, pictures.indexOf(url))
  }
  return (
    <div className={`qor-ask-content ${isFromList ? 'qor-ask-content--compact' : ''}`}>
      <div className="qor-ask-content__line">
        {props.leading}
        <Author reply={reply} askModel={askModel} />
        <time>{TimeUtils.formatDateTimeStamp(reply.publishTime, 'MM-dd HH:mm')}</time>
        {props.trailing}
      </div>
      {props.questionLine}
      <Message reply={reply} askModel={askModel} />
      {!isWithdrawn(reply) && (
        <QorAskFilesView
          reply={reply}
          onImageTap={isFromList ? undefined : showPicture}
          onFileTap={onFileTap}
          className="qor-ask-content__files"
        />
      )}
    </div>
  )
}

type MessageProps = Pick<QorAskContentViewProps, 'reply' | 'askModel'>

/**
 * Without a `replyUser` the author's name stands alone, or 我 for the user's own message. With one,
 * the line tells who asked whom, and the other name comes from the topic's counterpart, not from
 * the message.
 */
function Author({ reply: { publishUser: author, replyUser }, askModel }: MessageProps) {
  // Covers a missing author as well as one without a name, so the code below can rely on both.
  if (!author?.name) return <b>***</b>
  if (!replyUser) {
    const className = author.userType === 'TEACHER' ? 'qor-ask-content__teacher' : undefined
    return <b className={className}>{isMe(author) ? '我' : author.name}</b>
  }
  const other = counterpartOf(askModel)?.name
  return isMe(author) ? (
    <b>
      <span className="qor-ask-content__asking">我问</span> {other}
    </b>
  ) : (
    <b>
      {other} <span className="qor-ask-content__asked">问我</span>
    </b>
  )
}

function Message({ reply, askModel }: MessageProps) {
  // Comes first, so a withdrawn message shows its notice and neither its reaction nor its text. If
  // `showContentUser` is undefined, `noticeOf` takes the message's own author as the withdrawer.
  const notice = noticeOf(reply, askModel, askModel.showContentUser)
  if (notice) return <AskNotice>{notice}</AskNotice>
  if (isReaction(reply.action)) return <AskReaction action={reply.action} />
  // Missing or empty text draws no paragraph, as in a message that has only files.
  const text = reply.content?.content
  return text ? <p className="qor-ask-content__text">{text}</p> : null
}
