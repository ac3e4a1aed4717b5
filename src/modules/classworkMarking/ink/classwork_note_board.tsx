import { reaction } from 'mobx'
import { observer } from 'mobx-react-lite'
import { useLayoutEffect } from 'react'
import type { Size } from '../../../board/board_geometry'
import { BoardCover } from '../../../board/board_views'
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
  const { board, isDrawing, isReady } = props.controller
  if (!board) return null
  return (
    <>
      <div className="classwork-note-board" role="group" aria-label="作答" aria-busy={!isReady}>
        {board.sheets ? (
          <Sheets key={board.key} board={board} size={board.sheets.size} isDrawing={isDrawing} />
        ) : (
          <BoardCover
            status={board.status === 'failed' ? 'failed' : 'loading'}
            retry={() => void board.load()}
            retryText="加载失败，点击重试"
          />
        )}
      </div>
      <BoardTools preview={props.preview} />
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
  const gesterType = isDrawing ? 'touch' : 'panOnly'
  useLayoutEffect(() => noteBoard.set({ gesterType }), [noteBoard, gesterType])
  // the frame is another only when the view's size is, or the limits that follow from it
  useLayoutEffect(
    () =>
      reaction(
        () => noteBoard.frame,
        () => board.fit(),
        { fireImmediately: true },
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
      minScale={Math.min(board.containScale(noteBoard.frame?.view ?? size), 0.5)}
      maxScale={3}
      allowScaleBelowViewport
    />
  )
})
