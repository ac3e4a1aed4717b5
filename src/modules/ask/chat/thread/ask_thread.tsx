import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { QorRefreshList } from '../../../../common/list/qor_refresh_list'
import { QorLoaded } from '../../../../common/load/qor_loaded'
import { AudioManagerContext } from '../../../../common/sound/audio_play_item'
import type { QorAskReplyInfo } from '../../model/qor_ask_reply_info'
import { AskNotice } from '../../views/ask_marks'
import { AskChatListCell, type ThreadContext } from './ask_chat_list_cell'
import './ask_thread.css'

/** In milliseconds: after a longer pause a message shows its time. */
const pause = 20 * 60_000

interface AskThreadProps {
  context: ThreadContext
  /** Newest first. */
  replies: readonly QorAskReplyInfo[]
  /** Above the oldest reply, once that has been loaded or can't be. */
  question?: ReactNode
  /** Below the newest. */
  tips?: readonly string[]
  composer: ReactNode
}

/** The body of a conversation: its thread above its composer. */
export const AskThread = observer(function AskThread(props: AskThreadProps) {
  const { context, replies, question, tips = [], composer } = props
  const { thread, audio } = context.conversation
  const rows = replies.map((reply, at) => (
    <AskChatListCell
      key={reply.replyId}
      reply={reply}
      showTime={reply.publishTime - (replies[at + 1]?.publishTime ?? 0) > pause}
      context={context}
    />
  ))
  const entries = (
    <div role="log" className="ask-thread__entries">
      {(thread.status === 'exhausted' || thread.status === 'failed') && question}
      {rows.toReversed()}
      {tips.map((tip) => (
        <AskNotice key={tip}>{tip}</AskNotice>
      ))}
    </div>
  )
  return (
    <AudioManagerContext value={audio}>
      <div className="ask-thread">
        <QorRefreshList head={thread.head} pages={thread} isUpward>
          <QorLoaded load={thread} isEmpty={() => false}>
            {() => entries}
          </QorLoaded>
        </QorRefreshList>
        {composer}
      </div>
    </AudioManagerContext>
  )
})
