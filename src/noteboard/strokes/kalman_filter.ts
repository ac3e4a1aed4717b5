import { type Point, stepsTo } from '../../board/board_geometry'

const processNoise = 0.005
const measurementNoise = 0.05
/** Where the covariance settles, and with it the part of the way that each step goes. */
const covariance =
  (processNoise + Math.sqrt(processNoise ** 2 + 4 * processNoise * measurementNoise)) / 2
const gain = covariance / (covariance + measurementNoise)

/**
 * Smooths the way of one stroke. It follows in short steps, however far apart the samples are: the
 * same line comes out whether it was written fast or slowly.
 */
export class KalmanFilter {
  private position: Point
  private estimate: Point

  constructor(start: Point) {
    this.position = start
    this.estimate = start
  }

  /** Goes the way to the next position in steps of at most this length. */
  follow(next: Point, longest: number): Point {
    for (const point of stepsTo(next, this.position, longest)) this.filter(point)
    this.position = next
    return this.estimate
  }

  private filter(position: Point): void {
    const { x, y } = this.estimate
    this.estimate = { x: x + gain * (position.x - x), y: y + gain * (position.y - y) }
  }
}
