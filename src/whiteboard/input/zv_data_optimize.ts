import { type Point, pointToLineSegmentDistance } from '../../board/board_geometry'

/** In image pixels: a point nearer than this to the simplified line is left out. */
const tolerance = 1

/** The arithmetic of strokes. */
export class ZVDataOptimize {
  /** The right and the bottom edge lie outside. */
  static isPointInRect({ x, y }: Point, width: number, height: number): boolean {
    return x >= 0 && x < width && y >= 0 && y < height
  }

  /** Where the way from a point inside the box to one outside crosses the border. */
  static intersectionPointInRect(
    inside: Point,
    outside: Point,
    width: number,
    height: number,
  ): Point {
    const part = Math.min(
      partWithin(inside.x, outside.x, width),
      partWithin(inside.y, outside.y, height),
    )
    return {
      x: inside.x + (outside.x - inside.x) * part,
      y: inside.y + (outside.y - inside.y) * part,
    }
  }

  /**
   * How far a point lies from the line between two others. Beyond its ends, and when both ends are
   * one, the nearer end counts: a circle, or a line drawn to and fro, would vanish otherwise.
   */
  static getDistance(last: Point, point: Point, first: Point): number {
    return pointToLineSegmentDistance(point, first, last)
  }

  /**
   * Leaves out the points that the line does not need. Where a part bends too far it is split
   * before its farthest point, and the piece across the split stays as it was drawn.
   */
  static approximateLineData(points: readonly Point[]): Point[] {
    const kept = new Set<number>()
    const parts: [first: number, last: number][] = [[0, points.length - 1]]
    for (let part = parts.pop(); part; part = parts.pop()) {
      const [first, last] = part
      const split = farthestBetween(points, first, last)
      if (split) parts.push([first, split - 1], [split, last])
      else kept.add(first).add(last)
    }
    return points.filter((_, index) => kept.has(index))
  }
}

/** Which part of the way from one coordinate to another lies between 0 and the end. */
function partWithin(from: number, to: number, end: number): number {
  if (to < 0) return from / (from - to)
  return to > end ? (end - from) / (to - from) : 1
}

/** The inner point that lies too far from the line between the ends, if there is one. */
function farthestBetween(
  points: readonly Point[],
  first: number,
  last: number,
): number | undefined {
  const start = points[first]
  const end = points[last]
  if (!start || !end) return undefined
  let distance = 0
  let farthest: number | undefined
  for (let index = first + 1; index < last; index++) {
    const next = ZVDataOptimize.getDistance(end, points[index] ?? end, start)
    if (next > distance) {
      distance = next
      farthest = index
    }
  }
  return distance < tolerance ? undefined : farthest
}
