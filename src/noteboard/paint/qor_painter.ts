import { applyStyle, clipTo, contextOf } from '../../board/board_canvas'
import type { Bounds } from '../../board/board_geometry'
import { BoardStrokeLayer } from '../../board/board_stroke_layer'
import type { QNSBPathModel } from '../strokes/qnsb_path_model'
import { cssColor, type QorSNBPaint } from '../strokes/qor_snb_paint'
import { QorSNBCanvas } from './qor_snb_canvas'

/** Draws strokes on a context whose units are those of the board. */
export class QorSNBBrush {
  /** What the context is set to: setting it for each of a thousand strokes takes its time. */
  private last: { paint: QorSNBPaint; dash: number } | undefined
  private readonly thinnest: number

  /** `thinnest`: a thinner line is drawn so wide. */
  constructor(thinnest = 0) {
    this.thinnest = thinnest
  }

  draw(context: CanvasRenderingContext2D, { path, paint }: QNSBPathModel): void {
    if (path.segmentCount === 0) return
    this.use(context, paint, path.dash)
    const { left, top, right, bottom } = path.bounds
    if (paint.style === 'fill') context.fill(path.toPath2D())
    else if (left < right || top < bottom) context.stroke(path.toPath2D())
    else {
      // a canvas draws nothing for a line without a length
      context.beginPath()
      context.arc(left, top, context.lineWidth / 2, 0, 2 * Math.PI)
      context.fill()
    }
  }

  private use(context: CanvasRenderingContext2D, paint: QorSNBPaint, dash: number): void {
    const { last } = this
    const { color, strokeWidth, blendMode } = paint
    const isSame = last?.paint.color === color && last.paint.strokeWidth === strokeWidth
    if (isSame && last.paint.blendMode === blendMode && last.dash === dash) return
    this.last = { paint, dash }
    const clears = blendMode === 'clear'
    context.globalCompositeOperation = clears ? 'destination-out' : 'source-over'
    context.fillStyle = clears ? 'black' : cssColor(color)
    applyStyle(context, { color: context.fillStyle, width: Math.max(strokeWidth, this.thinnest) })
    context.setLineDash(dash > 0 ? [dash] : [])
  }
}

/** A canvas of finished strokes. */
export class QorPainter extends BoardStrokeLayer<QNSBPathModel> {
  readonly canvas: QorSNBCanvas

  constructor(element: HTMLCanvasElement) {
    const canvas = new QorSNBCanvas(element)
    let brush = new QorSNBBrush()
    super(element, {
      areaOf: ({ path, paint }) => canvas.areaOf(path.bounds, paint.strokeWidth),
      prepare: (context) => {
        // the context has lost its settings
        brush = new QorSNBBrush(canvas.thinnest)
        canvas.enter(context)
      },
      draw: (context, stroke) => brush.draw(context, stroke),
    })
    this.canvas = canvas
  }
}

/**
 * Draws the stroke under the pen only where it has grown: this canvas may reach the screen while it
 * is being drawn on, and nothing on it should flicker.
 */
export class QorSNBCurrentPainter {
  readonly canvas: QorSNBCanvas
  readonly context: CanvasRenderingContext2D
  /** The stroke on the canvas, how much of it is drawn, and the pixels that this takes. */
  private drawn: { stroke: QNSBPathModel; segments: number; area: Bounds } | undefined

  constructor(element: HTMLCanvasElement) {
    this.canvas = new QorSNBCanvas(element)
    this.context = contextOf(element, true)
  }

  get isEmpty(): boolean {
    return !this.drawn
  }

  redraw(stroke: QNSBPathModel | undefined): void {
    this.clear()
    this.update(stroke)
  }

  update(stroke: QNSBPathModel | undefined): void {
    if (this.drawn?.stroke !== stroke) this.clear()
    if (!stroke) return
    const { context, canvas } = this
    const { path, paint } = stroke
    const areaOf = (bounds: Bounds) => canvas.areaOf(bounds, paint.strokeWidth)
    context.save()
    clipTo(context, areaOf(path.boundsFrom(this.drawn?.segments ?? 0)), true)
    canvas.enter(context)
    new QorSNBBrush(canvas.thinnest).draw(context, stroke)
    context.restore()
    this.drawn = { stroke, segments: path.segmentCount, area: areaOf(path.bounds) }
  }

  private clear(): void {
    if (!this.drawn) return
    const { left, top, right, bottom } = this.drawn.area
    this.context.clearRect(left, top, right - left, bottom - top)
    this.drawn = undefined
  }
}
