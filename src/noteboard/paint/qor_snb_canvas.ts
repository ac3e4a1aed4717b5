import { canvasArea, clipTo, fitCanvas } from '../../board/board_canvas'
import type { Bounds, Point } from '../../board/board_geometry'
import type { ViewerPlace } from '../../board/qor_interactive_viewer'
import { boardCorner, type QorStuNoteBoardFrame } from '../qor_stu_note_board_frame'

/** In logical pixels: a thinner line is hardly seen, so none is shown thinner. */
const thinnestLine = 1

/** A canvas that holds the part of a board that is in view. */
export class QorSNBCanvas {
  readonly element: HTMLCanvasElement
  /** From the board to the pixels of the canvas. */
  private matrix = new DOMMatrix()
  /** The width of the thinnest line, in the units of the board. */
  thinnest = 0
  /** The board, in those pixels. */
  private board: Bounds = { left: 0, top: 0, right: 0, bottom: 0 }
  /** Where the canvas begins in the zoomed content, and the zoom at which it is as fine as the screen. */
  private origin: Point = { x: 0, y: 0 }
  private fullScale = 1
  private pixelRatio = 1
  /** Where its corner is in the view, and how much it is magnified there. */
  private shown: ViewerPlace = { x: 0, y: 0, scale: 1 }

  constructor(element: HTMLCanvasElement) {
    this.element = element
  }

  /** Lays it over the view, with at most so many pixels for each unit of the board. */
  cover(frame: QorStuNoteBoardFrame, place: ViewerPlace, finest = Infinity): void {
    const { board, view, pixelRatio } = frame
    const corner = boardCorner(frame)
    const isCoarse = finest < place.scale * pixelRatio
    const ratio = isCoarse ? finest : place.scale * pixelRatio
    // coarse pixels keep their places on the board, or the ink would shimmer while it moves
    const snap = (edge: number) => (isCoarse ? Math.floor(edge * ratio) : edge * ratio)
    const left = snap(-place.x / place.scale - corner.x)
    const top = snap(-place.y / place.scale - corner.y)
    this.pixelRatio = pixelRatio
    this.thinnest = thinnestLine / place.scale
    this.fullScale = ratio / pixelRatio
    const side = (length: number) =>
      isCoarse ? (length * this.fullScale) / place.scale + 2 : length
    fitCanvas(this.element, { width: side(view.width), height: side(view.height) }, pixelRatio)
    this.matrix = new DOMMatrix([ratio, 0, 0, ratio, -left, -top])
    this.origin = { x: corner.x + left / ratio, y: corner.y + top / ratio }
    this.board = {
      left: Math.round(-left),
      top: Math.round(-top),
      right: Math.round(board.width * ratio - left),
      bottom: Math.round(board.height * ratio - top),
    }
    // only without any transform does the browser renew no more of the screen than was drawn on
    if (isCoarse) this.follow(place)
    else {
      this.shown = { x: 0, y: 0, scale: 1 }
      this.element.style.transform = ''
    }
  }

  /** Moves what is drawn with the board. */
  follow({ x, y, scale }: ViewerPlace): void {
    // moved by whole pixels of the screen, a canvas is only copied
    const whole = (edge: number) => Math.round(edge * this.pixelRatio) / this.pixelRatio
    const [left, top] = [whole(x + this.origin.x * scale), whole(y + this.origin.y * scale)]
    this.shown = { x: left, y: top, scale: scale / this.fullScale }
    this.element.style.transform = `translate3d(${left}px, ${top}px, 0) scale(${this.shown.scale})`
  }

  /** Onto a picture of the view, in logical pixels. */
  paintOn(context: CanvasRenderingContext2D): void {
    const { x, y, scale } = this.shown
    const { width, height } = this.element
    const part = scale / this.pixelRatio
    context.drawImage(this.element, x, y, width * part, height * part)
  }

  /** The pixels that a line within these bounds of the board can touch. */
  areaOf(bounds: Bounds, lineWidth: number): Bounds {
    return canvasArea(bounds, this.matrix, Math.max(lineWidth, this.thinnest))
  }

  /** What is drawn from now on is in the units of the board, and ends at its edges. */
  enter(context: CanvasRenderingContext2D): void {
    clipTo(context, this.board, false)
    context.setTransform(this.matrix)
  }
}
