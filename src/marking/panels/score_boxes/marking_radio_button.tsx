/*
 * Offers two buttons, all right and all wrong, and derives their look from the score passed in. It
 * keeps no state: a tap reports the full score or '0', and the caller must pass the new score
 * back.
 */
import { ZVInkWell } from '../../../kit/buttons/zv_ink_well'
import { isSameScore } from '../../manager/score_text'
import './marking_radio_button.css'

interface MarkingRadioButtonProps {
  /** Empty: not scored yet. */
  score: string
  questionScore: string
  callBack: (score: string) => void
}

/** Gives full marks or none with one tap. */
export function MarkingRadioButton({ score, questionScore, callBack }: MarkingRadioButtonProps) {
  const isWrong = isSameScore(score, '0')
  // Zero is checked first, so on an item worth 0 a score of '0' presses just the wrong button.
  const isRight = !isWrong && isSameScore(score, questionScore)
  // Partial marks, such as '1' of '2', get an image of their own while neither button is pressed.
  const yes = isRight ? 'yes_select' : score && !isWrong ? 'yesAndno_select' : 'yes_normal'
  return (
    <div className="marking-radio-button">
      <ZVInkWell
        label="全对"
        pressed={isRight}
        clickGap={0}
        callBack={() => callBack(questionScore)}
      >
        <img src={`images/${yes}.svg`} alt="" width={30} height={30} />
      </ZVInkWell>
      <ZVInkWell label="全错" pressed={isWrong} clickGap={0} callBack={() => callBack('0')}>
        <img
          src={`images/${isWrong ? 'no_select' : 'no_normal'}.svg`}
          alt=""
          width={30}
          height={30}
        />
      </ZVInkWell>
    </div>
  )
}
