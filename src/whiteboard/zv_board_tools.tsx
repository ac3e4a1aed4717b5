/*
 * Shows the buttons in the corner of the board. ZVBoardTools follows the selected click mark: its
 * step and delete buttons are there only while a mark is selected, and they act through
 * clickMarks. BoardTools is the frame around them, which needs no controller and keeps the button
 * to the scan in place.
 */
import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { ZVSingleBtn } from '../kit/buttons/zv_single_btn'
import { OwnPicture } from '../kit/frame/own_picture'
import type { ZVBoardController } from './zv_board_controller'
import './zv_board_tools.css'

/** The buttons on the board: the uncropped scan, and what can be done with the selected mark. */
export const ZVBoardTools = observer(function ZVBoardTools(props: {
  controller: ZVBoardController
}) {
  const { controller } = props
  const { clickMarks } = controller
  // The handlers below hold on to this mark, and don't look the selection up again when pressed.
  const { selected } = clickMarks
  // scanCallback is looked up at the press, so without one the button does nothing.
  return (
    <BoardTools preview={() => controller.scanCallback?.()}>
      {selected && (
        <>
          <div className="zv-board-tools__steps">
            <Tool
              label="加一分"
              picture="icon_add"
              callBack={() => clickMarks.handleClickToolEvent(selected, 1)}
            />
            <Tool
              label="减一分"
              picture="icon_sub"
              callBack={
                selected.canLower ? () => clickMarks.handleClickToolEvent(selected, -1) : undefined
              }
            />
          </div>
          <Tool label="删除" picture="board_delete" callBack={() => clickMarks.remove(selected)} />
        </>
      )}
    </BoardTools>
  )
})

/** The corner of a board: the button to the scan, and below it any others. */
export function BoardTools({ preview, children }: { preview: () => void; children?: ReactNode }) {
  return (
    <div className="zv-board-tools">
      {children}
      <Tool label="查看原图" picture="icon_scan" callBack={preview} />
    </div>
  )
}

interface ToolProps {
  label: string
  /**
   * The file name without folder and ending: icon_add becomes images/icon_add.svg.
   */
  picture: string
  /**
   * Undefined while the action isn't possible, as for a mark that can't be lowered.
   */
  callBack: (() => void) | undefined
}

function Tool({ label, picture, callBack }: ToolProps) {
  return (
    <ZVSingleBtn label={label} callBack={callBack} className="zv-board-tools__button">
      <OwnPicture src={`images/${picture}.svg`} alt="" width={20} height={20} />
    </ZVSingleBtn>
  )
}
