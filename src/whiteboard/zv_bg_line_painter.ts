import type { ZVBoardImageModel } from './zv_board_image_model'
import type { Bounds, ZVBoardLineTrace } from './zv_board_line_trace'

/** An image as it lies on the canvas. */
export interface PaintedImage {
  readonly image: ZVBoardImageModel
  /** From the image's pixels to those of the canvas. */
  readonly matrix: DOMMatrix
}

export interface LineStyle {
  readonly color: string
  /** In image pixels. */
  readonly width: number
}

interface DrawnTrace {
  readonly trace: ZVBoardLineTrace
  readonly matrix: DOMMatrix
  /** The part of the canvas that it takes. */
  readonly area: Bounds
}

/**
 * In pixels of the canvas. A line that is cut off comes out a little different; cut along the same
 * squares every time, the strokes that stay after an undo look exactly as before.
 */
const squareSize = 512

/**
 * Draws the finished strokes. A new one goes on top, and where one was taken back only the squares
 * around it are drawn again: the work does not grow with the strokes on the page.
 */
export class ZVBGLinePainter {
  private readonly context: CanvasRenderingContext2D
  private images: readonly PaintedImage[] = []
  private style: LineStyle = { color: '', width: 0 }
  private drawn = new Map<ZVBoardLineTrace, DrawnTrace>()

  constructor(canvas: HTMLCanvasElement) {
    this.context = contextOf(canvas)
  }

  redraw(images: readonly PaintedImage[], style: LineStyle): void {
    this.images = images
    this.style = style
    this.drawn = new Map()
    for (const { image, matrix } of images) {
      for (const trace of image.lineTraces) this.note(trace, matrix)
    }
    const { width, height } = this.context.canvas
    this.paint({ left: 0, top: 0, right: width, bottom: height })
  }

  /** Draws what has changed since the last call. */
  update(): void {
    const gone = new Map(this.drawn)
    for (const { image, matrix } of this.images) {
      for (const trace of image.lineTraces) {
        if (gone.delete(trace)) continue
        const added = this.note(trace, matrix)
        this.paint(added.area, added)
      }
    }
    for (const { trace, area } of gone.values()) {
      this.drawn.delete(trace)
      this.paint(area)
    }
  }

  private note(trace: ZVBoardLineTrace, matrix: DOMMatrix): DrawnTrace {
    const drawn = { trace, matrix, area: canvasArea(trace.bounds, matrix, this.style.width) }
    this.drawn.set(trace, drawn)
    return drawn
  }

  /** Draws the squares of an area anew, or adds one stroke to them. */
  private paint(area: Bounds, added?: DrawnTrace): void {
    const { context } = this
    for (const square of squaresOf(area, context.canvas)) {
      context.save()
      clipTo(context, square, added === undefined)
      applyStyle(context, this.style)
      for (const one of added ? [added] : this.drawn.values()) {
        if (!overlap(one.area, square)) continue
        context.setTransform(one.matrix)
        context.stroke(one.trace.path)
      }
      context.restore()
    }
  }
}

function squaresOf(area: Bounds, { width, height }: HTMLCanvasElement): Bounds[] {
  const squares: Bounds[] = []
  for (let top = squareStart(area.top); top < Math.min(area.bottom, height); top += squareSize) {
    for (
      let left = squareStart(area.left);
      left < Math.min(area.right, width);
      left += squareSize
    ) {
      squares.push({ left, top, right: left + squareSize, bottom: top + squareSize })
    }
  }
  return squares
}

function squareStart(edge: number): number {
  return Math.floor(Math.max(0, edge) / squareSize) * squareSize
}

export function contextOf(canvas: HTMLCanvasElement, desynchronized = false) {
  const context = canvas.getContext('2d', { desynchronized })
  if (!context) throw new Error('The browser offers no canvas.')
  return context
}

export function applyStyle(context: CanvasRenderingContext2D, { color, width }: LineStyle): void {
  context.strokeStyle = color
  context.lineWidth = width
  context.lineCap = 'round'
  context.lineJoin = 'round'
}

/** Keeps what follows within a part of the canvas, which may be emptied before. */
export function clipTo(context: CanvasRenderingContext2D, area: Bounds, isEmptied: boolean): void {
  const { left, top, right, bottom } = area
  context.resetTransform()
  context.beginPath()
  context.rect(left, top, right - left, bottom - top)
  context.clip()
  if (isEmptied) context.clearRect(left, top, right - left, bottom - top)
}

/** The whole pixels that a line within some bounds of an image can touch. */
export function canvasArea(bounds: Bounds, matrix: DOMMatrix, lineWidth: number): Bounds {
  const { a, b, c, d, e, f } = matrix
  const x = (bounds.left + bounds.right) / 2
  const y = (bounds.top + bounds.bottom) / 2
  const across = (bounds.right - bounds.left + lineWidth) / 2
  const down = (bounds.bottom - bounds.top + lineWidth) / 2
  const width = Math.abs(a) * across + Math.abs(c) * down + 1
  const height = Math.abs(b) * across + Math.abs(d) * down + 1
  const [centreX, centreY] = [a * x + c * y + e, b * x + d * y + f]
  return {
    left: Math.floor(centreX - width),
    top: Math.floor(centreY - height),
    right: Math.ceil(centreX + width),
    bottom: Math.ceil(centreY + height),
  }
}

function overlap(one: Bounds, other: Bounds): boolean {
  return (
    one.left < other.right &&
    one.right > other.left &&
    one.top < other.bottom &&
    one.bottom > other.top
  )
}
