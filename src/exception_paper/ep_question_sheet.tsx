/*
 * Draws one question of the card at a time and passes the user's actions on to the state: the main
 * button runs `next`, the other one `previous`. Closing waits for `mayClose`, and the layer goes
 * away only if that gives true. As an observer the sheet redraws when the state moves its index or
 * replaces its card.
 */
import { observer } from 'mobx-react-lite'
import type { MouseEvent } from 'react'
import { AHButtons } from '../audio_homework/ah_buttons'
import { ZVInkWell } from '../kit/buttons/zv_ink_well'
import { useScreenState } from '../kit/life/use_screen_state'
import { useBackHandler, useLayer } from '../kit/navigation/zv_navigator_view'
import { OwnPicture } from '../kit/frame/own_picture'
import { EPQuestionBody } from './ep_question_body'
import type { EPQuestionSheetState } from './ep_question_sheet_state'
import { titleOf } from './models/ep_student_question_model'
import './ep_question_sheet.css'

/** The sheet on which abnormal cards are corrected. */
export const EPQuestionSheet = observer(function EPQuestionSheet(props: {
  state: EPQuestionSheetState
}) {
  const state = useScreenState(() => props.state)
  const layer = useLayer()
  // The cross and the back handler share this, so neither can skip the question about unsent
  // edits.
  const close = () => void state.mayClose().then((may) => may && layer.close())
  useBackHandler(close)
  const { card, index, currentQuestion: question, isLast } = state
  const count = card.questions.length
  return (
    <div className="ep-sheet" onClickCapture={closeKeyboard}>
      <header className="ep-sheet__head">
        <h2>{card.student.name}</h2>
        <span className="ep-sheet__title">{titleOf(question)}</span>
        <span>
          {index + 1}
          <small>/{count}</small>
        </span>
        <ZVInkWell label="关闭" callBack={close}>
          <OwnPicture src="images/icon_groupAppeal_wrong.svg" alt="" width={18} height={18} />
        </ZVInkWell>
      </header>
      <EPQuestionBody key={`${card.student.stuExampaperId} ${index}`} state={state} />
      <AHButtons
        title={isLast ? '提交' : '下一题'}
        callBack={question.isComplete || count === 1 ? () => void state.next() : undefined}
        clickGap={isLast ? undefined : 300}
        onPrevious={index > 0 ? () => state.previous() : undefined}
      />
    </div>
  )
})

function closeKeyboard({ target }: MouseEvent): void {
  const focused = document.activeElement
  // A tap on the focused field itself must not blur it. Elsewhere the blur comes before the tapped
  // element's own click handler, as this runs in the capture phase.
  if (focused instanceof HTMLInputElement && focused !== target) focused.blur()
}
