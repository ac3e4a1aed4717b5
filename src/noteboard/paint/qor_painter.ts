import { applyStyle, canvasArea, clipTo, contextOf } from '../../board/board_canvas'
import { BoardStrokeLayer } from '../../board/board_stroke_layer'
import type { QNSBPathModel } from '../strokes/qnsb_path_model'
import { cssColor, type QorSNBPaint } from '../strokes/qor_snb_paint'

/** Draws strokes on a context whose units are those of the board. */
export class QorSNBBrush {
  /** What the context is set to: setting it for each of a thousand strokes takes its time. */
  private last: { paint: QorSNBPaint; dash: number } | undefined

  /** The context has lost its settings. */
  reset(): void {
    this.last = undefined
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
      context.arc(left, top, paint.strokeWidth / 2, 0, 2 * Math.PI)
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
    applyStyle(context, { color: context.fillStyle, width: strokeWidth })
    context.setLineDash(dash > 0 ? [dash] : [])
  }
}

/** A canvas of finished strokes. */
export class QorPainter {
  private readonly layer: BoardStrokeLayer<QNSBPathModel>
  /** From the board to the pixels of the canvas. */
  private matrix = new DOMMatrix()

  constructor(canvas: HTMLCanvasElement) {
    const brush = new QorSNBBrush()
    this.layer = new BoardStrokeLayer(canvas, {
      areaOf: ({ path, paint }) => canvasArea(path.bounds, this.matrix, paint.strokeWidth),
      prepare: (context) => {
        brush.reset()
        context.setTransform(this.matrix)
      },
      draw: (context, stroke) => brush.draw(context, stroke),
    })
  }

  redraw(strokes: readonly QNSBPathModel[], matrix: DOMMatrix): void {
    this.matrix = matrix
    this.layer.redraw(strokes)
  }

  update(strokes: readonly QNSBPathModel[]): void {
    this.layer.update(strokes)
  }
}

/**
 * Draws the stroke under the pen only where it has grown: this canvas may reach the screen while it
 * is being drawn on, and nothing on it should flicker.
 */
export class QorSNBCurrentPainter {
  private readonly context: CanvasRenderingContext2D
  private matrix = new DOMMatrix()
  private drawn: { stroke: QNSBPathModel; segments: number } | undefined

  constructor(canvas: HTMLCanvasElement) {
    this.context = contextOf(canvas, true)
  }

  redraw(stroke: QNSBPathModel | undefined, matrix: DOMMatrix): void {
    this.matrix = matrix
    this.update(undefined)
    this.update(stroke)
  }

  update(stroke: QNSBPathModel | undefined): void {
    const { context, drawn, matrix } = this
    if (drawn && drawn.stroke !== stroke) {
      context.clearRect(0, 0, context.canvas.width, context.canvas.height)
    }
    this.drawn = stroke && { stroke, segments: stroke.path.segmentCount }
    if (!stroke) return
    const grown = stroke.path.boundsFrom(drawn?.stroke === stroke ? drawn.segments : 0)
    context.save()
    clipTo(context, canvasArea(grown, matrix, stroke.paint.strokeWidth), true)
    context.setTransform(matrix)
    new QorSNBBrush().draw(context, stroke)
    context.restore()
  }
}
