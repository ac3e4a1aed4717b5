import { compareShallow, reaction } from 'mobx'
import { fitCanvas, type LineStyle } from '../board/board_canvas'
import { BoardPageMover, fewStrokes } from '../board/board_page_mover'
import { BoardWarmUp } from '../board/board_warm_up'
import type { ViewerPlace } from '../board/qor_interactive_viewer'
import { ZVBGLinePainter } from './painting/zv_bg_line_painter'
import { ZVFGLinePainter } from './painting/zv_fg_line_painter'
import { usualMaxScale } from './zv_board_layout'
import type { ZVWhiteBoardState } from './zv_white_board_state'

export interface InkElements {
  /** The images below the strokes and the click marks above them, which move as one. */
  readonly pages: readonly HTMLElement[]
  readonly strokes: HTMLCanvasElement
  /** The stroke under the pen. */
  readonly pen: HTMLCanvasElement
}

/**
 * Moves the page and draws its strokes. While the page moves, the drawn strokes move with it; they
 * are drawn anew when it rests, or at once when they are few.
 */
export class ZVBoardInk {
  private readonly state: ZVWhiteBoardState
  private readonly elements: InkElements
  private readonly finished: ZVBGLinePainter
  private readonly current: ZVFGLinePainter
  private readonly mover: BoardPageMover
  private readonly warmUp = new BoardWarmUp(() => this.unused())
  private readonly disposers: (() => void)[]
  /** How the page lay when its strokes were drawn. */
  private drawnPlace: ViewerPlace
  private frame = 0

  constructor(state: ZVWhiteBoardState, elements: InkElements) {
    this.state = state
    this.elements = elements
    this.finished = new ZVBGLinePainter(elements.strokes)
    this.current = new ZVFGLinePainter(elements.pen)
    this.mover = new BoardPageMover(elements.pages, () => this.settle())
    const { controller } = state
    this.drawnPlace = controller.viewer.place
    const look = () => [state.room, state.pixelRatio, controller.lineColor, controller.lineWidth]
    this.disposers = [
      reaction(look, () => this.arrange(), { fireImmediately: true }),
      reaction(
        () => controller.traceVersion,
        () => this.update(),
      ),
      reaction(
        () => controller.viewer.place,
        (place) => this.move(place),
        { fireImmediately: true },
      ),
      reaction(
        () => [controller.isDrawing, controller.images, state.size, state.pixelRatio],
        () => this.warmUp.start(),
        { fireImmediately: true, equals: compareShallow },
      ),
    ]
  }

  close(): void {
    for (const dispose of this.disposers) dispose()
    this.mover.close()
    this.warmUp.close()
    cancelAnimationFrame(this.frame)
  }

  /** The stroke under the pen has grown. It is drawn once a frame. */
  drawCurrent(): void {
    cancelAnimationFrame(this.frame)
    this.frame = requestAnimationFrame(() => this.paintCurrent())
  }

  /** The stroke is a finished one now, and leaves the pen when it is on the screen as such. */
  releaseCurrent(): void {
    cancelAnimationFrame(this.frame)
    this.frame = requestAnimationFrame(() => this.drawCurrent())
  }

  private arrange(): void {
    this.state.arrange()
    this.redraw()
  }

  private move(place: ViewerPlace): void {
    this.mover.move(place)
    if (this.state.controller.traceHistory.length <= fewStrokes) this.redraw()
    else this.moveStrokes(place)
  }

  private moveStrokes({ x, y, scale }: ViewerPlace): void {
    const drawn = this.drawnPlace
    const part = scale / drawn.scale
    const [left, top] = [x - drawn.x * part, y - drawn.y * part]
    this.elements.strokes.style.transform = `translate3d(${left}px, ${top}px, 0) scale(${part})`
  }

  private settle(): void {
    if (this.drawnPlace !== this.state.controller.viewer.place) this.redraw()
  }

  private update(): void {
    // it may have ended with the pen still down
    if (!this.current.isEmpty) this.releaseCurrent()
    if (this.drawnPlace === this.state.controller.viewer.place) this.finished.update()
    else this.redraw()
  }

  private redraw(): void {
    const { strokes, pen } = this.elements
    const { controller, size, pixelRatio } = this.state
    this.drawnPlace = controller.viewer.place
    for (const canvas of [strokes, pen]) fitCanvas(canvas, size, pixelRatio)
    strokes.style.transform = ''
    const images = controller.images.map((image, index) => ({
      image,
      matrix: this.matrixOf(index),
    }))
    this.finished.redraw(images, this.style)
  }

  private paintCurrent(): void {
    const { images } = this.state.controller
    const index = images.findIndex(({ currentPoints }) => currentPoints.length > 0)
    const points = images[index]?.currentPoints
    if (points) this.current.paint(points, this.matrixOf(index), this.style)
    else this.current.clear()
  }

  private unused(): CanvasRenderingContext2D[] {
    const { isDrawing, images } = this.state.controller
    const painters = isDrawing && images.length > 0 ? [this.finished.layer, this.current] : []
    return painters.filter(({ isEmpty }) => isEmpty).map(({ context }) => context)
  }

  /** From the pixels of an image to those of the canvases. */
  private matrixOf(index: number): DOMMatrix {
    return new DOMMatrix().scale(this.state.pixelRatio).multiply(this.state.matrixOf(index))
  }

  /** However far the page is magnified, a line doesn't cover what it marks. */
  private get style(): LineStyle {
    const { controller, layout } = this.state
    const growth = Math.min(1, usualMaxScale / controller.viewer.place.scale)
    return { color: controller.lineColor, width: controller.lineWidth * layout.cof * growth }
  }
}
