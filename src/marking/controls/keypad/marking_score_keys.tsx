import { observer } from 'mobx-react-lite'
import type { PointerEvent, ReactNode } from 'react'
import type { MarkingScoreBoardKey, MarkingScoreBoardNotify } from './marking_score_board_notify'
import type { MarkingGate } from '../marking_gate'
import { MarkingGateGroup } from '../marking_gate_group'
import './marking_score_keys.css'

const digits = ['0', '1', '2', '3', '4', '5', '6', '7', '8', '9'] as const

interface MarkingScoreKeysProps {
  notify: MarkingScoreBoardNotify
  gate: MarkingGate
  type: (key: MarkingScoreBoardKey) => void
  /** The key that submits. */
  children: ReactNode
}

/** The typed score above the keys to type it with. */
export const MarkingScoreKeys = observer(function MarkingScoreKeys(props: MarkingScoreKeysProps) {
  const { notify, gate, type, children } = props
  const scoreKey = (key: MarkingScoreBoardKey, label: string = key, hasUse = true) => (
    <ScoreKey
      key={key}
      label={label}
      press={hasUse ? () => gate.tap(() => type(key), { act: notify.actOf(key) }) : undefined}
    />
  )
  return (
    <MarkingGateGroup gate={gate} label="打分板" className="marking-score-keys">
      <TypedScore notify={notify} />
      {scoreKey('maxScore', '满分')}
      {scoreKey('.5', '.5', notify.takesHalf)}
      {digits.map((digit) => scoreKey(digit))}
      {scoreKey('clear', '清空')}
      {children}
    </MarkingGateGroup>
  )
})

const TypedScore = observer(function TypedScore({ notify }: { notify: MarkingScoreBoardNotify }) {
  return (
    <output className="marking-score-keys__typed" aria-label="得分">
      {notify.typed}
    </output>
  )
})

interface ScoreKeyProps {
  label: string
  press: (() => void) | undefined
}

/** Acts when it is touched, not when it is let go: two thumbs type faster than a tap is over. */
function ScoreKey({ label, press }: ScoreKeyProps) {
  return (
    <button
      type="button"
      className={`marking-score-keys__key ${label.length > 1 ? 'marking-score-keys__key--word' : ''}`}
      disabled={!press}
      onPointerDown={(event) => isMainButton(event) && press?.()}
      // what the score has brought up under the finger must not take the rest of the tap
      onTouchEnd={(event) => event.preventDefault()}
      onMouseDown={(event) => event.preventDefault()}
      // pressed by a keyboard or a screen reader
      onClick={({ detail }) => detail === 0 && press?.()}
    >
      {label}
    </button>
  )
}

function isMainButton({ button }: PointerEvent): boolean {
  return button === 0
}
