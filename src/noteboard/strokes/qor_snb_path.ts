import { around, type Bounds, boundsOf, type Point } from '../../board/board_geometry'

/** A straight piece has no control point. */
interface Segment {
  readonly control?: Point
  readonly end: Point
}

/** One line of straight and curved pieces, which may be closed and may be drawn in dashes. */
export class QorSNBPath {
  readonly start: Point
  /** The length of each dash and each gap. 0: the line is solid. */
  readonly dash: number
  private readonly segments: Segment[] = []
  private isClosed = false
  private known: { bounds: Bounds; segments: number } | undefined
  private drawn: { path: Path2D; segments: number } | undefined

  constructor(start: Point, dash = 0) {
    this.start = start
    this.dash = dash
  }

  /** The curves that bend at some points and run through the middles between them. */
  static through(points: readonly Point[]): QorSNBPath | undefined {
    let [last] = points
    if (!last) return undefined
    const path = new QorSNBPath(last)
    for (const point of points.slice(1)) {
      path.curveTowards(last, point)
      last = point
    }
    return path
  }

  get segmentCount(): number {
    return this.segments.length
  }

  get end(): Point {
    return this.isClosed ? this.start : (this.segments.at(-1)?.end ?? this.start)
  }

  /** With the control points. A line that grows is measured only where it has grown. */
  get bounds(): Bounds {
    const { length } = this.segments
    if (this.known?.segments !== length) {
      const grown = this.boundsFrom(this.known?.segments ?? 0)
      this.known = {
        bounds: this.known ? around(this.known.bounds, grown) : grown,
        segments: length,
      }
    }
    return this.known.bounds
  }

  /** Of the segments from this one on. */
  boundsFrom(index: number): Bounds {
    const points = [this.segments[index - 1]?.end ?? this.start]
    for (const { control, end } of this.segments.slice(index)) points.push(control ?? end, end)
    return boundsOf(points)
  }

  lineTo(end: Point): this {
    return this.add({ end })
  }

  /** Bends at `last` and ends half way to `next`. */
  curveTowards(last: Point, next: Point): this {
    return this.add({ control: last, end: { x: (last.x + next.x) / 2, y: (last.y + next.y) / 2 } })
  }

  close(): this {
    this.isClosed = true
    this.drawn = undefined
    return this
  }

  /** Where each piece of ink begins and ends. Only a straight line keeps its dashes when finished. */
  contours(): [start: Point, end: Point][] {
    const { start, end, dash } = this
    if (this.segments.length === 0) return []
    if (dash === 0) return [[start, end]]
    const length = Math.hypot(end.x - start.x, end.y - start.y)
    const at = (distance: number) => ({
      x: start.x + ((end.x - start.x) * Math.min(distance, length)) / length,
      y: start.y + ((end.y - start.y) * Math.min(distance, length)) / length,
    })
    return Array.from({ length: Math.ceil(length / (2 * dash)) }, (_, index) => [
      at(2 * index * dash),
      at((2 * index + 1) * dash),
    ])
  }

  /** Made once and continued: the browser keeps what it has worked out for a path. */
  toPath2D(): Path2D {
    if (this.drawn?.segments === this.segments.length) return this.drawn.path
    const { path, segments } = this.drawn ?? { path: new Path2D(), segments: 0 }
    if (!this.drawn) path.moveTo(this.start.x, this.start.y)
    for (const { control, end } of this.segments.slice(segments)) {
      if (control) path.quadraticCurveTo(control.x, control.y, end.x, end.y)
      else path.lineTo(end.x, end.y)
    }
    if (this.isClosed) path.closePath()
    this.drawn = { path, segments: this.segments.length }
    return path
  }

  private add(segment: Segment): this {
    this.segments.push(segment)
    return this
  }
}
