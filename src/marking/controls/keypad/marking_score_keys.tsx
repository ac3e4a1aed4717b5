import { observer } from 'mobx-react-lite'
import {
  type PointerEvent,
  type ReactNode,
  type RefObject,
  useEffect,
  useEffectEvent,
  useRef,
} from 'react'
import type { MarkingScoreBoardKey, MarkingScoreBoardNotify } from './marking_score_board_notify'
import type { MarkingGate } from '../marking_gate'
import './marking_score_keys.css'

const digits = ['0', '1', '2', '3', '4', '5', '6', '7', '8', '9'] as const

interface MarkingScoreKeysProps {
  notify: MarkingScoreBoardNotify
  gate: MarkingGate
  type: (key: MarkingScoreBoardKey) => void
  submit: () => void
  /** The key that submits. */
  children: ReactNode
}

/** The typed score above the keys to type it with. */
export const MarkingScoreKeys = observer(function MarkingScoreKeys(props: MarkingScoreKeysProps) {
  const { notify, gate, type, submit, children } = props
  const view = useRef<HTMLDivElement>(null)
  const press = (key: MarkingScoreBoardKey) => gate.tap(`key ${key}`, () => type(key))
  const scoreKey = (key: MarkingScoreBoardKey, label: string = key, hasUse = true) => (
    <ScoreKey
      key={key}
      label={label}
      isResting={gate.isResting(`key ${key}`)}
      press={hasUse ? () => press(key) : undefined}
    />
  )
  useHardwareKeyboard(view, press, submit)
  return (
    <div
      ref={view}
      className="marking-score-keys"
      role="group"
      aria-label="打分板"
      aria-disabled={!gate.isOpen}
    >
      <TypedScore notify={notify} />
      {scoreKey('maxScore', '满分')}
      {scoreKey('.5', '.5', notify.takesHalf)}
      {digits.map((digit) => scoreKey(digit))}
      {scoreKey('clear', '清空')}
      {children}
    </div>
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
  isResting: boolean
  press: (() => void) | undefined
}

/** Acts when it is touched, not when it is let go: two thumbs type faster than a tap is over. */
function ScoreKey({ label, isResting, press }: ScoreKeyProps) {
  return (
    <button
      type="button"
      className={`marking-score-keys__key ${label.length > 1 ? 'marking-score-keys__key--word' : ''}`}
      disabled={!press}
      aria-disabled={isResting || undefined}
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

const hardwareKeys = new Map<string, MarkingScoreBoardKey>([
  ...digits.map((digit) => [digit, digit] as const),
  ['.', '.5'],
  ['Backspace', 'clear'],
])

/** A keyboard types what could be touched: nothing lies over the keypad. */
function useHardwareKeyboard(
  view: RefObject<HTMLElement | null>,
  type: (key: MarkingScoreBoardKey) => void,
  submit: () => void,
): void {
  const press = useEffectEvent((event: KeyboardEvent) => {
    // a button that has the focus takes the key itself
    if (event.repeat || event.target instanceof HTMLButtonElement || isCovered(view.current)) return
    const key = hardwareKeys.get(event.key)
    if (key) type(key)
    else if (event.key === 'Enter') submit()
  })
  useEffect(() => {
    const listen = (event: KeyboardEvent) => press(event)
    window.addEventListener('keydown', listen)
    return () => window.removeEventListener('keydown', listen)
  }, [])
}

function isCovered(view: HTMLElement | null): boolean {
  if (!view) return true
  const { left, right, top, bottom } = view.getBoundingClientRect()
  return !view.contains(document.elementFromPoint((left + right) / 2, (top + bottom) / 2))
}
