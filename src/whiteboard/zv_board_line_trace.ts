import { type Bounds, boundsOf, type Point } from '../board/board_geometry'

/** One stroke, in the pixels of its image. */
export class ZVBoardLineTrace {
  readonly points: readonly Point[]
  private drawnPath: Path2D | undefined
  private drawnBounds: Bounds | undefined

  constructor(points: readonly Point[]) {
    this.points = points
  }

  /** Made once: the browser keeps what it has worked out for a path. */
  get path(): Path2D {
    this.drawnPath ??= tracePath(this.points)
    return this.drawnPath
  }

  get bounds(): Bounds {
    this.drawnBounds ??= boundsOf(this.points)
    return this.drawnBounds
  }
}

/** The line that a stroke is drawn as. Its curves run through the middles between the points. */
export function tracePath(points: readonly Point[]): Path2D {
  const path = new Path2D()
  const [first] = points
  const last = points.at(-1)
  if (!first || !last || first === last) return path
  path.moveTo(first.x, first.y)
  for (let index = 1; index < points.length - 1; index++) addCurve(path, points, index)
  const isDot = points.every(({ x, y }) => x === first.x && y === first.y)
  // a canvas draws nothing for a line without a length
  path.lineTo(isDot ? last.x + 0.1 : last.x, last.y)
  return path
}

/** The curve that ends half way before a point that is not the last. */
export function addCurve(path: Path2D, points: readonly Point[], index: number): void {
  const from = points[index - 1]
  const to = points[index]
  if (from && to) path.quadraticCurveTo(from.x, from.y, (from.x + to.x) / 2, (from.y + to.y) / 2)
}
