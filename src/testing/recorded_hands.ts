/*
 * Builds streams of pointer events for tests of the board: written digits, and hands that rest or
 * pinch. Shapes are first lists of points, made by `way`, `round`, `line` or `jitter`. `finger`
 * turns such points into the timed events of one pointer, and `together` merges several pointers
 * by time. `playHands` then feeds the events to a board in the order in which they stand.
 */
import type { Point } from '../board/board_geometry'
import type { BoardHands, BoardPointer } from '../board/board_hands'

/** One event of a pointer on the glass, in logical pixels and milliseconds. */
export interface HandEvent extends BoardPointer {
  /**
   * `finger` makes the first three, and `playHands` passes on a 'cancel' as well.
   */
  readonly type: 'down' | 'move' | 'up' | 'cancel'
}

type Way = readonly (readonly [x: number, y: number])[]

/** The strokes of each digit, in hundredths of its height. */
const digits: readonly (readonly Way[])[] = [
  [round(30, 50, 30, 50, -80, 285)],
  [way(5, 25, 32, 0, 32, 100)],
  [[...round(30, 28, 28, 28, -170, 30), ...way(0, 100, 62, 100)]],
  [[...round(27, 25, 27, 25, -150, 90), ...round(27, 74, 33, 26, -90, 140)]],
  [way(38, 0, 0, 64, 66, 64), way(46, 34, 46, 100)],
  [[...way(8, 0, 4, 44), ...round(28, 68, 32, 32, -110, 140)], way(8, 0, 58, 0)],
  [[...way(50, 0, 22, 28), ...round(30, 70, 30, 30, -180, 190)]],
  [way(0, 0, 62, 0, 22, 100)],
  [[...round(30, 24, 24, 24, -30, -270), ...round(30, 74, 30, 26, -90, 270)]],
  [[...round(30, 28, 28, 28, -20, -370), ...way(57, 30, 46, 100)]],
]

export interface Writing {
  /** The pixels between two samples: the speed of the hand. */
  readonly spacing: number
  readonly kind?: 'touch' | 'pen'
  readonly height?: number
  readonly at?: Point
}

/** Writes a digit. Its samples lie where a screen reports them: not always at its corners. */
export function writeDigit(digit: number, writing: Writing): HandEvent[] {
  const { spacing, kind = 'pen', height = 48, at = { x: 100, y: 100 } } = writing
  // A number without an entry in `digits` gives no events.
  return (digits[digit] ?? []).flatMap((stroke, index) => {
    // Both axes are scaled by the height, so the digit keeps its shape. With height 48 at (100,
    // 100), the corner (62, 100) comes to (129.76, 148).
    const line = stroke.map(([x, y]) => ({
      x: at.x + (x * height) / 100,
      y: at.y + (y * height) / 100,
    }))
    // The strokes begin 1000 milliseconds apart, the first at 10,000. At eight milliseconds a
    // sample, a stroke of fewer than 125 samples is lifted before the next one lands. They share
    // the pointer id 1, so they must not overlap.
    return finger({ kind, since: 10_000 + 1000 * index }, samplesOf(line, spacing))
  })
}

/** Each of them lies on the board for a while, and none is meant to write. */
export const hands: Record<string, HandEvent[]> = {
  'a resting palm': together(
    finger({ id: 2, sizes: [60, 110, 170] }, jitter({ x: 500, y: 420 }, 60)),
    finger({ id: 3, since: 40, sizes: [30] }, jitter({ x: 440, y: 390 }, 50)),
  ),
  'an even pinch': together(
    finger({ id: 2 }, line(300, 300, 150, 300, 20)),
    finger({ id: 3, since: 12 }, line(420, 300, 570, 300, 20)),
  ),
  'a pinch whose first finger moves before the second lands': together(
    finger({ id: 2 }, line(300, 300, 180, 320, 32)),
    finger({ id: 3, since: 120 }, line(420, 300, 560, 310, 17)),
  ),
  'a slow pinch': together(
    finger({ id: 2 }, [...line(300, 300, 288, 300, 21), ...line(288, 300, 150, 310, 40)]),
    finger({ id: 3, since: 170 }, line(420, 300, 560, 310, 40)),
  ),
  'a hesitant pinch that closes': together(
    finger({ id: 2 }, [...line(200, 300, 221, 306, 33), ...line(221, 306, 330, 320, 50)]),
    finger({ id: 3, since: 270 }, line(560, 200, 420, 260, 50)),
  ),
  'a pinch whose last finger goes on for a moment': together(
    finger({ id: 2 }, line(300, 300, 120, 300, 30)),
    finger({ id: 3, since: 16 }, line(420, 300, 560, 300, 21)),
  ),
  'a pinch whose last finger slides on and rests': together(
    finger({ id: 2 }, [...line(300, 300, 150, 300, 30), ...jitter({ x: 150, y: 300 }, 20)]),
    finger({ id: 3, since: 16 }, line(420, 300, 560, 300, 21)),
  ),
  'a pinch around a thumb that rests': together(
    finger({ id: 2 }, jitter({ x: 300, y: 500 }, 60)),
    finger({ id: 3, since: 90 }, line(360, 440, 560, 240, 30)),
  ),
  'a pinch of seconds, whose finger that lay still is lifted first': together(
    finger({ id: 2 }, jitter({ x: 300, y: 500 }, 300)),
    finger({ id: 3, since: 90 }, line(360, 440, 560, 240, 300)),
  ),
  'a pinch together with a third finger': together(
    finger({ id: 2 }, line(200, 300, 300, 300, 25)),
    finger({ id: 3, since: 10 }, line(560, 300, 440, 300, 25)),
    finger({ id: 4, since: 60 }, line(600, 360, 500, 340, 12)),
  ),
}

/**
 * The events must already be in order of time, as `together` leaves them. Each move is passed on
 * as a list of one point.
 */
export function playHands(board: BoardHands, events: readonly HandEvent[]): void {
  for (const event of events) {
    const { type, id, point, time, size } = event
    if (type === 'down') board.down(event)
    else if (type === 'move') board.move(id, [point], time, size)
    else if (type === 'up') board.up(id, point, time)
    else board.cancel(id)
  }
}

interface Finger {
  id?: number
  kind?: string
  since?: number
  /** How the contact grows, a step for every fourth sample. */
  sizes?: number[]
}

/** One pointer through its samples, eight milliseconds from one to the next. */
export function finger(
  { id = 1, kind = 'touch', since = 0, sizes = [20] }: Finger,
  samples: readonly Point[],
): HandEvent[] {
  const moves = samples.map((point, index): HandEvent => {
    // With the sizes 60, 110 and 170, samples 0 to 3 get 60, samples 4 to 7 get 110, and from
    // sample 8 on it stays 170. An empty list gives 0.
    const size = sizes[Math.min(sizes.length - 1, Math.floor(index / 4))] ?? 0
    return { type: index ? 'move' : 'down', id, kind, point, size, time: since + 8 * index }
  })
  const last = moves.at(-1)
  // The pointer is lifted where its last sample lay, one interval later. Without samples there is
  // no event at all, not even an 'up'.
  return last ? [...moves, { ...last, type: 'up', time: last.time + 8 }] : []
}

export function together(...fingers: readonly HandEvent[][]): HandEvent[] {
  // The sort is stable: at equal times the events of the finger named first come first, and those
  // of one finger keep their order.
  return fingers.flat().toSorted((one, other) => one.time - other.time)
}

function samplesOf(corners: readonly Point[], spacing: number): Point[] {
  const samples: Point[] = []
  // The way from the start of a segment to its next sample. It is carried across corners, so the
  // spacing runs on: with segments of 10 and a spacing of 4, samples lie at 0, 4 and 8, and then
  // at 2 on the next segment.
  let missing = 0
  for (const [index, to] of corners.entries()) {
    // The first corner has none before it, so its segment has the length 0 and adds nothing. The
    // point itself comes as the start of the next segment.
    const from = corners[index - 1] ?? to
    const length = Math.hypot(to.x - from.x, to.y - from.y)
    // The spacing must be above zero, or this loop doesn't end.
    for (; missing < length; missing += spacing) {
      const part = missing / length
      samples.push({ x: from.x + (to.x - from.x) * part, y: from.y + (to.y - from.y) * part })
    }
    missing -= length
  }
  // The last corner is always added, so the stroke ends at its true end, even if that lies closer
  // than the spacing to the sample before.
  return [...samples, ...corners.slice(-1)]
}

function line(x: number, y: number, toX: number, toY: number, steps: number): Point[] {
  // One point more than there are steps, as both ends count: 20 steps from x 300 to 150 give 21
  // points, 7.5 pixels apart.
  return Array.from({ length: steps + 1 }, (_, step) => ({
    x: x + ((toX - x) * step) / steps,
    y: y + ((toY - y) * step) / steps,
  }))
}

/** A contact that rests is reported a little beside its place. */
function jitter({ x, y }: Point, count: number): Point[] {
  // Sine and cosine instead of chance make every run alike. No point lies further than 1.5 pixels
  // from the place on either axis.
  return Array.from({ length: count }, (_, index) => ({
    x: x + 1.5 * Math.sin(index * 1.7),
    y: y + 1.5 * Math.cos(index * 2.3),
  }))
}

function way(...numbers: number[]): Way {
  // The numbers are read in pairs: 5, 25, 32, 0 become the points (5, 25) and (32, 0).
  return numbers.flatMap((x, at) => (at % 2 === 0 ? [[x, numbers[at + 1] ?? 0] as const] : []))
}

/** A part of an ellipse, from one angle to another. 0 is at the right, and −90 at the top. */
function round(x: number, y: number, width: number, height: number, from: number, to: number): Way {
  // A step covers at most 15 degrees. From −80 to 285 there are 365 degrees, which gives 25 steps
  // of 14.6 and 26 points. An end below the start runs the other way round. The two angles must
  // differ, as the steps are a divisor.
  const steps = Math.ceil(Math.abs(to - from) / 15)
  return Array.from({ length: steps + 1 }, (_, step) => {
    const angle = ((from + ((to - from) * step) / steps) * Math.PI) / 180
    return [x + width * Math.cos(angle), y + height * Math.sin(angle)] as const
  })
}
