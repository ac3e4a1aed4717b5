import { makeAutoObservable, observableStruct } from 'mobx'
import type { Size } from './zv_board_layout'
import type { Point } from './zv_data_optimize'

/** The content is magnified `scale` times, and its corner lies at `x` and `y` in the view. */
export interface ViewerPlace extends Point {
  readonly scale: number
}

export interface ViewerBounds {
  readonly view: Size
  readonly content: Size
  /** How far the view may be moved beyond the content. */
  readonly margin: Point
}

const start: ViewerPlace = { scale: 1, x: 0, y: 0 }
const nothing: ViewerBounds = {
  view: { width: 0, height: 0 },
  content: { width: 0, height: 0 },
  margin: start,
}
const maxScale = 3
/** In logical pixels a second: a slower release stops dead. */
const minGlideSpeed = 50

/** Moves and magnifies the content of a view, within its limits, and lets it glide on. */
export class QorInteractiveViewer {
  place: ViewerPlace = start
  private bounds = nothing
  /** The point of the content that the fingers hold, and the scale at which they took it. */
  private grip: { scene: Point; scale: number } | undefined = undefined
  private frame: number | undefined = undefined

  constructor() {
    makeAutoObservable<QorInteractiveViewer, 'bounds' | 'grip' | 'frame'>(
      this,
      { place: observableStruct, bounds: false, grip: false, frame: false },
      { autoBind: true },
    )
  }

  reset(): void {
    this.stop()
    this.place = start
  }

  /** Goes back to the corner and keeps the magnification. */
  resetTranslation(): void {
    this.stop()
    this.put(this.place.scale, start, start)
  }

  setBounds(bounds: ViewerBounds): void {
    this.bounds = bounds
    this.put(this.place.scale, start, this.place)
  }

  startGesture(focal: Point): void {
    this.stop()
    this.grip = { scene: this.toScene(focal), scale: this.place.scale }
  }

  /** `scale` counts from the start of the gesture. */
  updateGesture(focal: Point, scale: number): void {
    if (!this.grip) return
    this.put(this.grip.scale * scale, this.grip.scene, focal)
    // at a limit the fingers slide over the content, and it follows at once when they turn back
    this.grip.scene = this.toScene(focal)
  }

  /** The velocity is in logical pixels a second. */
  endGesture(velocity: Point): void {
    this.grip = undefined
    const speed = Math.hypot(velocity.x, velocity.y)
    if (speed < minGlideSpeed) return
    const { x, y } = this.place
    const reach = -1 / Math.log(0.0000135)
    const duration = (1000 * Math.log(10 / speed)) / Math.log(0.000000135)
    this.glide(duration, (part) => {
      this.put(this.place.scale, start, {
        x: x + velocity.x * reach * part,
        y: y + velocity.y * reach * part,
      })
    })
  }

  panBy(x: number, y: number): void {
    this.stop()
    this.put(this.place.scale, start, { x: this.place.x + x, y: this.place.y + y })
  }

  zoomBy(factor: number, focal: Point): void {
    this.stop()
    this.put(this.place.scale * factor, this.toScene(focal), focal)
  }

  /** The fingers hold the page no longer, and a glide ends. True when there was one. */
  stop(): boolean {
    this.grip = undefined
    if (this.frame === undefined) return false
    cancelAnimationFrame(this.frame)
    this.frame = undefined
    return true
  }

  /** Lays a point of the content under a point of the view, as far as the limits allow. */
  private put(wanted: number, scene: Point, focal: Point): void {
    const scale = Math.min(maxScale, Math.max(1, wanted))
    const { view, content, margin } = this.bounds
    const within = (place: number, size: number, length: number, free: number) =>
      Math.min(free * scale, Math.max(size - (length + free) * scale, place))
    this.place = {
      scale,
      x: within(focal.x - scene.x * scale, view.width, content.width, margin.x),
      y: within(focal.y - scene.y * scale, view.height, content.height, margin.y),
    }
  }

  private toScene({ x, y }: Point): Point {
    const { place } = this
    return { x: (x - place.x) / place.scale, y: (y - place.y) / place.scale }
  }

  private glide(duration: number, move: (part: number) => void): void {
    const begun = performance.now()
    const step = (now: number) => {
      const time = Math.min(1, Math.max(0, now - begun) / duration)
      this.frame = time < 1 ? requestAnimationFrame(step) : undefined
      move(1 - (1 - time) ** 2)
    }
    this.frame = requestAnimationFrame(step)
  }
}
