import { observer } from 'mobx-react-lite'
import { ZVInkWell } from '../../../kit/buttons/zv_ink_well'
import { isSameScore } from '../scores/score_text'
import type { MarkingGate } from '../marking_gate'
import './marking_radio_button.css'

interface MarkingRadioButtonProps {
  /** Empty: not scored yet. */
  score: string
  questionScore: string
  gate: MarkingGate
  /** Its name among the controls of the screen. */
  control: string
  /** The student is selected before the gate is asked about the answer. */
  select: () => void
  /** Absent: the answer takes no score. */
  callBack: ((score: string) => void) | undefined
}

/** Gives full marks or none with one tap. */
export const MarkingRadioButton = observer(function MarkingRadioButton(
  props: MarkingRadioButtonProps,
) {
  const { score, questionScore, gate, control, select, callBack } = props
  const isWrong = isSameScore(score, '0')
  const isRight = !isWrong && isSameScore(score, questionScore)
  const yes = isRight ? 'yes_select' : score && !isWrong ? 'yesAndno_select' : 'yes_normal'
  const tapOf = (given: string) => {
    const name = `${control} ${given}`
    if (!callBack || gate.isResting(name)) return undefined
    return () => {
      select()
      gate.tap(name, () => callBack(given))
    }
  }
  return (
    <div className="marking-radio-button">
      <ZVInkWell label="全对" pressed={isRight} clickGap={0} callBack={tapOf(questionScore)}>
        <img src={`images/${yes}.svg`} alt="" width={30} height={30} />
      </ZVInkWell>
      <ZVInkWell label="全错" pressed={isWrong} clickGap={0} callBack={tapOf('0')}>
        <img
          src={`images/${isWrong ? 'no_select' : 'no_normal'}.svg`}
          alt=""
          width={30}
          height={30}
        />
      </ZVInkWell>
    </div>
  )
})
