import { observer } from 'mobx-react-lite'
import type { QorId } from '../../../json/qor_json'
import { ZVInkWell } from '../../../kit/buttons/zv_ink_well'
import { OwnPicture } from '../../../kit/frame/own_picture'
import { isSameScore } from '../scores/score_text'
import type { MarkingGate } from '../marking_gate'
import { IdleTouch } from '../marking_gate_button'
import './marking_radio_button.css'

interface MarkingRadioButtonProps {
  /** Empty: not scored yet. */
  score: string
  questionScore: string
  gate: MarkingGate
  answerId: QorId
  /** The student is selected before the gate is asked about the answer. */
  select: () => void
  /** Absent: the answer takes no score. */
  callBack: ((score: string) => void) | undefined
}

/** Gives full marks or none with one tap. */
export const MarkingRadioButton = observer(function MarkingRadioButton(
  props: MarkingRadioButtonProps,
) {
  const { score, questionScore, gate, answerId, select, callBack } = props
  const isWrong = isSameScore(score, '0')
  const isRight = !isWrong && isSameScore(score, questionScore)
  const yes = isRight ? 'yes_select' : score && !isWrong ? 'yesAndno_select' : 'yes_normal'
  const choice = (label: string, given: string, pressed: boolean, image: string) => {
    const tap = () => {
      select()
      gate.tap(() => callBack?.(given))
    }
    const takesTap = callBack && !gate.isResting
    return (
      <IdleTouch hear={takesTap ? undefined : () => gate.refuseFor(answerId, select)}>
        <ZVInkWell
          label={label}
          pressed={pressed}
          clickGap={0}
          callBack={takesTap ? tap : undefined}
        >
          <OwnPicture src={`images/${image}.svg`} alt="" width={30} height={30} />
        </ZVInkWell>
      </IdleTouch>
    )
  }
  return (
    <div className="marking-radio-button">
      {choice('全对', questionScore, isRight, yes)}
      {choice('全错', '0', isWrong, isWrong ? 'no_select' : 'no_normal')}
    </div>
  )
})
