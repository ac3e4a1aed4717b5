/*
 * Renders the input area of a conversation: a row of tools, the send button, the text field and
 * the attached files. What is typed or picked goes into the conversation's composer state, and as
 * an observer the component renders again when that state changes. Sending and reacting go to the
 * conversation itself, which does the network work. The approve button stands apart from the
 * draft: a tap reacts at once, and a long press opens a small menu with two reactions.
 */
import { observer } from 'mobx-react-lite'
import { useRef } from 'react'
import type { HDResource } from '../../../../common/file/hd_resource'
import { GrowingTextArea } from '../../../../common/input/growing_text_area'
import { useInputFormatters } from '../../../../common/input/use_input_formatters'
import { ZVTextFieldEmojiFormatter } from '../../../../common/input/zv_text_field_emoji_formatter'
import { ZVTextFieldLengthFormatter } from '../../../../common/input/zv_text_field_length_formatter'
import { useLongPress } from '../../../../kit/buttons/use_long_press'
import { ZVInkWell } from '../../../../kit/buttons/zv_ink_well'
import { ZVSingleBtn } from '../../../../kit/buttons/zv_single_btn'
import { ZVToast } from '../../../../kit/feedback/zv_toast'
import { OwnPicture } from '../../../../kit/frame/own_picture'
import { type QorAskModel, showTogether } from '../../model/qor_ask_model'
import { reactionNames } from '../../views/ask_marks'
import type { AskConversation } from '../ask_conversation'
import { showAskMenu } from '../ask_menu'
import type { OwnReaction } from '../thread/thread_memory'
import { AskComposerFiles } from './ask_composer_files'
import './ask_composer.css'

/**
 * Created once for the module, so every render hands over the same instances. The length formatter
 * carries its own message for text beyond 500.
 */
const formatters = [
  new ZVTextFieldEmojiFormatter(),
  new ZVTextFieldLengthFormatter(500, () => ZVToast.show('最多可输入500字')),
]

interface AskComposerProps {
  conversation: AskConversation
  topic: QorAskModel | undefined
  /** Hears how long a quoted recording of unknown length is. */
  onLengthLearned?: (recording: HDResource, seconds: number) => void
}

/** Where the teacher writes an answer. */
export const AskComposer = observer(function AskComposer(props: AskComposerProps) {
  const { conversation, topic, onLengthLearned } = props
  const { composer } = conversation
  const field = useRef<HTMLTextAreaElement>(null)
  // The composer state holds the text; the field only shows it, and typed text passes the
  // formatters on its way back through `type`.
  const input = useInputFormatters(composer.content, (text) => composer.type(text), formatters)
  // Takes the focus from the text field before the action runs, so that the keyboard doesn't stay
  // up over the picker, sheet or page that follows.
  const withoutKeyboard = (act: () => unknown) => () => {
    field.current?.blur()
    act()
  }
  // One button of the row. Without a badge, or with an empty one, only the icon is drawn.
  const tool = (label: string, icon: string, act: () => unknown, badge?: string) => (
    <ZVInkWell label={label} className="ask-composer__tool" callBack={withoutKeyboard(act)}>
      <OwnPicture src={`images/${icon}.svg`} alt="" width={22} height={22} />
      {badge && <span className="ask-composer__badge">{badge}</span>}
    </ZVInkWell>
  )
  // Counts the other topics, not this one: two chosen topics give the badge "2个", none gives no
  // badge.
  const together = composer.togetherTopics.length
  // Quoting needs this to be true. The button for answering together also stays while topics are
  // chosen, so that a choice already made can still be changed.
  const mayShare = topic !== undefined && showTogether(topic)
  // While the composer is empty the send button gets no callback; `send` checks the same condition
  // again by itself.
  return (
    <div className="ask-composer">
      <div className="ask-composer__tools">
        {tool('相册', 'album', () => composer.addFromAlbum())}
        {tool('拍照', 'camera', () => composer.addFromCamera())}
        {tool('录音', 'audio', () => composer.addAudio())}
        {mayShare && tool('引用回复', 'icon_ask_quote', () => composer.quote(topic))}
        {topic &&
          (mayShare || together > 0) &&
          tool(
            '一起回答',
            'icon_askchat_together',
            () => composer.chooseTogether(topic, conversation.hasLastWord),
            together > 0 ? `${together}个` : undefined,
          )}
        <ApproveButton react={(action) => void conversation.react(action)} />
        <ZVSingleBtn
          className="ask-composer__send"
          callBack={composer.isEmpty ? undefined : withoutKeyboard(() => conversation.send())}
        >
          发送
        </ZVSingleBtn>
      </div>
      <GrowingTextArea
        ref={field}
        aria-label="回复内容"
        placeholder="请输入回复内容"
        className="ask-composer__text"
        {...input}
      />
      <AskComposerFiles conversation={conversation} onLengthLearned={onLengthLearned} />
    </div>
  )
})

/** A tap approves; a finger that rests is offered the flower too. */
function ApproveButton({ react }: { react: (action: OwnReaction) => void }) {
  // The menu is placed by measuring this span, which also carries the long press handlers.
  const place = useRef<HTMLSpanElement>(null)
  const entry = (action: OwnReaction, icon: string) => ({
    title: reactionNames[action],
    icon,
    // Takes the same way as a plain tap, so a reaction from the menu meets the same checks in the
    // conversation.
    act: () => react(action),
  })
  const longPress = useLongPress(() => {
    const { top = 0 } = place.current?.getBoundingClientRect() ?? {}
    const entries = [entry('APPROVE', 'icon_ask_good'), entry('FLOWER', 'icon_ask_flower')]
    const right = 'max(20px, var(--column-inset))'
    // The card starts 56 pixels above the top edge of the button: with the button at 600, it is
    // placed at 544. On the right it keeps 20 pixels, or the column inset where that is larger.
    showAskMenu(entries, { top: top - 56, right, flexDirection: 'row' })
  })
  return (
    <span ref={place} className="ask-composer__approve" {...longPress}>
      <ZVInkWell
        label={reactionNames.APPROVE}
        className="ask-composer__tool"
        clickGap={0}
        callBack={() => react('APPROVE')}
      >
        <OwnPicture src="images/icon_ask_good.svg" alt="" width={22} height={22} />
      </ZVInkWell>
    </span>
  )
}
