import type { QorAskReaction } from '../model/qor_ask_reply_info'
import { OwnPicture } from '../../../kit/frame/own_picture'
import './ask_marks.css'

export const reactionNames: Record<QorAskReaction, string> = {
  APPROVE: '点赞',
  FLOWER: '送花',
  THANKS: '谢谢老师',
  UNDERSTAND: '我懂了',
}

/** What stands in place of a reaction's text: a picture or a sticker. */
export function AskReaction({ action }: { action: QorAskReaction }) {
  const name = reactionNames[action]
  if (action === 'THANKS' || action === 'UNDERSTAND') {
    return <span className={`ask-sticker ask-sticker--${action.toLowerCase()}`}>{name}</span>
  }
  const picture = action === 'APPROVE' ? 'good' : 'flower'
  return (
    <OwnPicture src={`images/icon_common_${picture}_big.svg`} alt={name} width={44} height={44} />
  )
}

/** A time, a tip or what has happened to the topic, in the middle of its line. */
export function AskNotice({ children }: { children: string }) {
  return <p className="ask-notice">{children}</p>
}
