/*
 * Draws the score keypad and takes input from two sources, taps on its keys and the hardware
 * keyboard. Both use the same two paths, one for keys that change the score and one for
 * submitting, through a state object that is kept from render to render. That object returns the
 * resulting score or undefined, and undefined ends the press without calling back.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useEffectEvent, useState } from 'react'
import { ZVLoading } from '../kit/zv_loading'
import { zvNavigator } from '../kit/zv_navigator'
import { useLayer } from '../kit/zv_navigator_view'
import { ZVSingleBtn } from '../kit/zv_single_btn'
import { useMarking } from './marking_context'
import { MarkingScoreBoardState } from './marking_score_board_state'
import { MarkingScoreKeys } from './marking_score_keys'
import type { MarkingScoreBoardKey } from './models/marking_score_board_notify'

interface MarkingScoreBoardProps {
  /** "finish" confirms the score, "submit" submits the group; other keys only change the score. */
  callBack: (score: string, key: MarkingScoreBoardKey | 'submit' | 'finish') => void
}

/** The keypad on which the score of the current item is typed. */
export function MarkingScoreBoard({ callBack }: MarkingScoreBoardProps) {
  const marking = useMarking()
  const [state] = useState(() => new MarkingScoreBoardState(marking))
  const type = (key: MarkingScoreBoardKey) => {
    const score = state.tapKey(key)
    if (score !== undefined) callBack(score, key)
  }
  const submit = () => {
    // Read before the tap is handled, so that the callback gets the key that applied when the
    // press came.
    const { submitKey } = state
    const score = state.tapSubmit()
    if (score !== undefined) callBack(score, submitKey)
  }
  useHardwareKeys((key) => (key === 'submit' ? submit() : type(key)))
  return (
    <MarkingScoreKeys notify={marking.scoreBoardNotify} type={type}>
      <SubmitKey state={state} submit={submit} />
    </MarkingScoreKeys>
  )
}

/**
 * Observes the state on its own, so that a change of the submit key or its availability redraws
 * this button without the whole keypad.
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

type TypingKey = MarkingScoreBoardKey | 'submit'

const hardwareKeys: Readonly<Record<string, TypingKey>> = {
  ...Object.fromEntries('0123456789'.split('').map((digit) => [digit, digit as TypingKey])),
  '.': '.5',
  Backspace: 'clear',
  Enter: 'submit',
}

/** A keyboard types too, as long as nothing lies over the screen and no button has the focus. */
function useHardwareKeys(press: (key: TypingKey) => void): void {
  const layer = useLayer()
  // Sees the handler and layer of the latest render, although the listener is added only once per
  // mount. A held key counts once, and Enter on a focused button is left to that button's own
  // click.
  const pressKey = useEffectEvent(({ key, repeat, target }: KeyboardEvent) => {
    const typed = hardwareKeys[key]
    const isFree = layer === zvNavigator.top && !ZVLoading.visible
    if (typed && !repeat && isFree && !(target instanceof HTMLButtonElement)) press(typed)
  })
  useEffect(() => {
    const listen = (event: KeyboardEvent) => pressKey(event)
    window.addEventListener('keydown', listen)
    return () => window.removeEventListener('keydown', listen)
  }, [])
}
