import type { Point } from './zv_data_optimize'

export interface GestureHandlers {
  /** A touch. False: it only stopped something, and no tap follows. */
  onDown: () => boolean
  onTapUp: (point: Point) => void
  onStart: (focal: Point) => void
  /** The middle of the fingers, and how far they have spread since the start. */
  onUpdate: (focal: Point, scale: number) => void
  /** In logical pixels a second. */
  onEnd: (velocity: Point) => void
}

/** In logical pixels: a touch that moves less is a tap. */
const slop = 8
/** In milliseconds: the speed of a release is taken over this time. */
const speedWindow = 80

interface Sample extends Point {
  readonly time: number
}

/** Makes taps, drags and pinches of touches. Each finger that comes or goes begins a new gesture. */
export class ZVGestureDetector {
  private readonly handlers: GestureHandlers
  private readonly pointers = new Map<number, Point>()
  private state: 'idle' | 'tap' | 'waiting' | 'moving' = 'idle'
  private origin = { focal: { x: 0, y: 0 }, span: 0 }
  private samples: Sample[] = []

  constructor(handlers: GestureHandlers) {
    this.handlers = handlers
  }

  down(id: number, point: Point): void {
    this.end()
    const isTap = this.handlers.onDown() && this.pointers.size === 0
    this.pointers.set(id, point)
    this.wait(isTap ? 'tap' : 'waiting')
  }

  move(id: number, point: Point, time: number): void {
    if (!this.pointers.has(id)) return
    this.pointers.set(id, point)
    const { focal, span } = this.fingers()
    if (this.state !== 'moving') this.start(focal, span)
    if (this.state !== 'moving') return
    // of several fingers that move at once, each has an event of its own
    const earlier = this.samples.filter((one) => one.time !== time && time - one.time < speedWindow)
    this.samples = [...earlier, { ...focal, time }]
    this.handlers.onUpdate(focal, this.origin.span > 0 ? span / this.origin.span : 1)
  }

  up(id: number, time: number): void {
    const point = this.pointers.get(id)
    if (!point) return
    if (this.state === 'tap') this.handlers.onTapUp(point)
    this.end(time)
    this.pointers.delete(id)
    this.wait(this.pointers.size > 0 ? 'waiting' : 'idle')
  }

  cancel(id: number): void {
    if (!this.pointers.delete(id)) return
    this.end()
    this.wait(this.pointers.size > 0 ? 'waiting' : 'idle')
  }

  private wait(state: 'idle' | 'tap' | 'waiting'): void {
    this.state = state
    this.origin = this.fingers()
    this.samples = []
  }

  private start(focal: Point, span: number): void {
    const { origin } = this
    const moved = Math.hypot(focal.x - origin.focal.x, focal.y - origin.focal.y)
    if (moved < slop && Math.abs(span - origin.span) < slop / 2) return
    this.state = 'moving'
    this.origin = { focal, span }
    this.handlers.onStart(focal)
  }

  private end(time = Infinity): void {
    if (this.state !== 'moving') return
    const [first, ...later] = this.samples.filter((one) => time - one.time < speedWindow)
    this.handlers.onEnd(speedBetween(first, later.at(-1)))
  }

  /** The middle of the fingers and their mean distance from it. */
  private fingers(): { focal: Point; span: number } {
    const points = [...this.pointers.values()]
    if (points.length === 0) return { focal: { x: 0, y: 0 }, span: 0 }
    const focal = { x: mean(points.map(({ x }) => x)), y: mean(points.map(({ y }) => y)) }
    const span = mean(points.map(({ x, y }) => Math.hypot(x - focal.x, y - focal.y)))
    return { focal, span }
  }
}

function speedBetween(first: Sample | undefined, last: Sample | undefined): Point {
  if (!first || !last || last.time === first.time) return { x: 0, y: 0 }
  const perSecond = 1000 / (last.time - first.time)
  return { x: (last.x - first.x) * perSecond, y: (last.y - first.y) * perSecond }
}

function mean(values: readonly number[]): number {
  return values.reduce((sum, value) => sum + value, 0) / values.length
}
