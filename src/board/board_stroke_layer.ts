import { clipTo, contextOf } from './board_canvas'
import { type Bounds, overlap } from './board_geometry'

export interface StrokeBrush<Stroke> {
  /** The part of the canvas that a stroke takes. */
  areaOf(stroke: Stroke): Bounds
  /** Sets what all strokes have in common. */
  prepare(context: CanvasRenderingContext2D): void
  draw(context: CanvasRenderingContext2D, stroke: Stroke): void
}

/**
 * In pixels of the canvas. A line that is cut off comes out a little different; cut along the same
 * squares every time, the strokes that stay after an undo look exactly as before.
 */
const squareSize = 512

/**
 * A canvas of finished strokes. A new one goes on top, and where one was taken away only the squares
 * around it are drawn again: the work does not grow with the strokes on the page.
 */
export class BoardStrokeLayer<Stroke> {
  readonly context: CanvasRenderingContext2D
  private readonly brush: StrokeBrush<Stroke>
  private drawn = new Map<Stroke, Bounds>()

  constructor(canvas: HTMLCanvasElement, brush: StrokeBrush<Stroke>) {
    this.context = contextOf(canvas)
    this.brush = brush
  }

  get isEmpty(): boolean {
    return this.drawn.size === 0
  }

  redraw(strokes: readonly Stroke[]): void {
    // a canvas takes its memory when it is first touched, also by emptying it
    if (strokes.length === 0 && this.isEmpty) return
    this.drawn = new Map(strokes.map((stroke) => [stroke, this.brush.areaOf(stroke)]))
    for (const square of this.squares()) this.paint(square, this.drawn, true)
  }

  /** Draws what has changed since the last call. */
  update(strokes: readonly Stroke[]): void {
    const gone = new Map(this.drawn)
    const added = new Map<Stroke, Bounds>()
    for (const stroke of strokes) {
      if (!gone.delete(stroke)) added.set(stroke, this.brush.areaOf(stroke))
    }
    for (const stroke of gone.keys()) this.drawn.delete(stroke)
    for (const [stroke, area] of added) this.drawn.set(stroke, area)
    const emptied = [...gone.values()]
    for (const square of this.squares()) {
      if (emptied.some((area) => overlap(area, square))) this.paint(square, this.drawn, true)
      else if (added.size > 0) this.paint(square, added, false)
    }
  }

  private paint(square: Bounds, strokes: Map<Stroke, Bounds>, isEmptied: boolean): void {
    const { context } = this
    context.save()
    clipTo(context, square, isEmptied)
    this.brush.prepare(context)
    for (const [stroke, area] of strokes) {
      if (overlap(area, square)) this.brush.draw(context, stroke)
    }
    context.restore()
  }

  private *squares(): Generator<Bounds> {
    const { width, height } = this.context.canvas
    for (let top = 0; top < height; top += squareSize) {
      for (let left = 0; left < width; left += squareSize) {
        yield { left, top, right: left + squareSize, bottom: top + squareSize }
      }
    }
  }
}
