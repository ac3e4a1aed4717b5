/*
 * Connects the keypad's keys to the state that judges them and passes accepted scores to callBack.
 * Number keys and the submit key take separate paths through MarkingScoreBoardState, and on both
 * an undefined score means that callBack is not called. Saving the score is left to the caller.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { ZVSingleBtn } from '../../kit/buttons/zv_single_btn'
import { useMarking } from '../pages/marking_context'
import { MarkingScoreBoardState } from './marking_score_board_state'
import { MarkingScoreKeys } from './marking_score_keys'
import type { MarkingScoreBoardKey } from '../models/marking_score_board_notify'

interface MarkingScoreBoardProps {
  /** "finish" confirms the score, "submit" submits the group; other keys only change the score. */
  callBack: (score: string, key: MarkingScoreBoardKey | 'submit' | 'finish') => void
}

/** The keypad on which the score of the current item is typed. */
export function MarkingScoreBoard({ callBack }: MarkingScoreBoardProps) {
  const marking = useMarking()
  // Made once per mount, because it holds the click gap that must outlast a redraw.
  const [state] = useState(() => new MarkingScoreBoardState(marking))
  const type = (key: MarkingScoreBoardKey) => {
    const score = state.tapKey(key)
    if (score !== undefined) callBack(score, key)
  }
  const submit = () => {
    // The same getter labels the key, so callBack hears what the teacher saw on it.
    const { submitKey } = state
    const score = state.tapSubmit()
    if (score !== undefined) callBack(score, submitKey)
  }
  return (
    <MarkingScoreKeys notify={marking.scoreBoardNotify} type={type} submit={submit}>
      <SubmitKey state={state} submit={submit} />
    </MarkingScoreKeys>
  )
}

/**
 * An observer of its own, so that a change of canSubmit redraws this key and not the board. Its
 * clickGap of 0 leaves repeated taps to tapSubmit.
 */
const SubmitKey = observer(function SubmitKey(props: {
  state: MarkingScoreBoardState
  submit: () => void
}) {
  const { submitKey, canSubmit } = props.state
  return (
    <ZVSingleBtn
      callBack={canSubmit ? props.submit : undefined}
      clickGap={0}
      className="marking-score-keys__submit"
    >
      {submitKey === 'submit' ? '提交' : '确定'}
    </ZVSingleBtn>
  )
})
