import { type Point, spreadOf } from '../../board/board_geometry'
import { BoardSpeed } from '../../board/board_speed'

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

/** Makes taps, drags and pinches of touches. Each finger that comes or goes begins a new gesture. */
export class ZVGestureDetector {
  private readonly handlers: GestureHandlers
  private readonly pointers = new Map<number, Point>()
  private state: 'idle' | 'tap' | 'waiting' | 'moving' = 'idle'
  private origin = { focal: { x: 0, y: 0 }, span: 0 }
  private speed = new BoardSpeed()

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
    this.speed.add(focal, time)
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
    this.speed = new BoardSpeed()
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
    if (this.state === 'moving') this.handlers.onEnd(this.speed.at(time))
  }

  private fingers(): { focal: Point; span: number } {
    return spreadOf([...this.pointers.values()])
  }
}
