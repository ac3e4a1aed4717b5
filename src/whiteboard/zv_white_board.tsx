import { observer } from 'mobx-react-lite'
import { type ReactNode, use, useEffect, useLayoutEffect, useRef, useState } from 'react'
import type { Size } from '../board/board_geometry'
import { measure } from '../board/board_canvas'
import { FloatingCornerContext } from '../board/floating_corner'
import { BoardCover, BoardNote, BoardPicture, missingText } from '../board/board_views'
import { useLayerSignal } from '../kit/navigation/zv_navigator_view'
import type { ZVBoardController } from './zv_board_controller'
import type { ZVBoardImageModel } from './zv_board_image_model'
import { ZVBoardInk } from './zv_board_ink'
import type { ZVBoardImageFixType } from './zv_board_layout'
import { ZVGestureDetector } from './input/zv_gesture_detector'
import { ZVBoardScoreView } from './zv_board_score_view'
import { ZVBoardTools } from './zv_board_tools'
import { ZVWhiteBoardState } from './zv_white_board_state'
import './zv_white_board.css'

interface ZVWhiteBoardProps {
  controller: ZVBoardController
  fixType: ZVBoardImageFixType
  /** What the board shows first. Later answers come through the controller, or all of them. */
  imageUrls?: readonly string[] | undefined
  /** Shows the scan button and those of the click marks, in the corner of what holds the board. */
  showTools: boolean
  bgColor?: string | undefined
  lineColor?: string | undefined
  /** In logical pixels before the page is magnified. */
  lineWidth?: number | undefined
  /** Whether to go on without pictures that have failed. Absent: they can only be tried again. */
  askWithoutPicture?: ((signal: AbortSignal | undefined) => Promise<boolean>) | undefined
}

/** Shows the scanned answer of a student, to be moved and magnified, drawn on and scored by taps. */
export const ZVWhiteBoard = observer(function ZVWhiteBoard(props: ZVWhiteBoardProps) {
  const { controller, fixType, imageUrls, showTools, bgColor = 'white' } = props
  const { lineColor = 'red', lineWidth = 2 } = props
  const floating = use(FloatingCornerContext)
  const [state] = useState(() => new ZVWhiteBoardState(controller, fixType, floating))
  const [firstUrls] = useState(imageUrls)
  useLayoutEffect(() => {
    controller.setLineColor(lineColor)
    controller.setLineWidth(lineWidth)
  }, [controller, lineColor, lineWidth])
  useEffect(() => {
    if (firstUrls?.length) controller.changeImageData(firstUrls)
  }, [controller, firstUrls])
  return (
    <>
      <div className="zv-white-board" style={{ background: bgColor }}>
        <Surface state={state} />
        <Missing controller={controller} ask={props.askWithoutPicture} />
      </div>
      {showTools && <ZVBoardTools controller={controller} />}
    </>
  )
})

/** Says what is not there yet, or has failed. */
const Missing = observer(function Missing({
  controller,
  ask,
}: {
  controller: ZVBoardController
  ask: ZVWhiteBoardProps['askWithoutPicture']
}) {
  const { pictureState, strokeState, missing, imageCount } = controller
  const signal = useLayerSignal()
  const retry = () => controller.retry()
  const lack = missingText(missing, imageCount)
  if (pictureState !== 'shown') {
    const goWithout = ask && (() => void controller.goWithoutMissing(() => ask(signal)))
    return (
      <BoardCover status={pictureState} retry={retry} tip={ask && lack} goWithout={goWithout} />
    )
  }
  if (strokeState === 'shown') return null
  if (strokeState === 'loading') return <BoardNote>批注加载中…</BoardNote>
  return (
    <BoardNote retry={retry}>{missing.length > 0 ? lack : '批注加载失败'}，暂不能批注</BoardNote>
  )
})

/** React places the images and the click marks. Whatever moves or is drawn goes without it. */
const Surface = observer(function Surface({ state }: { state: ZVWhiteBoardState }) {
  const view = useRef<HTMLDivElement>(null)
  const pictures = useRef<HTMLDivElement>(null)
  const marks = useRef<HTMLDivElement>(null)
  const strokes = useRef<HTMLCanvasElement>(null)
  const pen = useRef<HTMLCanvasElement>(null)
  useLayoutEffect(() => {
    const [board, lower, upper] = [view.current, pictures.current, marks.current]
    if (!board || !lower || !upper || !strokes.current || !pen.current) return undefined
    const ink = new ZVBoardInk(state, {
      pages: [lower, upper],
      strokes: strokes.current,
      pen: pen.current,
    })
    const detector = new ZVGestureDetector(state, ink, board)
    const stopMeasuring = measure(board, state)
    return () => {
      detector.close()
      ink.close()
      stopMeasuring()
    }
  }, [state])
  const { images, isDrawing } = state.controller
  const boxes = (content: (image: ZVBoardImageModel) => ReactNode) =>
    images.map((image, index) => (
      <div key={index} className="zv-white-board__image" style={boxStyle(state, image, index)}>
        {content(image)}
      </div>
    ))
  return (
    <div ref={view} className="zv-white-board__view">
      <div ref={pictures} className="zv-white-board__page">
        {boxes(({ image }) => (
          <BoardPicture image={image} />
        ))}
      </div>
      <canvas ref={strokes} className="zv-white-board__canvas" />
      <div ref={marks} className="zv-white-board__page">
        {boxes((image) => (
          <Marks state={state} image={image} isInert={isDrawing} />
        ))}
      </div>
      {/* an empty canvas would cost time in every frame in which the page moves */}
      <canvas ref={pen} className="zv-white-board__canvas" hidden={!isDrawing} />
    </div>
  )
})

interface MarksProps {
  state: ZVWhiteBoardState
  image: ZVBoardImageModel
  isInert: boolean
}

/** Laid out in image pixels, and made smaller as a whole. */
const Marks = observer(function Marks({ state, image, isInert }: MarksProps) {
  const { controller, layout } = state
  return (
    <div
      className="zv-white-board__marks"
      style={{ scale: 1 / layout.cof, pointerEvents: isInert ? 'none' : 'auto' }}
    >
      {image.clickTraces.map((trace, index) => (
        <ZVBoardScoreView
          key={index}
          trace={trace}
          image={image}
          controller={controller}
          cof={layout.cof}
        />
      ))}
    </div>
  )
})

function boxStyle({ layout }: ZVWhiteBoardState, image: Size, index: number) {
  const place = layout.places[index]
  return {
    left: place?.x,
    top: place?.y,
    width: image.width / layout.cof,
    height: image.height / layout.cof,
  }
}
