import { type Point, spreadOf } from '../../board/board_geometry'
import { BoardSpeed } from '../../board/board_speed'

/** Of the latest pointer event. */
interface Contact {
  /** `touch`, `pen` or `mouse`. */
  readonly kind: string
}

export interface QorPointer extends Contact {
  readonly id: number
  readonly point: Point
  /** The longer side of the contact, in logical pixels. */
  readonly size: number
  /** In milliseconds. */
  readonly time: number
}

export interface QorScaleStartDetails extends Contact {
  /** The middle of all pointers, in the view. */
  readonly localFocalPoint: Point
  readonly pointerCount: number
  /** It begins with a first touch, and is not what remains of another gesture. */
  readonly isFirst: boolean
}

export interface QorScaleUpdateDetails extends Omit<QorScaleStartDetails, 'isFirst'> {
  /** Both count from the start of the gesture. */
  readonly scale: number
  readonly rotation: number
}

export interface QorScaleEndDetails extends Contact {
  /** For each second. Zero unless it was a fling. */
  readonly velocity: Point
  readonly scaleVelocity: number
  /** Those that are still down. */
  readonly pointerCount: number
  /** The system has taken the pointer away. */
  readonly isCancelled: boolean
}

export interface QorScaleHandlers {
  onStart(details: QorScaleStartDetails): void
  onUpdate(details: QorScaleUpdateDetails): void
  onEnd(details: QorScaleEndDetails): void
}

/** In logical pixels: two fingers that are no further apart move the board without zooming it. */
const pinchDistance = 180
/** In logical pixels a second. */
const flingSpeed = { min: 50, max: 8000 }

/**
 * Makes gestures of pointers. The first pointer starts one at once, since nothing competes for it.
 * A pointer that comes or goes ends it, and the next movement starts another.
 */
export class QorScaleGestureRecognizer {
  private readonly handlers: QorScaleHandlers
  /** In the order in which they went down. */
  private readonly pointers = new Map<number, QorPointer & { speed: BoardSpeed }>()
  private state: 'ready' | 'accepted' | 'started' = 'ready'
  private focal: Point = { x: 0, y: 0 }
  private span = 0
  private initial = { span: 0, angle: 0 }
  private isSpread = false
  private scaleSpeed = new BoardSpeed()

  constructor(handlers: QorScaleHandlers) {
    this.handlers = handlers
  }

  down(pointer: QorPointer): void {
    const isFirst = this.state === 'ready'
    this.pointers.set(pointer.id, { ...pointer, speed: new BoardSpeed() })
    this.measure()
    this.reconfigure(pointer)
    if (isFirst) this.start(pointer, true)
  }

  /** The pointer stays of the kind as which it went down. */
  move(moved: Omit<QorPointer, 'kind'>): void {
    const known = this.pointers.get(moved.id)
    if (!known) return
    const pointer = { ...known, ...moved }
    this.pointers.set(pointer.id, pointer)
    pointer.speed.add(pointer.point, pointer.time)
    const wasSpread = this.isSpread
    this.measure()
    if (this.isSpread && !wasSpread) this.reconfigure(pointer)
    if (this.state !== 'started') this.start(pointer, false)
    const scale = this.initial.span > 0 ? this.span / this.initial.span : 1
    this.scaleSpeed.add({ x: scale, y: 0 }, pointer.time)
    const rotation = this.angle() - this.initial.angle
    this.handlers.onUpdate({ ...this.details(pointer), scale, rotation })
  }

  /** Without a time the pointer was not lifted but taken away. */
  up(id: number, time?: number): void {
    const pointer = this.pointers.get(id)
    if (!pointer) return
    this.pointers.delete(id)
    this.measure()
    this.reconfigure({ ...pointer, time: time ?? Infinity }, pointer.speed)
    if (this.pointers.size === 0) this.state = 'ready'
  }

  private start(contact: Contact, isFirst: boolean): void {
    this.state = 'started'
    this.handlers.onStart({ ...this.details(contact), isFirst })
  }

  /** Ends the gesture, and lets the next one count from here. */
  private reconfigure({ kind, time }: QorPointer, speed?: BoardSpeed): void {
    const wasStarted = this.state === 'started'
    const scaleVelocity = this.scaleSpeed.at(time).x
    this.state = 'accepted'
    this.initial = { span: this.span, angle: this.angle() }
    this.scaleSpeed = new BoardSpeed()
    if (!wasStarted) return
    this.handlers.onEnd({
      kind,
      velocity: flingOf(speed?.at(time)),
      scaleVelocity,
      pointerCount: this.pointers.size,
      isCancelled: time === Infinity,
    })
  }

  private measure(): void {
    const { focal, span } = spreadOf([...this.pointers.values()].map(({ point }) => point))
    const isPair = this.pointers.size === 2
    this.focal = focal
    this.isSpread = isPair && 2 * span > pinchDistance
    if (this.isSpread || !isPair) this.span = span
  }

  /** Of the line between the first two pointers. */
  private angle(): number {
    const [one, other] = this.pointers.values()
    return one && other ? Math.atan2(one.point.y - other.point.y, one.point.x - other.point.x) : 0
  }

  private details({ kind }: Contact) {
    return { kind, localFocalPoint: this.focal, pointerCount: this.pointers.size }
  }
}

function flingOf({ x, y }: Point = { x: 0, y: 0 }): Point {
  const speed = Math.hypot(x, y)
  const part = speed > flingSpeed.min ? Math.min(1, flingSpeed.max / speed) : 0
  return { x: x * part, y: y * part }
}
