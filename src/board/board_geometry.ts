export interface Point {
  readonly x: number
  readonly y: number
}

export interface Size {
  readonly width: number
  readonly height: number
}

export interface Bounds {
  readonly left: number
  readonly top: number
  readonly right: number
  readonly bottom: number
}

export function boundsOf(points: readonly Point[]): Bounds {
  let [left, top, right, bottom] = [Infinity, Infinity, -Infinity, -Infinity]
  for (const { x, y } of points) {
    left = Math.min(left, x)
    top = Math.min(top, y)
    right = Math.max(right, x)
    bottom = Math.max(bottom, y)
  }
  return { left, top, right, bottom }
}

export function around(one: Bounds, other: Bounds): Bounds {
  return {
    left: Math.min(one.left, other.left),
    top: Math.min(one.top, other.top),
    right: Math.max(one.right, other.right),
    bottom: Math.max(one.bottom, other.bottom),
  }
}

/** Bounds that only touch do not overlap. */
export function overlap(one: Bounds, other: Bounds): boolean {
  return (
    one.left < other.right &&
    one.right > other.left &&
    one.top < other.bottom &&
    one.bottom > other.top
  )
}

/** Beyond the ends of the segment, and when both are one, the nearer end counts. */
export function pointToLineSegmentDistance(point: Point, start: Point, end: Point): number {
  const width = end.x - start.x
  const height = end.y - start.y
  const along = (point.x - start.x) * width + (point.y - start.y) * height
  const part = along <= 0 ? 0 : Math.min(1, along / (width * width + height * height))
  return Math.hypot(point.x - start.x - width * part, point.y - start.y - height * part)
}

/** The way to a point in equal steps of at most this length. */
export function stepsTo(end: Point, start: Point, longest: number): Point[] {
  const [width, height] = [end.x - start.x, end.y - start.y]
  const steps = Math.max(1, Math.ceil(Math.hypot(width, height) / longest))
  return Array.from({ length: steps }, (_, index) => {
    const part = (index + 1) / steps
    return { x: start.x + width * part, y: start.y + height * part }
  })
}

/** Whether a point lies in a closed line, as a canvas fills it. */
export function isWithin({ x, y }: Point, outline: readonly Point[]): boolean {
  let winding = 0
  let last = outline.at(-1)
  for (const next of outline) {
    if (last && last.y <= y !== next.y <= y) {
      const crossing = last.x + ((y - last.y) / (next.y - last.y)) * (next.x - last.x)
      if (crossing > x) winding += next.y > last.y ? 1 : -1
    }
    last = next
  }
  return winding !== 0
}

/** The middle of some fingers and their mean distance from it. */
export function spreadOf(points: readonly Point[]): { focal: Point; span: number } {
  if (points.length === 0) return { focal: { x: 0, y: 0 }, span: 0 }
  const focal = { x: mean(points.map(({ x }) => x)), y: mean(points.map(({ y }) => y)) }
  return { focal, span: mean(points.map(({ x, y }) => Math.hypot(x - focal.x, y - focal.y))) }
}

function mean(values: readonly number[]): number {
  return values.reduce((sum, value) => sum + value, 0) / values.length
}

/** The images side by side from (0, 0), in image pixels. */
export function stackImages(images: readonly Size[], direction: 'horizontal' | 'vertical') {
  const corners: Point[] = []
  let [width, height] = [0, 0]
  for (const image of images) {
    const isRow = direction === 'horizontal'
    corners.push(isRow ? { x: width, y: 0 } : { x: 0, y: height })
    width = isRow ? width + image.width : Math.max(width, image.width)
    height = isRow ? Math.max(height, image.height) : height + image.height
  }
  return { width, height, corners }
}
