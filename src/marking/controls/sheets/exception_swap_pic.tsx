import { useState } from 'react'
import type { QorId } from '../../../json/qor_json'
import { ZVConfirmBar } from '../../../kit/sheets/zv_confirm_bar'
import { useScreenState } from '../../../kit/life/use_screen_state'
import { useLayer } from '../../../kit/navigation/zv_navigator_view'
import { ZVPopupList } from '../../../kit/sheets/zv_popup_list'
import { OwnPicture } from '../../../kit/frame/own_picture'
import { ZVBoardController } from '../../../whiteboard/zv_board_controller'
import { ZVWhiteBoard } from '../../../whiteboard/zv_white_board'
import { MarkingCommonPicker } from './marking_common_picker'
import './exception_swap_pic.css'

export interface SwapAnswer {
  /** Of its question. */
  name: string
  id: QorId
  imageUrls: readonly string[]
}

interface ExceptionSwapPicProps {
  /** All answers of the student. */
  dataSource: readonly SwapAnswer[]
  /** The one whose question is being marked. */
  currentIndex: number
  /** Told the answer that has the right pictures. */
  callback: (chosen: SwapAnswer) => void
}

/** The sheet in which the pictures of a problem paper are replaced by those of another answer. */
export function ExceptionSwapPic(props: ExceptionSwapPicProps) {
  const { dataSource, currentIndex, callback } = props
  const layer = useLayer()
  const board = useScreenState(() => new ZVBoardController())
  const [chosenIndex, setChosenIndex] = useState(currentIndex)
  const chosen = dataSource[chosenIndex]
  const choose = (answer: SwapAnswer, index: number) => {
    setChosenIndex(index)
    board.changeImageData(answer.imageUrls)
  }
  const confirm =
    chosen &&
    (() => {
      layer.close()
      callback(chosen)
    })
  return (
    <MarkingCommonPicker title="置换图片">
      <div className="exception-swap-pic">
        <ZVPopupList choice={currentIndex} className="exception-swap-pic__questions">
          <div className="exception-swap-pic__head">题号</div>
          {dataSource.map((answer, index) => (
            <button
              key={index}
              type="button"
              className="exception-swap-pic__question"
              aria-current={index === chosenIndex}
              onClick={() => choose(answer, index)}
            >
              {answer.name}
              {index === chosenIndex && (
                <OwnPicture src="images/ic_pic_selected.svg" alt="" width={16} height={16} />
              )}
            </button>
          ))}
        </ZVPopupList>
        <div className="exception-swap-pic__board">
          <ZVWhiteBoard
            controller={board}
            fixType="maxCofFirst"
            imageUrls={chosen?.imageUrls}
            showTools={false}
            bgColor="var(--light-bg-color)"
          />
        </div>
        <div className="exception-swap-pic__buttons">
          <ZVConfirmBar onConfirm={confirm} />
        </div>
      </div>
    </MarkingCommonPicker>
  )
}
