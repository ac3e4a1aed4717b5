import { makeAutoObservable, observableStruct } from 'mobx'
import type { Point, Size } from './board_geometry'

/** The content is magnified `scale` times, and its corner lies at `x` and `y` in the view. */
export interface ViewerPlace extends Point {
  readonly scale: number
}

export interface ViewerBounds {
  /** 1 and 3 unless given. */
  readonly minScale?: number
  readonly maxScale?: number
  /** Between which two points the corner of the content lies, in whatever order. */
  readonly limits: (scale: number) => readonly [Point, Point]
}

const start: Point = { x: 0, y: 0 }
/** In logical pixels a second: a slower release stops dead. */
const minGlideSpeed = 50
const minPinchSpeed = 0.1
/** A page that fits the view exactly may come out smaller by so much. */
const rounding = 1e-6
/** What is left of a gliding page's speed after a second. */
const drag = 0.0000135

/** Moves and magnifies the content of a view, within its limits, and lets it glide on. */
export class QorInteractiveViewer {
  place: ViewerPlace = { ...start, scale: 1 }
  /** Nothing moves before the content is known. */
  private bounds: ViewerBounds = { limits: () => [start, start] }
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

  /** Goes to a place as far as the limits allow, or back to the beginning, not magnified. */
  reset({ scale, x, y }: ViewerPlace = { ...start, scale: 1 }): void {
    this.stop()
    this.put(scale, start, { x, y })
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
    const reach = -1 / Math.log(drag)
    this.glide(secondsUntil(10, speed), (part) => {
      this.put(this.place.scale, start, {
        x: x + velocity.x * reach * part,
        y: y + velocity.y * reach * part,
      })
    })
  }

  /** The velocity is that of the pinch's scale, for each second. */
  endPinch(velocity: number, focal: Point): void {
    this.grip = undefined
    if (Math.abs(velocity) < minPinchSpeed) return
    const { scale } = this.place
    const seconds = secondsUntil(minPinchSpeed, Math.abs(velocity))
    const reach = ((velocity / 10) * ((200 * drag) ** seconds - 1)) / Math.log(200 * drag)
    this.glide(seconds, (part) => this.put(scale + reach * part, this.toScene(focal), focal))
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
  put(wanted: number, scene: Point, focal: Point): void {
    const { minScale = 1, maxScale = 3, limits } = this.bounds
    // no number at all counts as too large
    const scale = wanted <= maxScale ? Math.max(minScale, wanted) : maxScale
    const [one, other] = limits(scale)
    this.place = {
      scale,
      x: between(focal.x - scene.x * scale, one.x, other.x),
      y: between(focal.y - scene.y * scale, one.y, other.y),
    }
  }

  toScene({ x, y }: Point): Point {
    const { place } = this
    return { x: (x - place.x) / place.scale, y: (y - place.y) / place.scale }
  }

  private glide(seconds: number, move: (part: number) => void): void {
    const begun = performance.now()
    const step = (now: number) => {
      const time = Math.min(1, Math.max(0, now - begun) / (1000 * seconds))
      this.frame = time < 1 ? requestAnimationFrame(step) : undefined
      move(1 - (1 - time) ** 2)
    }
    this.frame = requestAnimationFrame(step)
  }
}

/**
 * Of a page that covers its view, and may be moved by so much further up. When it has become smaller it
 * stays inside.
 */
export function pageLimits(view: Size, page: Size, below = 0): ViewerBounds['limits'] {
  return (scale) => {
    const free = { x: view.width - page.width * scale, y: view.height - page.height * scale }
    const isCovering = Math.max(free.x, free.y) <= rounding
    return [start, { x: free.x, y: free.y - (isCovering ? below * scale : 0) }]
  }
}

/** How long a glide takes to slow down from one speed to another. */
function secondsUntil(slow: number, fast: number): number {
  return Math.log(slow / fast) / Math.log(drag / 100)
}

function between(value: number, one: number, other: number): number {
  return Math.min(Math.max(one, other), Math.max(Math.min(one, other), value))
}
