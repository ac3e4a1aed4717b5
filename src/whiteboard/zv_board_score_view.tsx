import { useDrag } from '@use-gesture/react'
import { observer } from 'mobx-react-lite'
import { ignoreClick } from '../kit/buttons/ignore_click'
import { tapSlip } from '../kit/buttons/tap_slip'
import type { ZVBoardClickTrace } from './zv_board_click_trace'
import type { ZVBoardController } from './zv_board_controller'
import type { ZVBoardImageModel } from './zv_board_image_model'
import './zv_board_score_view.css'

interface ZVBoardScoreViewProps {
  trace: ZVBoardClickTrace
  image: ZVBoardImageModel
  controller: ZVBoardController
  /** Image pixels for each logical pixel while the page is not magnified. */
  cof: number
}

/** One click mark: a tap selects it, a drag moves it. It is laid out in image pixels. */
export const ZVBoardScoreView = observer(function ZVBoardScoreView(props: ZVBoardScoreViewProps) {
  const { trace, image, controller, cof } = props
  const bind = useDrag<PointerEvent>(
    ({ xy: [x, y], initial: [startX, startY], first, last, memo }) => {
      const start: { x: number; y: number } = first ? { x: trace.x, y: trace.y } : memo
      // from where the drag began, so that slow steps add up
      const pixels = cof / controller.viewer.place.scale
      trace.moveTo(
        { x: start.x + (x - startX) * pixels, y: start.y + (y - startY) * pixels },
        image,
      )
      if (last) ignoreClick()
      return start
    },
    { threshold: tapSlip },
  )
  return (
    <button
      type="button"
      className={`zv-board-score-view ${trace.isSelected ? 'zv-board-score-view--selected' : ''}`}
      style={{ left: trace.x, top: trace.y }}
      aria-pressed={trace.isSelected}
      onClick={() => controller.clickMarks.select(trace)}
      {...bind()}
    >
      {trace.text}
    </button>
  )
})
