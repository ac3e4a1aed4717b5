import type { Point } from './board_geometry'

/** In milliseconds: the speed of a release is taken over this time. */
const speedWindow = 80

/** How fast something was moving when it was let go. */
export class BoardSpeed {
  private samples: { point: Point; time: number }[] = []

  add(point: Point, time: number): void {
    // of several fingers that move at once, each has an event of its own
    const earlier = this.recent(time).filter((one) => one.time !== time)
    this.samples = [...earlier, { point, time }]
  }

  /** For each second. */
  at(time: number): Point {
    const [first, ...later] = this.recent(time)
    const last = later.at(-1)
    if (!first || !last) return { x: 0, y: 0 }
    const perSecond = 1000 / (last.time - first.time)
    return {
      x: (last.point.x - first.point.x) * perSecond,
      y: (last.point.y - first.point.y) * perSecond,
    }
  }

  private recent(time: number) {
    return this.samples.filter((one) => time - one.time < speedWindow)
  }
}
