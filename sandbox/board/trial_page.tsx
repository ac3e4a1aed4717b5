/*
 * Holds what the trial pages of both boards have in common: the frame with tools and board, the
 * selects, the playing of recorded hands, and the opening of an exported picture. A page calls
 * `showTrialPage` once with its parts and its handles for the benchmark. Hands are played as
 * pointer events sent to the board's element, so they take the same way through the board's
 * listeners as real input.
 */
import { type ReactNode, StrictMode } from 'react'
import { createRoot } from 'react-dom/client'
import type { QorInteractiveViewer } from '../../src/board/qor_interactive_viewer'
import { ZVToastView } from '../../src/kit/feedback/zv_toast_view'
import { type HandEvent, hands, writeDigit } from '../../src/testing/recorded_hands'
import './board_page.css'

/** What the benchmark takes either board by. */
export interface BenchWindow {
  bench: {
    /** Completes when the answer is on the board. */
    show(answer: string): Promise<void>
    setPen(isDrawing: boolean): void
    undo(): void
    viewer(): QorInteractiveViewer
  }
}

export function showTrialPage(
  tools: ReactNode,
  board: ReactNode,
  bench: BenchWindow['bench'],
): void {
  Object.assign(window, { bench })
  const place = document.querySelector('#app')
  if (!place) throw new Error('The page has no place for the board.')
  createRoot(place).render(
    <StrictMode>
      <div className="board-page">
        {tools}
        <div className="board-page__board">{board}</div>
      </div>
      <ZVToastView />
    </StrictMode>,
  )
}

interface ChoiceProps {
  label: string
  values: readonly string[]
  start?: string
  choose: (value: string) => void
}

/**
 * The select keeps its own value after `start`. Choosing the same option again causes no change
 * event, so to repeat a hand another option has to be chosen in between. An empty value shows the
 * label.
 */
export function Choice({ label, values, start, choose }: ChoiceProps) {
  return (
    <select
      aria-label={label}
      defaultValue={start}
      onChange={(event) => choose(event.target.value)}
    >
      {values.map((value) => (
        <option key={value} value={value}>
          {value || label}
        </option>
      ))}
    </select>
  )
}

/** The recorded hands that the tests use too. */
export function Hands() {
  return (
    <Choice label="hands" values={['', 'digits', ...Object.keys(hands)]} choose={playOnBoard} />
  )
}

/** Writes all digits in rows, each faster than the one above it, or plays a hand as it was. */
function playOnBoard(name: string): void {
  // Matches by the end of the class attribute, so the view's class has to stand last in it. The
  // search stays inside the board's place.
  const view = document.querySelector<HTMLElement>('.board-page__board [class$="__view"]')
  if (!view) return
  // the browser knows nothing of these pointers
  view.setPointerCapture = () => {}
  // Recorded points count from the corner of the view, events from that of the window: with the
  // view at left 20, x 100 becomes 120.
  const { left, top } = view.getBoundingClientRect()
  const play = ({ type, id: pointerId, kind: pointerType, point, size }: HandEvent) => {
    const [clientX, clientY] = [left + point.x, top + point.y]
    const contact = { pointerId, pointerType, width: size, height: size }
    const place = { clientX, clientY, button: 0, buttons: type === 'up' ? 0 : 1, bubbles: true }
    view.dispatchEvent(new PointerEvent(`pointer${type}`, { ...contact, ...place }))
  }
  // Digits are sent all at once, without regard to time; a recorded hand is spread out by timers
  // at its own times. The empty name plays neither.
  for (const event of name === 'digits' ? digits() : []) play(event)
  for (const event of hands[name] ?? []) setTimeout(() => play(event), event.time)
}

/**
 * A window 1100 wide gives digits 72 high, 100 apart from x 50 to 950, in rows at y 40, 148, 256
 * and 364. Below a width of 1008 the height shrinks with the window.
 */
function digits(): HandEvent[] {
  const [height, across] = [Math.min(72, innerWidth / 14), innerWidth / 11]
  return [1, 4, 8, 12].flatMap((spacing, row) =>
    Array.from({ length: 10 }, (_, digit) => {
      const at = { x: across * (digit + 0.5), y: 40 + 1.5 * height * row }
      return writeDigit(digit, { spacing, height, at })
    }).flat(),
  )
}

export function openPicture(png: Uint8Array | undefined): void {
  if (png) open(URL.createObjectURL(new Blob([new Uint8Array(png)], { type: 'image/png' })))
}
