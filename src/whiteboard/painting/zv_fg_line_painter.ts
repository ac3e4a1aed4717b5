import { applyStyle, canvasArea, clipTo, contextOf, type LineStyle } from '../../board/board_canvas'
import { addCurve } from '../zv_board_line_trace'
import { boundsOf, type Point } from '../../board/board_geometry'

/**
 * Draws the stroke under the pen, once a frame and only where it has grown: this canvas may reach
 * the screen while it is being drawn on, and nothing on it should flicker.
 */
export class ZVFGLinePainter {
  readonly context: CanvasRenderingContext2D
  /** The stroke on the canvas, and how many of its points are drawn. */
  private points: readonly Point[] = []
  private drawnPoints = 0
  private path = new Path2D()

  constructor(canvas: HTMLCanvasElement) {
    this.context = contextOf(canvas, true)
  }

  paint(points: readonly Point[], matrix: DOMMatrix, style: LineStyle): void {
    if (points !== this.points) this.begin(points)
    const last = points.at(-1)
    if (!last || points.length === this.drawnPoints) return
    // the last piece ran straight to the pen and becomes a curve now
    const changed = points.slice(Math.max(0, this.drawnPoints - 3))
    for (let index = Math.max(1, this.drawnPoints - 1); index < points.length - 1; index++) {
      addCurve(this.path, points, index)
    }
    this.drawnPoints = points.length
    const line = new Path2D(this.path)
    line.lineTo(last.x, last.y)
    this.context.save()
    clipTo(this.context, canvasArea(boundsOf(changed), matrix, style.width), true)
    applyStyle(this.context, style)
    this.context.setTransform(matrix)
    this.context.stroke(line)
    this.context.restore()
  }

  get isEmpty(): boolean {
    return this.points.length === 0
  }

  clear(): void {
    const { width, height } = this.context.canvas
    this.context.clearRect(0, 0, width, height)
    this.points = []
  }

  private begin(points: readonly Point[]): void {
    this.clear()
    this.points = points
    this.drawnPoints = 0
    this.path = new Path2D()
    const [first] = points
    if (first) this.path.moveTo(first.x, first.y)
  }
}
