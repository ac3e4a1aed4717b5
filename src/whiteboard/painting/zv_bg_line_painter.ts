import { applyStyle, canvasArea, type LineStyle } from '../../board/board_canvas'
import { BoardStrokeLayer } from '../../board/board_stroke_layer'
import type { ZVBoardImageModel } from '../zv_board_image_model'
import type { ZVBoardLineTrace } from '../zv_board_line_trace'

/** An image as it lies on the canvas. */
export interface PaintedImage {
  readonly image: ZVBoardImageModel
  /** From the image's pixels to those of the canvas. */
  readonly matrix: DOMMatrix
}

/** Draws the finished strokes, each on its image. */
export class ZVBGLinePainter {
  readonly layer: BoardStrokeLayer<ZVBoardLineTrace>
  private images: readonly PaintedImage[] = []
  private style: LineStyle = { color: '', width: 0 }
  private readonly matrices = new WeakMap<ZVBoardLineTrace, DOMMatrix>()

  constructor(canvas: HTMLCanvasElement) {
    const matrixOf = (trace: ZVBoardLineTrace) => this.matrices.get(trace) ?? new DOMMatrix()
    this.layer = new BoardStrokeLayer(canvas, {
      areaOf: (trace) => canvasArea(trace.bounds, matrixOf(trace), this.style.width),
      prepare: (context) => applyStyle(context, this.style),
      draw: (context, trace) => {
        context.setTransform(matrixOf(trace))
        context.stroke(trace.path)
      },
    })
  }

  redraw(images: readonly PaintedImage[], style: LineStyle): void {
    this.images = images
    this.style = style
    this.layer.redraw(this.traces())
  }

  /** Draws what has changed since the last call. */
  update(): void {
    this.layer.update(this.traces())
  }

  private traces(): ZVBoardLineTrace[] {
    for (const { image, matrix } of this.images) {
      for (const trace of image.lineTraces) this.matrices.set(trace, matrix)
    }
    return this.images.flatMap(({ image }) => image.lineTraces)
  }
}
