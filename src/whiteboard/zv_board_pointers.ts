import { reaction } from 'mobx'
import type { ZVBoardInk } from './zv_board_ink'
import { type PenPaper, type PointerKind, ZVBoardPen } from './zv_board_pen'
import { type Point, ZVDataOptimize } from './zv_data_optimize'
import { ZVGestureDetector } from './zv_gesture_detector'
import type { ZVWhiteBoardState } from './zv_white_board_state'

/** Hands the pointers on the board to the pen, or to the hand that moves the page. */
export class ZVBoardPointers {
  private readonly state: ZVWhiteBoardState
  private readonly view: HTMLElement
  private readonly pen: ZVBoardPen
  private readonly hand: ZVGestureDetector
  private readonly listening = new AbortController()
  private readonly stopWatching: () => void

  constructor(state: ZVWhiteBoardState, ink: ZVBoardInk, view: HTMLElement) {
    this.state = state
    this.view = view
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
    this.stopWatching = reaction(
      () => [state.layout, viewer.place],
      () => this.pen.interrupt(),
    )
    this.listen()
  }

  close(): void {
    this.stopWatching()
    this.listening.abort()
    this.pen.interrupt()
  }

  private listen(): void {
    const { view } = this
    const { signal } = this.listening
    view.addEventListener('pointerdown', (event) => this.down(event), { signal })
    view.addEventListener('pointermove', (event) => this.move(event), { signal })
    view.addEventListener('pointerup', (event) => this.up(event), { signal })
    view.addEventListener('pointercancel', (event) => this.cancel(event), { signal })
    view.addEventListener('wheel', (event) => this.wheel(event), { signal, passive: false })
    // otherwise the browser keeps the first few pixels of a finger's way to itself
    const keepFirstPixels = (event: Event) => {
      if (this.state.controller.isDrawing) event.preventDefault()
    }
    view.addEventListener('touchstart', keepFirstPixels, { signal, passive: false })
    // a finger that rests on a picture would open the browser's menu, and end its stroke
    view.addEventListener('contextmenu', (event) => event.preventDefault(), { signal })
  }

  private down(event: PointerEvent): void {
    if (event.pointerType === 'mouse' && event.button !== 0) return
    if (event.target instanceof Element && event.target.closest('button')) return
    this.view.setPointerCapture(event.pointerId)
    const [point] = this.pointsOf([event])
    if (!point) return
    if (this.state.controller.isDrawing) {
      this.pen.down({ id: event.pointerId, kind: event.pointerType as PointerKind, point })
    } else {
      this.hand.down(event.pointerId, point)
    }
  }

  private move(event: PointerEvent): void {
    if (event.buttons === 0) {
      // a mouse that only passes, or whose button was released where nobody could see it
      this.cancel(event)
      return
    }
    const events = event.getCoalescedEvents()
    this.pen.move(event.pointerId, this.pointsOf(events.length > 0 ? events : [event]))
    for (const point of this.pointsOf([event])) {
      this.hand.move(event.pointerId, point, event.timeStamp)
    }
  }

  private up(event: PointerEvent): void {
    // the pen may be lifted a little beyond its last movement
    this.pen.move(event.pointerId, this.pointsOf([event]))
    this.pen.up(event.pointerId)
    this.hand.up(event.pointerId, event.timeStamp)
  }

  private cancel(event: PointerEvent): void {
    this.pen.up(event.pointerId)
    this.hand.cancel(event.pointerId)
  }

  private wheel(event: WheelEvent): void {
    // the browser would magnify the whole app
    event.preventDefault()
    const { isDrawing, viewer } = this.state.controller
    const [point] = this.pointsOf([event])
    if (isDrawing || !point) return
    if (event.ctrlKey) viewer.zoomBy(Math.exp(-event.deltaY / 100), point)
    else if (isMouseWheel(event)) viewer.zoomBy(Math.exp(-event.deltaY / 200), point)
    else viewer.panBy(-event.deltaX, -event.deltaY)
  }

  private tap(point: Point): void {
    const paper = this.paperAt(point)
    if (paper) this.state.controller.clickMarks.place(paper.image, paper.toImage(point))
  }

  private paperAt(point: Point): PenPaper | undefined {
    for (const [index, image] of this.state.controller.images.entries()) {
      const matrix = this.state.matrixOf(index).inverse()
      const toImage = ({ x, y }: Point) => matrix.transformPoint({ x, y })
      const { width, height } = image
      if (ZVDataOptimize.isPointInRect(toImage(point), width, height)) return { image, toImage }
    }
    return undefined
  }

  private pointsOf(events: readonly MouseEvent[]): Point[] {
    const { left, top } = this.view.getBoundingClientRect()
    return events.map(({ clientX, clientY }) => ({ x: clientX - left, y: clientY - top }))
  }
}

/** A wheel turns in large whole steps, straight up or down; two fingers on a pad glide. */
function isMouseWheel({ deltaX, deltaY, deltaMode }: WheelEvent): boolean {
  const isStep = Number.isInteger(deltaY) && Math.abs(deltaY) >= 50
  return deltaX === 0 && (isStep || deltaMode !== WheelEvent.DOM_DELTA_PIXEL)
}
