import type { Point } from './board_geometry'
import type { QorInteractiveViewer } from './qor_interactive_viewer'
import { QorScaleGestureRecognizer, type ZoomRules } from './qor_scale_gesture_recognizer'

export interface BoardPointer {
  readonly id: number
  /** `touch`, `pen`, `mouse`, or `eraser`, which is the other end of a stylus. */
  readonly kind: string
  /** In the view. */
  readonly point: Point
  /** The longer side of the contact, in logical pixels. */
  readonly size: number
  /** In milliseconds. */
  readonly time: number
}

/** What a board lets the hands on it do. */
export interface HandRules extends ZoomRules {
  /** Whether a pointer of this kind draws now. Any other moves the page. */
  draws(kind: string): boolean
  /** Whether several fingers, the wheel and a trackpad move the page now. */
  moves(): boolean
}

export interface BoardTouch {
  readonly kind: string
  /** Where it touched the view. */
  readonly start: Point
  /** How far it has been from there. */
  readonly reach: number
  /**
   * It comes down on a page that rests or glides, or where a stylus has written just now, is what a
   * pinch has left over, or goes on with a stroke that the page has interrupted.
   */
  readonly after: 'rest' | 'glide' | 'stylus' | 'pinch' | 'stroke'
}

/** What becomes of the way of a pointer that draws. */
export interface BoardStrokes {
  /** False: it can't draw there, or not yet. It is asked again with each movement. */
  begin(touch: BoardTouch): boolean
  /** All positions since the last call, in their order. */
  draw(points: readonly Point[]): void
  /** The pointer was lifted or taken away: what it has drawn stays. */
  end(): void
  /** It was no stroke but the beginning of a pinch, or a palm. */
  withdraw(): void
  /** A pointer that draws has only touched the board, or one that would have moved the page. */
  tap(touch: BoardTouch, draws: boolean): void
}

interface Hand extends BoardTouch {
  /** `out`: it does nothing more until it is lifted. */
  role: 'waits' | 'draws' | 'holds' | 'out'
  start: Point
  reach: number
  after: BoardTouch['after']
  /** When it touched, or was left over from a pinch. */
  since: number
  point: Point
  /** Where it lies still, and since when: neither it nor one that it pinches with has moved. */
  still: { point: Point; since: number }
  /** Where it has been while it waits. */
  way: Point[]
}

/** A second finger has come to a short young stroke: that was a pinch, if the two go on as one. */
interface Doubt {
  readonly stroke: Hand
  readonly second: Hand
  /** How far the two were apart when the second landed. */
  readonly width: number
}

/** In milliseconds: fingers that land so close together are a pinch or a palm. */
const together = 150
/** A slow pinch: its second finger lands this late, in milliseconds, … */
const hesitation = 300
/** … when the first has moved no further, in logical pixels. Writing is quicker, or longer. */
const dash = 24
/** In milliseconds: the last finger of a pinch leaves so soon after the others. */
const leaving = 100
/** In milliseconds: a palm lands on its edge, and has its full size by then. */
const settling = 500
/** In milliseconds: for so long the hand of a stylus shifts on the glass after it has written. */
const shifting = 500
/** In milliseconds: a finger that lies still for longer belongs to the hand that holds the tablet. */
const resting = 2000
/** In logical pixels: a larger contact is a palm. */
const maxContactSize = 140
/** In logical pixels: a touch that moves less is a tap. */
export const slop = 8

/**
 * Decides for every pointer on a board whether it draws, moves the page or is a palm. One pointer
 * draws at a time. The stylus goes first: whatever else lies on the glass is the hand that holds it.
 */
export class BoardHands {
  private readonly viewer: QorInteractiveViewer
  private readonly rules: HandRules
  private readonly strokes: BoardStrokes
  private readonly grip: QorScaleGestureRecognizer
  private readonly hands = new Map<number, Hand>()
  /** When a stylus has left. */
  private written = -Infinity
  /** While the fingers hold the page, its stroke is still open. */
  private doubt: Doubt | undefined

  constructor(viewer: QorInteractiveViewer, rules: HandRules, strokes: BoardStrokes) {
    this.viewer = viewer
    this.rules = rules
    this.strokes = strokes
    this.grip = new QorScaleGestureRecognizer(viewer, rules)
  }

  /** Whether a pointer would draw now. */
  get isDrawing(): boolean {
    return this.rules.draws('pen')
  }

  down({ id, kind, point, size, time }: BoardPointer): void {
    const others = [...this.hands.values()]
    const close = others.filter((one) => kind === 'touch' && this.isClose(one, time))
    const still = { point, since: time }
    const begun = { start: point, point, since: time, still, reach: 0, way: [] }
    const isShift = kind === 'touch' && time - this.written <= shifting
    const hand: Hand = { kind, role: 'waits', after: isShift ? 'stylus' : 'rest', ...begun }
    this.hands.set(id, hand)
    // where another stylus still draws, nobody has reported that it was lifted
    for (const one of others) {
      if (kind === 'pen') this.dismiss(one)
      else if (this.rests(one, time)) this.retire(one)
    }
    if (others.some((one) => this.isStylus(one))) hand.role = 'out'
    else if (isPalm(kind, size) || close.some(({ role }) => role === 'out')) {
      for (const one of [...close, hand]) this.dismiss(one)
    } else this.join(hand, close)
  }

  /** All positions since the last call, in their order. */
  move(id: number, points: readonly Point[], time: number, size = 0): void {
    const hand = this.hands.get(id)
    if (!hand) return
    if (hand.role === 'out') {
      if (hand === this.doubt?.second) this.watch(this.doubt, points, time)
      return
    }
    if (isPalm(hand.kind, size)) {
      this.dismiss(hand, time - hand.since <= settling)
      return
    }
    hand.point = points.at(-1) ?? hand.point
    if (distance(hand.still, hand) >= slop) {
      // where fingers write, one that lies still pinches with nobody
      const moved = this.rules.draws(hand.kind) ? [hand] : this.hands.values()
      for (const one of moved) one.still = { point: one.point, since: time }
    }
    const isBeginning = hand.role === 'waits' && hand.way.length === 0
    if (hand.after === 'stroke' && isBeginning) hand.start = points[0] ?? hand.start
    for (const { x, y } of points) {
      hand.reach = Math.max(hand.reach, Math.hypot(x - hand.start.x, y - hand.start.y))
    }
    if (hand.role === 'draws') this.strokes.draw(points)
    else if (hand.role === 'holds') {
      const { doubt } = this
      if (doubt && Math.max(doubt.second.reach, this.spread(doubt)) >= slop) this.finish('withdraw')
      this.grip.move(this.holding(), time)
    } else this.decide(hand, points, time)
  }

  up(id: number, point: Point, time: number): void {
    const hand = this.hands.get(id)
    if (!hand) return
    // it may be lifted a little beyond its last movement
    if (hand.role !== 'holds') this.move(id, [point], time)
    this.hands.delete(id)
    // one that holds the page tells the others that their pinch has ended
    if (hand.role !== 'holds' && this.rests(hand, time)) this.retire(hand)
    if (this.isStylus(hand)) this.written = time
    if (hand.role === 'draws') this.finish('end')
    else if (hand.role === 'holds') this.letGo(time)
    else if (hand.role === 'waits' && this.isTap(hand))
      this.strokes.tap(hand, this.rules.draws(hand.kind))
  }

  /** The system has taken the pointer away: a hand that rested, if it has hardly moved. */
  cancel(id: number): void {
    const hand = this.hands.get(id)
    if (hand) this.retire(hand)
    this.hands.delete(id)
  }

  /** The page has moved under the pen: it goes on with a new stroke. */
  interrupt(): void {
    const hand = this.find('draws')
    if (!hand) return
    Object.assign(hand, { role: 'waits', after: 'stroke', way: [], reach: 0 })
    this.finish('end')
  }

  zoomBy(factor: number, focal: Point): void {
    if (!this.isFree || factor === 1) return
    if (this.rules.mayZoom?.() !== false) this.viewer.zoomBy(factor, focal)
    this.rules.onZoomUpdate?.()
    this.rules.onZoomEnd?.()
  }

  panBy(x: number, y: number): void {
    if (this.isFree) this.viewer.panBy(x, y)
  }

  /** The page lies still, and may be moved without the fingers. */
  private get isFree(): boolean {
    return this.rules.moves() && !this.find('draws') && !this.find('holds')
  }

  private find(role: Hand['role']): Hand | undefined {
    return [...this.hands.values()].find((hand) => hand.role === role)
  }

  private holding(): Point[] {
    return [...this.hands.values()].filter(({ role }) => role === 'holds').map(({ point }) => point)
  }

  private isStylus({ kind, role }: Hand): boolean {
    return kind === 'pen' && role !== 'out'
  }

  /** Who pauses in a stroke, or reads with the finger on the page, goes on with it. */
  private rests({ kind, role, reach, still }: Hand, time: number): boolean {
    const isAtWork = (role === 'draws' || role === 'holds') && reach > dash
    return kind === 'touch' && !isAtWork && time - still.since > resting
  }

  private isClose({ kind, since }: Hand, time: number): boolean {
    return kind === 'touch' && time - since <= together
  }

  private isTap({ kind, after, reach }: Hand): boolean {
    return reach < slop && (after === 'rest' || (after === 'glide' && this.rules.draws(kind)))
  }

  /** Another finger comes to those that do something on the board. */
  private join(hand: Hand, close: readonly Hand[]): void {
    const others = [...this.hands.values()].filter((one) => one !== hand && one.role !== 'out')
    const [first] = others
    if (!first) {
      if (this.viewer.stop()) hand.after = 'glide'
    } else if (this.rules.moves()) {
      const drawing = this.find('draws')
      if (drawing && (close.includes(drawing) || drawing.reach < slop)) this.finish('withdraw')
      else if (drawing && !this.doubts(drawing, hand)) this.finish('end')
      for (const one of [...others, hand]) one.role = 'holds'
      this.grip.hold(this.holding())
    } else if (close.length > 0) {
      for (const one of [...close, hand]) this.dismiss(one)
    } else if (others.some(({ role }) => role !== 'waits')) {
      hand.role = 'out'
      const drawing = this.find('draws')
      if (drawing) this.doubts(drawing, hand)
    }
  }

  /** Whether it takes what the two do next to know if that was a stroke. */
  private doubts(stroke: Hand, second: Hand): boolean {
    const isYoung = second.since - stroke.since <= hesitation && stroke.reach <= dash
    this.doubt = isYoung ? { stroke, second, width: distance(stroke, second) } : undefined
    return isYoung
  }

  /** By how much the two have come apart or together. */
  private spread({ stroke, second, width }: Doubt): number {
    return Math.abs(distance(stroke, second) - width)
  }

  /** Where two fingers do nothing, the first writes on, unless the second makes a pinch of it at once. */
  private watch(doubt: Doubt, points: readonly Point[], time: number): void {
    const { stroke, second } = doubt
    second.point = points.at(-1) ?? second.point
    if (time - second.since > hesitation) this.doubt = undefined
    else if (Math.min(distance({ point: second.start }, second), this.spread(doubt)) >= slop) {
      this.dismiss(stroke)
    }
  }

  private finish(verdict: 'end' | 'withdraw'): void {
    this.doubt = undefined
    this.strokes[verdict]()
  }

  /** The first movement decides. What a pinch or a stylus leaves has to go on as if it meant it. */
  private decide(hand: Hand, points: readonly Point[], time: number): void {
    for (const point of points) hand.way.push(point)
    const isLeftOver = hand.after === 'pinch' || hand.after === 'stylus'
    if (isLeftOver && !this.goesOn(hand, time)) return
    if (!this.rules.draws(hand.kind)) {
      if (hand.reach < slop) return
      hand.role = 'holds'
      this.grip.hold(this.holding())
    } else if (hand.reach > 0) this.write(hand)
  }

  private write(hand: Hand): void {
    // a page that still glides from a pinch would cut the stroke to pieces
    this.viewer.stop()
    if (!this.strokes.begin(hand)) return
    for (const one of this.hands.values()) if (one.role === 'waits') one.role = 'out'
    hand.role = 'draws'
    this.strokes.draw(hand.way)
    hand.way = []
  }

  /** How far it slides while the others leave says nothing. Once it goes on, all of its way counts. */
  private goesOn(hand: Hand, time: number): boolean {
    if (time - hand.since <= leaving) Object.assign(hand, { start: hand.point, reach: 0 })
    if (hand.reach < slop) return false
    hand.start = hand.way[0] ?? hand.start
    return true
  }

  /** It has written, unless it is a finger that has hardly moved. */
  private retire(hand: Hand): void {
    this.dismiss(hand, hand.kind === 'touch' && hand.reach < slop)
  }

  private dismiss(hand: Hand, wasNothing = hand.kind === 'touch'): void {
    const { role } = hand
    hand.role = 'out'
    if (role === 'draws') this.finish(wasNothing ? 'withdraw' : 'end')
    else if (role === 'holds') this.letGo()
  }

  /** One of the fingers that hold the page has gone. */
  private letGo(time?: number): void {
    const left = [...this.hands.values()].filter(({ role }) => role === 'holds')
    // the two have only touched the page
    if (this.doubt) this.finish('end')
    this.grip.release(time)
    if (left.length > 1) this.grip.hold(this.holding())
    else {
      for (const hand of left) {
        const { point } = hand
        Object.assign(hand, { role: 'waits', after: 'pinch', start: point, reach: 0, way: [point] })
        hand.since = time ?? hand.since
      }
    }
  }
}

function distance(one: { point: Point }, other: { point: Point }): number {
  return Math.hypot(one.point.x - other.point.x, one.point.y - other.point.y)
}

/** A contact of unknown size is one. */
export function isPalm(kind: string, size: number): boolean {
  return kind === 'touch' && !(size <= maxContactSize)
}
