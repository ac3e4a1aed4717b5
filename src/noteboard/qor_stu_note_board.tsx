/*
 * Shows a note board as a stack, with three canvases of ink between a lower and an upper page, and
 * ties these elements to the controller. Three steps follow each other in layout effects: the
 * starting settings go to the controller, ink and input are opened, and the measured frame is
 * handed over. The frame then brings the render that fills the two pages. Later changes of the
 * observed controller state re-render the parts that read them.
 */
import { observer } from 'mobx-react-lite'
import { useLayoutEffect, useRef } from 'react'
import { measure } from '../board/board_canvas'
import type { Size } from '../board/board_geometry'
import { listenToBoard } from '../board/board_input'
import { BoardCover, BoardPicture } from '../board/board_views'
import { host } from '../host/current_host'
import { QorSNBImageView, QSNBImageViewMenu } from './images/qor_snb_image_view'
import type { QorStuNoteBoardImageModel } from './images/qor_stu_note_board_image_model'
import { QorSNBInk } from './paint/qor_snb_ink'
import { paperLineColor, paperPath, type QorSNBPaperType } from './paint/qor_snb_paper_painter'
import type { QorStuNoteBoardController } from './qor_stu_note_board_controller'
import { boardCorner, type QorStuNoteBoardFrame } from './qor_stu_note_board_frame'
import { QorStuNoteBoardState } from './qor_stu_note_board_state'
import { cssColor } from './strokes/qor_snb_paint'
import type { QorSNBGesterType } from './zoom/qor_snb_interactive_view'
import './qor_stu_note_board.css'

/** These are handed to the controller when the board starts; later changes go through it. */
interface StartSettings {
  lineColor: number
  lineWidth: number
  boardColor?: number
  gesterType?: QorSNBGesterType
  paperType?: QorSNBPaperType
  imageModel?: QorStuNoteBoardImageModel | undefined
}

interface QorStuNoteBoardProps extends StartSettings, Size {
  /** A board keeps its controller: another one needs another `key`. */
  controller: QorStuNoteBoardController
  maxScale: number
  minScale?: number
  /** The board may be zoomed out until it no longer covers the view. */
  allowScaleBelowViewport?: boolean
  /** Given for an answer's pictures: what floats over the lower right corner of the view. */
  floating?: Size
  /** Around the board. */
  bgColor?: number
}

const white = 0xffffffff

/** A board of `width` by `height` to draw on, in a view that fills its place. */
export const QorStuNoteBoard = observer(function QorStuNoteBoard(props: QorStuNoteBoardProps) {
  const { controller, bgColor = white } = props
  const view = useRef<HTMLDivElement>(null)
  const lower = useRef<HTMLDivElement>(null)
  const upper = useRef<HTMLDivElement>(null)
  const history = useRef<HTMLCanvasElement>(null)
  const pending = useRef<HTMLCanvasElement>(null)
  const live = useRef<HTMLCanvasElement>(null)
  // React runs the layout effects of a component in the order of its hooks, so the settings are in
  // the controller before the ink and the input open.
  useStart(props)
  useLayoutEffect(() => {
    const [element, below, above] = [view.current, lower.current, upper.current]
    if (!element || !below || !above) return undefined
    if (!history.current || !pending.current || !live.current) return undefined
    // One signal ends ink, state and input together. It is made anew in each run, since an aborted
    // controller cannot be used again when the effect runs a second time.
    const life = new AbortController()
    const state = new QorStuNoteBoardState(controller)
    const canvases = { history: history.current, pending: pending.current, live: live.current }
    new QorSNBInk(controller, { pages: [below, above], ...canvases }).open(life.signal)
    state.open(life.signal)
    listenToBoard(
      element,
      state.zoomView,
      {
        kindOf: (event) => host().pointerKind(event),
        things: '.qor-snb-image, .qor-snb-image-menu',
      },
      life.signal,
    )
    return () => {
      life.abort()
      state.zoomView.interrupt()
    }
  }, [controller])
  useFrame(props, view)
  // The first render of a new board finds no frame and leaves both pages empty, but the view
  // element is there to be measured.
  const { frame, background } = controller
  // While the status is not `shown`, the view is hidden by `visibility`, which keeps its box, so
  // `useFrame` can still measure it. The cover needs a source, because its retry loads that same
  // source again.
  const { status, source } = background
  return (
    <div className="qor-stu-note-board" style={{ background: cssColor(bgColor) }}>
      <div
        ref={view}
        className="qor-stu-note-board__view"
        style={{ visibility: status === 'shown' ? undefined : 'hidden' }}
      >
        <div ref={lower} className="qor-stu-note-board__page">
          {frame && <BelowInk controller={controller} frame={frame} />}
        </div>
        <canvas ref={history} className="qor-stu-note-board__ink" />
        <canvas ref={pending} className="qor-stu-note-board__ink" />
        <canvas
          ref={live}
          className="qor-stu-note-board__ink"
          hidden={controller.gesterType === 'panOnly'}
        />
        <div ref={upper} className="qor-stu-note-board__page">
          {frame && <AboveInk controller={controller} frame={frame} />}
        </div>
      </div>
      {source && status !== 'shown' && (
        <BoardCover status={status} retry={() => void controller.changeImageData(source)} />
      )}
    </div>
  )
})

interface LayerProps {
  controller: QorStuNoteBoardController
  frame: QorStuNoteBoardFrame
}

/** From the bottom: paper, question, background and the inserted pictures that are not selected. */
const BelowInk = observer(function BelowInk({ controller, frame }: LayerProps) {
  // Paper type and board colour are read here and not in the parent, so changing them re-renders
  // this layer alone.
  const { boardColor, paperType, background, insertedImages } = controller
  const { board, view } = frame
  // The order of these layers is repeated in `paintBelowInk`; a change to one needs the same
  // change in the other, or a screenshot differs from the screen. A selected picture leaves its
  // slot empty, so the index keys of the others stay the same.
  return (
    <div
      className="qor-stu-note-board__board"
      style={{ ...boardBox(frame), background: cssColor(boardColor) }}
    >
      {paperType !== 'none' && (
        <svg className="qor-stu-note-board__layer" {...board}>
          <path d={paperPath(paperType, board)} fill="none" stroke={paperLineColor} />
        </svg>
      )}
      {background.formula && <BoardPicture image={background.formula.pictureFor(board)} />}
      {background.placeOn(board, view).map(({ element, x, y, width, height }, index) => (
        <BoardPicture key={index} image={element} style={{ left: x, top: y, width, height }} />
      ))}
      {insertedImages.map(
        (image, index) =>
          !image.isSelected && (
            <QorSNBImageView key={index} image={image} controller={controller} frame={frame} />
          ),
      )}
    </div>
  )
})

const AboveInk = observer(function AboveInk({ controller, frame }: LayerProps) {
  const { selected } = controller.images
  // The selected picture moves here from the lower page, so that it and its menu lie over the ink.
  // The box has no background colour, which would cover the strokes.
  if (!selected) return null
  return (
    <div className="qor-stu-note-board__board" style={boardBox(frame)}>
      <QorSNBImageView image={selected} controller={controller} frame={frame} />
      <QSNBImageViewMenu controller={controller} frame={frame} />
    </div>
  )
})

/**
 * Both pages use this box, so a picture keeps its place when it is selected. A board of 600 by 500
 * in a view of 800 by 600 gets left 100 and top 50; a board larger than the view gets 0.
 */
function boardBox(frame: QorStuNoteBoardFrame) {
  const { x: left, y: top } = boardCorner(frame)
  return { left, top, ...frame.board }
}

/** Once, also where React's development mode mounts the board twice. */
function useStart(props: QorStuNoteBoardProps): void {
  // The ref keeps the props of the first render; the props of later renders are not looked at
  // here.
  const first = useRef<QorStuNoteBoardProps | undefined>(props)
  useLayoutEffect(() => {
    if (!first.current) return
    const { controller, lineColor, lineWidth, imageModel, ...others } = first.current
    const { boardColor = white, gesterType = 'stylus', paperType = 'none' } = others
    first.current = undefined
    // Defaults are written too: a controller set to `shortGridLine` beforehand ends with `none` if
    // the `paperType` prop is left out.
    controller.set({ lineColor, lineWidth, boardColor, gesterType, paperType })
    // Without an `imageModel`, a background that the controller was given earlier stays.
    if (imageModel) void controller.changeImageData(imageModel)
  }, [])
}

/** Tells the controller what the board measures, already before the parent's layout effects. */
function useFrame(props: QorStuNoteBoardProps, view: { current: HTMLElement | null }): void {
  const { controller, width, height, maxScale, minScale = 1 } = props
  const { allowScaleBelowViewport = false, floating } = props
  // What `measure` returns is the cleanup, so each run replaces the previous observer. `floating`
  // is compared by identity: a new object with the same size also measures again.
  useLayoutEffect(() => {
    const element = view.current
    if (!element) return undefined
    const zoom = { minScale, maxScale, allowScaleBelowViewport, floating }
    const setSize = (size: Size, pixelRatio: number) => {
      // a board that is hidden for a while has no size, and keeps its layout
      if (size.width > 0 && size.height > 0)
        controller.setFrame({ ...zoom, board: { width, height }, view: size, pixelRatio })
    }
    // Measured at once, so that the frame does not have to wait for the first report of the
    // observer.
    setSize({ width: element.clientWidth, height: element.clientHeight }, devicePixelRatio)
    return measure(element, { setSize })
  }, [controller, view, width, height, minScale, maxScale, allowScaleBelowViewport, floating])
  // An effect of its own, so that the frame is withdrawn when the board goes or the controller
  // changes. In the effect above, every new width or scale limit would pass through an absent
  // frame and empty the pages.
  useLayoutEffect(() => () => controller.setFrame(undefined), [controller])
}
