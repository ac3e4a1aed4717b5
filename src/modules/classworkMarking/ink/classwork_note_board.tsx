/*
 * Shows the board that the controller holds for the wanted answer, and nothing while there is
 * none. Until that board has sheets, a cover stands in their place and offers a retry or going on
 * without what is lost; then the pictures lie there with the red strokes over them. The inner
 * component is keyed by the board, so another board gets fresh effects. Those tell the note board
 * which gesture applies and call the board's `fit`, which makes it `ready` and ends the busy
 * state.
 */
import { compareStructural, reaction } from 'mobx'
import { observer } from 'mobx-react-lite'
import { use, useLayoutEffect } from 'react'
import type { Size } from '../../../board/board_geometry'
import { FloatingCornerContext } from '../../../board/floating_corner'
import { BoardCover, BoardNote, missingText } from '../../../board/board_views'
import { useLayerSignal } from '../../../kit/navigation/zv_navigator_view'
import { askWithoutPicture } from '../../../marking/controls/answers/ask_without_picture'
import { QorStuNoteBoard } from '../../../noteboard/qor_stu_note_board'
import { BoardTools } from '../../../whiteboard/zv_board_tools'
import type { ClassworkNoteBoardController } from './classwork_note_board_controller'
import type { ClassworkNoteBoardState } from './classwork_note_board_state'
import './classwork_note_board.css'

interface ClassworkNoteBoardProps {
  controller: ClassworkNoteBoardController
  /** What the button in the corner does. */
  preview: () => void
}

/** The answer's pictures under the teacher's red ink. It fills its place. */
export const ClassworkNoteBoard = observer(function ClassworkNoteBoard(
  props: ClassworkNoteBoardProps,
) {
  const { controller, preview } = props
  const { board, isDrawing, isReady } = controller
  const signal = useLayerSignal()
  if (!board) return null
  const { sheets, missing, imageCount, isInkMissing } = board
  // Lost ink is named only when no picture is missing: with one of three pictures gone as well,
  // the text speaks of the pictures.
  const lostInk = isInkMissing ? '批注无法加载' : undefined
  const lack = missing.length > 0 ? missingText(missing, imageCount) : lostInk
  const retry = () => controller.retry()
  const goWithout = () =>
    void controller.goWithoutMissing(() =>
      askWithoutPicture(signal, missing.length > 0 ? undefined : lostInk),
    )
  return (
    <>
      <div className="classwork-note-board" role="group" aria-label="作答" aria-busy={!isReady}>
        {sheets ? (
          <>
            <Sheets key={board.key} board={board} size={sheets.size} isDrawing={isDrawing} />
            {lack && <BoardNote retry={retry}>{lack}，暂不能批注</BoardNote>}
          </>
        ) : (
          <BoardCover
            status={board.status === 'failed' ? 'failed' : 'loading'}
            retry={retry}
            retryText="加载失败，点击重试"
            tip={imageCount > 1 || lack === lostInk ? lack : undefined}
            goWithout={lack ? goWithout : undefined}
          />
        )}
      </div>
      <BoardTools preview={preview} />
    </>
  )
})

interface SheetsProps {
  board: ClassworkNoteBoardState
  size: Size
  isDrawing: boolean
}

const Sheets = observer(function Sheets({ board, size, isDrawing }: SheetsProps) {
  const { noteBoard } = board
  const floating = use(FloatingCornerContext)
  // A finger draws only on a board that has all its pictures and its ink; otherwise it just moves
  // them, even while drawing is switched on.
  const gesterType = isDrawing && board.isComplete ? 'touch' : 'panOnly'
  useLayoutEffect(() => noteBoard.set({ gesterType }), [noteBoard, gesterType])
  // Fits at once, and again when the view changes in value. An equal view in a new object must not
  // count, since `fit` resets scale and shift and would undo the user's zoom.
  useLayoutEffect(
    () =>
      reaction(
        () => noteBoard.frame?.view,
        () => board.fit(),
        { fireImmediately: true, equals: compareStructural },
      ),
    [board, noteBoard],
  )
  return (
    <QorStuNoteBoard
      controller={noteBoard}
      {...size}
      lineColor={0xffcb1a1a}
      lineWidth={2}
      gesterType={gesterType}
      minScale={0.5}
      maxScale={3}
      allowScaleBelowViewport
      floating={floating.size}
    />
  )
})
