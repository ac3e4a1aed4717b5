import type { MarkingGate } from '../marking_gate'
import { MarkingGateButton } from '../marking_gate_button'
import type { MarkingScoreBoardKey, MarkingScoreBoardNotify } from './marking_score_board_notify'
import { MarkingScoreKeys } from './marking_score_keys'
import './marking_score_board.css'

interface MarkingScoreBoardProps {
  notify: MarkingScoreBoardNotify
  gate: MarkingGate
  /** "finish" confirms the score, and the next item is up; "submit" submits. */
  submitKey: 'submit' | 'finish'
  canSubmit: boolean
  /** What the item has already. It is submitted when nothing was typed. */
  savedScore: string
  /** The other keys only change the score. */
  callBack: (score: string, key: MarkingScoreBoardKey | 'submit' | 'finish') => void
}

/** The keypad on which the score of the current item is typed. */
export function MarkingScoreBoard(props: MarkingScoreBoardProps) {
  const { notify, gate, submitKey, canSubmit, savedScore, callBack } = props
  const type = (key: MarkingScoreBoardKey) => {
    const score = notify.tapKey(key)
    if (score !== undefined) callBack(score, key)
  }
  const submit = () => {
    const score = canSubmit ? notify.tapSubmit(savedScore) : undefined
    if (score !== undefined) callBack(score, submitKey)
  }
  return (
    <MarkingScoreKeys notify={notify} gate={gate} type={type}>
      <MarkingGateButton
        gate={gate}
        submits
        callBack={canSubmit ? submit : undefined}
        className="marking-score-board__submit"
      >
        {submitKey === 'submit' ? '提交' : '确定'}
      </MarkingGateButton>
    </MarkingScoreKeys>
  )
}
