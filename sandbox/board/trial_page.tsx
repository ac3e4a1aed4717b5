import { type ReactNode, StrictMode } from 'react'
import { createRoot } from 'react-dom/client'
import type { QorInteractiveViewer } from '../../src/board/qor_interactive_viewer'
import { ZVToastView } from '../../src/kit/feedback/zv_toast_view'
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

export function openPicture(png: Uint8Array | undefined): void {
  if (png) open(URL.createObjectURL(new Blob([new Uint8Array(png)], { type: 'image/png' })))
}
