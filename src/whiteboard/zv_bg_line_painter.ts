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

/**
 * Draws the finished strokes. A new one goes on top, and where one was taken back only that place is
 * drawn again: the work does not grow with the strokes on the page.
 */
export class ZVBGLinePainter {
  private readonly context: CanvasRenderingContext2D
  private images: readonly PaintedImage[] = []
  private style: LineStyle = { color: '', width: 0 }
  /** Which part of the canvas each stroke takes. */
  private areas = new Map<ZVBoardLineTrace, Bounds>()

  constructor(canvas: HTMLCanvasElement) {
    this.context = contextOf(canvas)
  }

  redraw(images: readonly PaintedImage[], style: LineStyle): void {
    this.images = images
    this.style = style
    this.areas = new Map()
    for (const { image, matrix } of images) {
      for (const trace of image.lineTraces) this.areas.set(trace, this.areaOf(trace, matrix))
    }
    const { width, height } = this.context.canvas
    this.repaint({ left: 0, top: 0, right: width, bottom: height })
  }

  /** Draws what has changed since the last call. */
  update(): void {
    const gone = new Map(this.areas)
    for (const { image, matrix } of this.images) {
      for (const trace of image.lineTraces) {
        if (!gone.delete(trace)) this.add(trace, matrix)
      }
    }
    for (const [trace, area] of gone) {
      this.areas.delete(trace)
      this.repaint(area)
    }
  }

  private add(trace: ZVBoardLineTrace, matrix: DOMMatrix): void {
    this.areas.set(trace, this.areaOf(trace, matrix))
    applyStyle(this.context, this.style)
    this.context.setTransform(matrix)
    this.context.stroke(trace.path)
  }

  private repaint(area: Bounds): void {
    const { context } = this
    context.save()
    clearArea(context, area)
    applyStyle(context, this.style)
    for (const { image, matrix } of this.images) {
      context.setTransform(matrix)
      for (const trace of image.lineTraces) {
        if (overlap(this.areas.get(trace), area)) context.stroke(trace.path)
      }
    }
    context.restore()
  }

  private areaOf({ bounds }: ZVBoardLineTrace, matrix: DOMMatrix): Bounds {
    return canvasArea(bounds, matrix, this.style.width)
  }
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

/** Clears a part of a canvas and keeps what follows within it. */
export function clearArea(context: CanvasRenderingContext2D, area: Bounds): void {
  const { left, top, right, bottom } = area
  context.resetTransform()
  context.beginPath()
  context.rect(left, top, right - left, bottom - top)
  context.clip()
  context.clearRect(left, top, right - left, bottom - top)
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

function overlap(one: Bounds | undefined, other: Bounds): boolean {
  return (
    one !== undefined &&
    one.left < other.right &&
    one.right > other.left &&
    one.top < other.bottom &&
    one.bottom > other.top
  )
}
