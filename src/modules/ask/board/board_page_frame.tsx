/*
 * Lays out what both board pages have in common: the navigation bar, the toolbar, and the board
 * with its hint and zoom display. The frame itself doesn't observe the state; the parts that must
 * follow it are small observers of their own, so that a zoom step or a first stroke redraws
 * little. The board is drawn in two passes, because its size depends on the measured area.
 * Everything the user does goes back to the page state, its bar or its zoom chip.
 */
import { observer } from 'mobx-react-lite'
import { useLayoutEffect, useRef, useState } from 'react'
import { measure } from '../../../board/board_canvas'
import type { Size } from '../../../board/board_geometry'
import { QorSafeStack } from '../../../common/page/qor_safe_stack'
import { QorCommonDefine } from '../../../common/qor_common_define'
import { ZVInkWell } from '../../../kit/buttons/zv_ink_well'
import { OwnPicture } from '../../../kit/frame/own_picture'
import { useNextScreens } from '../../../kit/navigation/next_screens'
import { QorStuNoteBoard } from '../../../noteboard/qor_stu_note_board'
import { StuNoteBoardBar } from './bar/stu_note_board_bar'
import { StuNoteBoardNavBar } from './bar/stu_note_board_nav_bar'
import { type BoardPageState, surroundings } from './board_page_state'
import './board_page_frame.css'

interface BoardPageFrameProps {
  state: BoardPageState
  title: string
  /** At both sides of the board's area. */
  margin: number
  /** The board's width in an area of this width. */
  widthIn: (areaWidth: number) => number
  /** So many upright sheets of paper, one below the other. */
  sheets: number
  /**
   * When left out, the navigation bar has no submit button.
   */
  submitHandle?: () => void
}

/** The view of both board pages. */
export function BoardPageFrame(props: BoardPageFrameProps) {
  const { state, title, margin, submitHandle } = props
  useNextScreens(true)
  // The button in the bar and the system's way back share this function, so both meet the same
  // refusal while a recording runs.
  const back = () => state.backAction()
  return (
    <QorSafeStack
      title={title}
      onWillPop={back}
      resizeInset={false}
      topBar={
        <StuNoteBoardNavBar
          notify={state.notify}
          title={title}
          backAction={back}
          submitHandle={submitHandle}
        />
      }
    >
      <div className="board-page">
        <StuNoteBoardBar
          state={state.bar}
          showAskImage={state.askUrls.length > 0}
          showAnswerImage={state.imageUrls.length > 0}
        />
        <div className="board-page__area" style={{ marginInline: margin }}>
          <Board {...props} />
          <Hint state={state} />
          <ZoomChip state={state} />
        </div>
      </div>
    </QorSafeStack>
  )
}

/**
 * Colour and width of the pen come from the bar, the rest of the drawing settings from the
 * controller. Since they are read in an observer, a choice in a menu reaches the board without a
 * further call.
 */
const Board = observer(function Board({ state, widthIn, sheets }: BoardPageFrameProps) {
  const { controller, bar } = state
  const place = useRef<HTMLDivElement>(null)
  const [area, setSize] = useState<Size>()
  // Runs once after the first layout, when the empty place exists and can be measured. What
  // `measure` returns is used as the effect's cleanup.
  useLayoutEffect(() => (place.current ? measure(place.current, { setSize }) : undefined), [])
  // Zero until the area is known, which keeps the board unmounted. `keptWidth` may return more
  // than was asked for: once there are strokes on a board 1200 wide, it stays 1200 in an area that
  // would give 700.
  const width = area ? state.keptWidth(widthIn(area.width)) : 0
  // 297 to 210 is the proportion of an upright A4 sheet. A width of 700 gives a height of 990 for
  // one sheet and 1980 for two.
  const height = width * (297 / 210) * sheets
  return (
    <div ref={place} className="board-page__board">
      {width > 0 && (
        <div style={{ maxHeight: height }}>
          <QorStuNoteBoard
            controller={controller}
            width={width}
            height={height}
            maxScale={2}
            lineColor={bar.currentColor}
            lineWidth={bar.penWidth}
            gesterType={controller.gesterType}
            boardColor={controller.boardColor}
            paperType={controller.paperType}
            bgColor={surroundings}
          />
        </div>
      )}
    </div>
  )
})

const Hint = observer(function Hint({ state }: { state: BoardPageState }) {
  // The hint goes as soon as there is something to submit, and comes back if that is undone.
  return state.notify.canSubmit ? null : <p className="board-page__hint">请在白板上书写内容</p>
})

const ZoomChip = observer(function ZoomChip({ state }: { state: BoardPageState }) {
  // `scaleEnable` is the opposite of the lock: while it is false, the button counts as pressed and
  // shows the closed lock.
  const { showScaleView, scaleEnable, scale } = state.notify
  if (!showScaleView) return null
  return (
    <div className="board-page__zoom">
      <ZVInkWell
        label="锁定缩放"
        pressed={!scaleEnable}
        clickGap={300}
        callBack={() => state.zoomChip.toggleLock()}
      >
        <OwnPicture
          src={`images/camera_${scaleEnable ? 'unlock' : 'lock'}.svg`}
          alt=""
          width={16}
          height={16}
        />
      </ZVInkWell>
      <span onDoubleClick={() => state.zoomChip.resetZoom()}>
        {Math.round(Number(QorCommonDefine.decimal(scale * 100)))}%
      </span>
    </div>
  )
})
