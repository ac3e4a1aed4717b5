import { observer } from 'mobx-react-lite'
import { StrictMode } from 'react'
import { createRoot } from 'react-dom/client'
import '../../src/kit/theme.css'
import { ZVToastView } from '../../src/kit/feedback/zv_toast_view'
import { ZVBoardController } from '../../src/whiteboard/zv_board_controller'
import type { ZVBoardImageFixType } from '../../src/whiteboard/zv_board_layout'
import { ZVStrokeFile } from '../../src/whiteboard/zv_stroke_file'
import { ZVWhiteBoard } from '../../src/whiteboard/zv_white_board'
import { answers } from './board_answers'
import './board_page.css'

/** What tests and the benchmark take the board by. */
export interface BoardWindow {
  board: ZVBoardController
  strokeFile: typeof ZVStrokeFile
  showAnswer: (name: string) => void
}

const board = new ZVBoardController()
board.scanCallback = () => board.initScaleAndTranslate()
board.questionScore = '5'
Object.assign(window, { board, strokeFile: ZVStrokeFile, showAnswer } satisfies BoardWindow)
const fixType = new URLSearchParams(location.search).get('fit') ?? 'portraitFirst'

const Tools = observer(function Tools() {
  return (
    <div className="board-page__tools">
      <select aria-label="answer" onChange={(event) => showAnswer(event.target.value)}>
        {Object.keys(answers).map((name) => (
          <option key={name}>{name}</option>
        ))}
      </select>
      <button
        type="button"
        aria-pressed={board.isDrawing}
        onClick={() => board.startDrawing(!board.isDrawing)}
      >
        pen
      </button>
      <button type="button" onClick={() => board.withdrawLastTrace()}>
        undo
      </button>
      <button
        type="button"
        onClick={() =>
          board.setAppendType(board.appendType === 'vertical' ? 'horizontal' : 'vertical')
        }
      >
        {board.appendType}
      </button>
      <Choice
        label="fit"
        values={['portraitFirst', 'maxCofFirst', 'minCofFirst']}
        start={fixType}
        choose={(fit) => location.replace(`?fit=${fit}`)}
      />
      <Choice label="click" values={['', '+1', '+2', '+0.5', '-1', '-0.5']} choose={chooseClick} />
      <button type="button" onClick={() => void openExport()}>
        export
      </button>
    </div>
  )
})

interface ChoiceProps {
  label: string
  values: readonly string[]
  start?: string
  choose: (value: string) => void
}

function Choice({ label, values, start, choose }: ChoiceProps) {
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

function showAnswer(name: string): void {
  const answer = answers[name]
  if (answer) board.changeImageData(answer.imageUrls, answer)
}

function chooseClick(value: string): void {
  board.clickText = value
  board.clickType = value === '' ? 'none' : value.startsWith('+') ? 'addition' : 'subtraction'
}

async function openExport(): Promise<void> {
  const file = await board.exportImage()
  if (file) open(URL.createObjectURL(new Blob([new Uint8Array(file)], { type: 'image/png' })))
}

const place = document.querySelector('#app')
if (!place) throw new Error('The page has no place for the board.')
createRoot(place).render(
  <StrictMode>
    <div className="board-page">
      <Tools />
      <div className="board-page__board">
        <ZVWhiteBoard
          controller={board}
          fixType={fixType as ZVBoardImageFixType}
          showTools
          lineColor="#cb1a1a"
        />
      </div>
    </div>
    <ZVToastView />
  </StrictMode>,
)
showAnswer(Object.keys(answers)[0] ?? '')
