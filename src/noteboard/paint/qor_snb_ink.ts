import { reaction } from 'mobx'
import { fitCanvas } from '../../board/board_canvas'
import { BoardPageMover, fewStrokes } from '../../board/board_page_mover'
import type { ViewerPlace } from '../../board/qor_interactive_viewer'
import { onEnd } from '../../kit/life/lifetime'
import type { QorStuNoteBoardController } from '../qor_stu_note_board_controller'
import { boardCorner, type QorStuNoteBoardFrame } from '../qor_stu_note_board_frame'
import { QorPainter, QorSNBCurrentPainter } from './qor_painter'

export interface InkElements {
  /** What is moved and zoomed. The canvases lie on the board in it, and move with it. */
  readonly page: HTMLElement
  readonly history: HTMLCanvasElement
  readonly pending: HTMLCanvasElement
  readonly live: HTMLCanvasElement
}

/** Pixels of the history image for each unit of the board, unless the screen shows fewer. */
const historyPixelRatio = 1

/**
 * Moves a note board and draws its strokes. The canvases hold only what is in view: they move with
 * the board, and are drawn anew when it rests, or at once when the strokes are few.
 */
export class QorSNBInk {
  private readonly controller: QorStuNoteBoardController
  private readonly elements: InkElements
  private readonly history: QorPainter
  private readonly pending: QorPainter
  private readonly live: QorSNBCurrentPainter
  private readonly mover: BoardPageMover
  /** How the board lay when its strokes were drawn. */
  private drawnPlace: ViewerPlace | undefined
  private frame: number | undefined

  constructor(controller: QorStuNoteBoardController, elements: InkElements) {
    this.controller = controller
    this.elements = elements
    this.history = new QorPainter(elements.history)
    this.pending = new QorPainter(elements.pending)
    this.live = new QorSNBCurrentPainter(elements.live)
    this.mover = new BoardPageMover([elements.page], () => this.catchUp())
  }

  open(signal: AbortSignal): void {
    const { controller } = this
    const { transformationController: viewer, historyController, rtController } = controller
    const follow = (what: () => unknown, step: () => void) =>
      reaction(what, step, { signal, equals: () => false })
    follow(
      () => controller.frame,
      () => this.redraw(),
    )
    follow(
      () => viewer.place,
      () => this.move(),
    )
    follow(
      () => historyController.traces,
      () => this.update(),
    )
    follow(
      () => rtController.currentPathModel,
      () => this.followPen(),
    )
    this.move()
    onEnd(signal, () => {
      this.mover.close()
      cancelAnimationFrame(this.frame ?? 0)
    })
  }

  private get place(): ViewerPlace {
    return this.controller.transformationController.place
  }

  private get areFew(): boolean {
    return this.controller.historyController.traces.length <= fewStrokes
  }

  private move(): void {
    this.mover.move(this.place)
    if (this.areFew || !this.drawnPlace) this.inNextFrame()
  }

  /** A finished stroke leaves the live canvas when it is on the screen as a finished one. */
  private followPen(): void {
    if (this.controller.rtController.currentPathModel) this.inNextFrame()
    else requestAnimationFrame(() => this.inNextFrame())
  }

  private inNextFrame(): void {
    this.frame ??= requestAnimationFrame(() => {
      this.frame = undefined
      if (!this.catchUp()) this.live.update(this.controller.rtController.currentPathModel)
    })
  }

  private update(): void {
    if (this.catchUp()) return
    const { history, pending } = this.controller.historyController.layers
    this.history.update(history)
    this.pending.update(pending)
    this.elements.pending.hidden = pending.length === 0
  }

  /** True when the board has moved, and all was drawn anew. */
  private catchUp(): boolean {
    if (this.drawnPlace === this.place) return false
    this.redraw()
    return true
  }

  private redraw(): void {
    const { frame, historyController, rtController } = this.controller
    if (!frame) return
    const { elements, place } = this
    const { history, pending } = historyController.layers
    const sharp = place.scale * frame.pixelRatio
    const soft = Math.min(historyPixelRatio, sharp)
    this.drawnPlace = place
    this.history.redraw(history, cover(elements.history, frame, place, soft))
    this.pending.redraw(pending, cover(elements.pending, frame, place, sharp))
    this.live.redraw(rtController.currentPathModel, cover(elements.live, frame, place, sharp))
    // an empty canvas would cost time in every frame in which the board moves
    elements.pending.hidden = pending.length === 0
  }
}

/**
 * Lays a canvas with `ratio` pixels for each unit of the board over what is in view. Returns the way
 * from the board to its pixels.
 */
function cover(
  canvas: HTMLCanvasElement,
  frame: QorStuNoteBoardFrame,
  { x, y, scale }: ViewerPlace,
  ratio: number,
): DOMMatrix {
  const corner = boardCorner(frame)
  const isSoft = ratio < scale * frame.pixelRatio
  // coarse pixels keep their places on the board, or the ink would shimmer while it moves
  const snap = (edge: number) => (isSoft ? Math.floor(edge * ratio) : edge * ratio)
  const [left, top] = [snap(-x / scale - corner.x), snap(-y / scale - corner.y)]
  const pixels = (side: number) => (side * ratio) / scale + (isSoft ? 2 : 0)
  fitCanvas(canvas, { width: pixels(frame.view.width), height: pixels(frame.view.height) }, 1)
  canvas.style.transform = `scale(${1 / ratio}) translate(${left}px, ${top}px)`
  return new DOMMatrix([ratio, 0, 0, ratio, -left, -top])
}
