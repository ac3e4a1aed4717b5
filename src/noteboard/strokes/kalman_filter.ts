import type { Point } from '../../board/board_geometry'

const processNoise = 0.005
const measurementNoise = 0.05
/** So often the first position is fed before it counts, since the estimate begins at (1, 1). */
const primingSteps = 16

/** Smooths the positions of one stroke. Both axes have the same noise, and so the same gain. */
export class KalmanFilter {
  private estimate: Point = { x: 1, y: 1 }
  private covariance = 1

  /** The first point of the stroke. */
  start(position: Point): Point {
    for (let step = 0; step < primingSteps; step++) this.filter(position)
    return this.filter(position)
  }

  filter(position: Point): Point {
    const prior = this.covariance + processNoise
    const gain = prior / (prior + measurementNoise)
    const { x, y } = this.estimate
    this.estimate = { x: x + gain * (position.x - x), y: y + gain * (position.y - y) }
    this.covariance = (1 - gain) * prior
    return this.estimate
  }
}
