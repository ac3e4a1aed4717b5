/*
 * Mounts the answer board with a bar of tools and puts the first sample answer on it. One
 * controller, made when the module loads, is shared by the tools, the board and the handles on the
 * window, so a click, a test and a benchmark all act on the same state. Answers reach it through
 * `showAnswer`. The fit is different: it is read from the address once, and choosing another one
 * loads the page anew.
 */
import { when } from 'mobx'
import { observer } from 'mobx-react-lite'
import '../../src/kit/theme.css'
import { ZVBoardController } from '../../src/whiteboard/zv_board_controller'
import type { ZVBoardImageFixType } from '../../src/whiteboard/zv_board_layout'
import { ZVStrokeFile } from '../../src/whiteboard/zv_stroke_file'
import { ZVWhiteBoard } from '../../src/whiteboard/zv_white_board'
import { answers } from './board_answers'
import { Choice, Hands, openPicture, showTrialPage } from './trial_page'

/** What tests take the board by. */
export interface BoardWindow {
  board: ZVBoardController
  strokeFile: typeof ZVStrokeFile
  showAnswer: (name: string) => void
}

const board = new ZVBoardController()
board.scanCallback = () => board.initScaleAndTranslate()
board.questionScore = '5'
// `showAnswer` can be handed out above its definition because function declarations are hoisted.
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
      <Hands />
      <Choice label="click" values={['', '+1', '+2', '+0.5', '-1', '-0.5']} choose={chooseClick} />
      <button type="button" onClick={() => void board.exportImage().then(openPicture)}>
        export
      </button>
    </div>
  )
})

/**
 * A name that is not in the table leaves the board as it is. The answer goes along whole as the
 * second argument, which carries its strokes and click marks.
 */
function showAnswer(name: string): void {
  const answer = answers[name]
  if (answer) board.changeImageData(answer.imageUrls, answer)
}

/**
 * '+0.5' becomes an addition and '-1' a subtraction. The empty text has to be tested first, or it
 * would fall through to subtraction.
 */
function chooseClick(value: string): void {
  board.clickText = value
  board.clickType = value === '' ? 'none' : value.startsWith('+') ? 'addition' : 'subtraction'
}

showTrialPage(
  <Tools />,
  <ZVWhiteBoard
    controller={board}
    fixType={fixType as ZVBoardImageFixType}
    showTools
    lineColor="#cb1a1a"
  />,
  {
    // The answer is handed over before the wait begins, since `when` resolves at once if its
    // condition already holds. Any state other than 'loading' ends the wait, so a failed load does
    // too.
    show: (name) => {
      showAnswer(name)
      return when(() => board.loadState !== 'loading')
    },
    setPen: (isDrawing) => board.startDrawing(isDrawing),
    undo: () => board.withdrawLastTrace(),
    viewer: () => board.viewer,
  },
)
// The same key order fills the select, so the first answer matches the option that the select
// shows at the start.
showAnswer(Object.keys(answers)[0] ?? '')
