import { makeAutoObservable, observableStruct } from 'mobx'
import type { Point, Size } from './board_geometry'

/** The content is magnified `scale` times, and its corner lies at `x` and `y` in the view. */
export interface ViewerPlace extends Point {
  readonly scale: number
}

export interface ViewerBounds {
  readonly view: Size
  readonly content: Size
  /** How far the view may be moved beyond the content. */
  readonly margin: Point
  /** How much further than that at the bottom. */
  readonly below?: number
  /** So much of the content is empty at each side. Half of what the view can show of the rest stays in it. */
  readonly blank?: Point
  /** 1 and 3 unless given. */
  readonly minScale?: number
  readonly maxScale?: number
}

const start: ViewerPlace = { scale: 1, x: 0, y: 0 }
const nothing: ViewerBounds = {
  view: { width: 0, height: 0 },
  content: { width: 0, height: 0 },
  margin: start,
}
/** In logical pixels a second: a slower release stops dead. */
const minGlideSpeed = 50
const minPinchSpeed = 0.1
/** Content that fits the view exactly may come out smaller by so much. */
const rounding = 1e-6
/** What is left of a gliding page's speed after a second. */
const drag = 0.0000135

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

  /** Goes to a place, whatever the limits. */
  reset(place = start): void {
    this.stop()
    this.place = place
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
    const { view, content, margin, below = 0, blank = start } = this.bounds
    const { minScale = 1, maxScale = 3 } = this.bounds
    const scale = Math.min(maxScale, Math.max(minScale, wanted))
    const free = { x: view.width - content.width * scale, y: view.height - content.height * scale }
    // content that has become smaller than the view stays inside it
    const beyond = Math.max(free.x, free.y) > rounding ? 0 : scale
    const x = between(focal.x - scene.x * scale, free.x - margin.x * beyond, margin.x * beyond)
    const y = between(
      focal.y - scene.y * scale,
      free.y - (margin.y + below) * beyond,
      margin.y * beyond,
    )
    this.place = {
      scale,
      x: inSight(x, view.width, content.width * scale, blank.x * scale),
      y: inSight(y, view.height, content.height * scale, blank.y * scale),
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

/** How long a glide takes to slow down from one speed to another. */
function secondsUntil(slow: number, fast: number): number {
  return Math.log(slow / fast) / Math.log(drag / 100)
}

/** Where content begins that is not lost in its own free space. */
function inSight(place: number, view: number, content: number, blank: number): number {
  if (blank === 0) return place
  const full = content - 2 * blank
  const half = Math.min(view, full) / 2
  return between(place, half - full - blank, view - half - blank)
}

function between(value: number, one: number, other: number): number {
  return Math.min(Math.max(one, other), Math.max(Math.min(one, other), value))
}
