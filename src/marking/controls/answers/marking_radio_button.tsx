/*
 * Offers two buttons that give an answer its full score or '0', and derives from the present score
 * which of them is pressed. A tap passes through the gate, whose action selects the answer before
 * it reports the score. The gate is asked about the same answer and view for the tap and for the
 * resting look, so both concern the same place.
 */
import { observer } from 'mobx-react-lite'
import type { RefObject } from 'react'
import type { QorId } from '../../../json/qor_json'
import { ZVInkWell } from '../../../kit/buttons/zv_ink_well'
import { OwnPicture } from '../../../kit/frame/own_picture'
import { isSameScore } from '../scores/score_text'
import type { MarkingGate } from '../marking_gate'
import './marking_radio_button.css'

interface MarkingRadioButtonProps {
  /** Empty: not scored yet. */
  score: string
  questionScore: string
  gate: MarkingGate
  answerId: QorId
  /** Its own place, by which the gate knows whether it is in view. */
  view: RefObject<HTMLDivElement | null>
  select: () => void
  /** Absent: the answer takes no score. */
  callBack: ((score: string) => void) | undefined
}

/** Gives full marks or none with one tap. */
export const MarkingRadioButton = observer(function MarkingRadioButton(
  props: MarkingRadioButtonProps,
) {
  const { score, questionScore, gate, answerId, view, select, callBack } = props
  const isWrong = isSameScore(score, '0')
  // Wrong is settled first, so a question worth '0' can't show both buttons as pressed.
  const isRight = !isWrong && isSameScore(score, questionScore)
  // A score of '1' out of '2' presses neither button and gets the mixed picture; an empty score or
  // '0' leaves the normal one.
  const yes = isRight ? 'yes_select' : score && !isWrong ? 'yesAndno_select' : 'yes_normal'
  const choice = (label: string, given: string, pressed: boolean, image: string) => {
    const act = () => {
      select()
      callBack?.(given)
    }
    return (
      <ZVInkWell
        label={label}
        pressed={pressed}
        hasOwnJudge
        callBack={callBack && (() => gate.tap(act, { act: 'whole', answerId, view }))}
        isResting={!gate.isOpenFor({ answerId, view })}
      >
        <OwnPicture src={`images/${image}.svg`} alt="" width={30} height={30} />
      </ZVInkWell>
    )
  }
  return (
    <div
      ref={view}
      className={`marking-radio-button ${gate.isRefusing ? 'marking-radio-button--refusing' : ''}`}
    >
      {choice('全对', questionScore, isRight, yes)}
      {choice('全错', '0', isWrong, isWrong ? 'no_select' : 'no_normal')}
    </div>
  )
})
