/*
 * Lists a student's answers beside a whiteboard and lets the user pick the one whose pictures
 * should be used. The picked index is the only thing kept in React state, and the answer itself is
 * looked up from it on every render. A pick moves the index and gives the board new pictures.
 * Confirming closes the sheet and hands the picked answer's urls and mission detail id to the
 * caller, which does whatever replacing is needed, as nothing is sent from here.
 */
import { useState } from 'react'
import type { QorId } from '../../../json/qor_json'
import { ZVConfirmBar } from '../../../kit/sheets/zv_confirm_bar'
import { useLayer } from '../../../kit/navigation/zv_navigator_view'
import { ZVBoardController } from '../../../whiteboard/zv_board_controller'
import { ZVWhiteBoard } from '../../../whiteboard/zv_white_board'
import { splitImageUrls, type StuQuestionRecord } from '../../models/stu_question_info'
import { MarkingCommonPicker } from '../../controls/sheets/marking_common_picker'
import './exception_swap_pic.css'

interface ExceptionSwapPicProps {
  /** All answers of the student. */
  dataSource: readonly StuQuestionRecord[]
  /** The question whose answer is on the board. */
  currentQuestionId: QorId
  /** Told the pictures and the id of the answer that has the right ones. */
  callback: (imgUrls: string, missionDetailId: QorId) => void
}

/** The sheet in which the pictures of a problem paper are replaced by those of another answer. */
export function ExceptionSwapPic(props: ExceptionSwapPicProps) {
  const { dataSource, currentQuestionId, callback } = props
  const layer = useLayer()
  const [board] = useState(() => new ZVBoardController())
  // Gives -1 when no record has the current question. `dataSource[-1]` is then undefined, so no
  // row is marked, the board gets no urls and the confirm bar gets no handler until a row is
  // clicked.
  const [chosenIndex, setChosenIndex] = useState(() =>
    dataSource.findIndex(({ questionId }) => questionId === currentQuestionId),
  )
  const chosen = dataSource[chosenIndex]
  // The index drives the marked row and the confirm handler, while the controller is told of the
  // new pictures directly. Both must come from the same answer, or the user would confirm pictures
  // other than those on the board.
  const choose = (answer: StuQuestionRecord, index: number) => {
    setChosenIndex(index)
    board.changeImageData(splitImageUrls(answer.stuAnswerImgUrl))
  }
  // Stays undefined while nothing is chosen. The callback receives the url string as the record
  // holds it, not the list that was split for the board.
  const confirm =
    chosen &&
    (() => {
      layer.close()
      callback(chosen.stuAnswerImgUrl, chosen.markingMissionDetailId)
    })
  return (
    <MarkingCommonPicker title="置换图片">
      <div className="exception-swap-pic">
        <div className="exception-swap-pic__questions">
          <div className="exception-swap-pic__head">题号</div>
          {dataSource.map((answer, index) => (
            <button
              key={index}
              type="button"
              className="exception-swap-pic__question"
              aria-current={index === chosenIndex}
              onClick={() => choose(answer, index)}
            >
              {answer.seqName}
              {index === chosenIndex && (
                <img src="images/ic_pic_selected.svg" alt="" width={16} height={16} />
              )}
            </button>
          ))}
        </div>
        <div className="exception-swap-pic__board">
          <ZVWhiteBoard
            controller={board}
            fixType="maxCofFirst"
            imageUrls={chosen && splitImageUrls(chosen.stuAnswerImgUrl)}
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
