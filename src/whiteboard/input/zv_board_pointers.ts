/*
 * Routes pointer events from the board's view by the mode of the controller: while it is drawing,
 * a pointer that lands goes to the pen, otherwise to the hand that moves the viewer. Strokes pass
 * from the pen to the controller and the ink, and taps of the hand become click marks. Both find
 * the image under a point through `paperAt`. Listening starts in the constructor and lasts until
 * `close`.
 */
import { reaction } from 'mobx'
import type { Point } from '../../board/board_geometry'
import { listenToBoard } from '../../board/board_input'
import type { ZVBoardInk } from '../zv_board_ink'
import { type PenPaper, type PointerKind, ZVBoardPen } from './zv_board_pen'
import { ZVDataOptimize } from './zv_data_optimize'
import { ZVGestureDetector } from './zv_gesture_detector'
import type { ZVWhiteBoardState } from '../zv_white_board_state'

/** Hands the pointers on the board to the pen, or to the hand that moves the page. */
export class ZVBoardPointers {
  private readonly state: ZVWhiteBoardState
  private readonly pen: ZVBoardPen
  private readonly hand: ZVGestureDetector
  private readonly listening = new AbortController()
  private readonly stopWatching: () => void

  constructor(state: ZVWhiteBoardState, ink: ZVBoardInk, view: HTMLElement) {
    this.state = state
    const { controller } = state
    const { viewer } = controller
    this.pen = new ZVBoardPen({
      // a new stroke file would take the place of the one that is missing
      paperAt: (point) => (controller.strokeState === 'shown' ? this.paperAt(point) : undefined),
      onUpdate: () => {
        controller.beginTrace()
        ink.drawCurrent()
      },
      onEnd: (image) => {
        controller.endTrace(image)
        ink.releaseCurrent()
      },
    })
    this.hand = new ZVGestureDetector({
      onDown: () => !viewer.stop(),
      onStart: (focal) => viewer.startGesture(focal),
      onUpdate: (focal, scale) => viewer.updateGesture(focal, scale),
      onEnd: (velocity) => viewer.endGesture(velocity),
      onTapUp: (point) => this.tap(point),
    })
    // The array is new on each run, so MobX sees a change whenever the layout or the place is set
    // anew. A stroke has to be interrupted then, because its `toImage` holds the matrix from
    // before the move and would put further points in the wrong spot.
    this.stopWatching = reaction(
      () => [state.layout, viewer.place],
      () => this.pen.interrupt(),
    )
    this.listen(view)
  }

  /**
   * Events are cut off before the last interruption, so no pointer can start something new after
   * it.
   */
  close(): void {
    this.stopWatching()
    this.listening.abort()
    this.pen.interrupt()
  }

  private listen(view: HTMLElement): void {
    const { pen, hand } = this
    const { controller } = this.state
    listenToBoard(view, this.listening.signal, {
      isDrawing: () => controller.isDrawing,
      takes: ({ pointerType, button }) => pointerType !== 'mouse' || button === 0,
      // The mode counts only at the landing. Moves, lifts and cancels go to both pen and hand, so
      // a pointer still reaches the one that took it when the mode changes in between.
      down: ({ pointerId: id, pointerType, timeStamp }, point) => {
        const kind = pointerType as PointerKind
        if (controller.isDrawing) pen.down({ id, kind, point }, timeStamp)
        else hand.down(id, point)
      },
      move: ({ pointerId, timeStamp }, points) => {
        pen.move(pointerId, points)
        // The pen needs the whole way, the hand only the newest position. An empty list moves
        // nothing.
        for (const point of points.slice(-1)) hand.move(pointerId, point, timeStamp)
      },
      up: ({ pointerId, timeStamp }, point) => {
        // the pen may be lifted a little beyond its last movement
        pen.move(pointerId, [point])
        pen.up(pointerId)
        hand.up(pointerId, timeStamp)
      },
      cancel: ({ pointerId }) => {
        pen.up(pointerId)
        hand.cancel(pointerId)
      },
      zoomBy: (factor, focal) => {
        if (!controller.isDrawing) controller.viewer.zoomBy(factor, focal)
      },
      panBy: (x, y) => {
        if (!controller.isDrawing) controller.viewer.panBy(x, y)
      },
    })
  }

  private tap(point: Point): void {
    const paper = this.paperAt(point)
    if (paper) this.state.controller.clickMarks.place(paper.image, paper.toImage(point))
  }

  /**
   * The first image that contains the point wins, and between images there is none. The matrix is
   * inverted once and kept in `toImage`: if an image is shown at double size and shifted by 100, a
   * view x of 300 becomes (300 - 100) / 2 = 100.
   */
  private paperAt(point: Point): PenPaper | undefined {
    for (const [index, image] of this.state.controller.images.entries()) {
      const matrix = this.state.matrixOf(index).inverse()
      const toImage = ({ x, y }: Point) => matrix.transformPoint({ x, y })
      const { width, height } = image
      if (ZVDataOptimize.isPointInRect(toImage(point), width, height)) return { image, toImage }
    }
    return undefined
  }
}
