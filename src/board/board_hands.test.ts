/*
 * Plays made-up and recorded pointer events to `BoardHands` and checks what comes of them:
 * strokes, taps, or a moved and zoomed page. Tests of drawing run on the boards from `handBoards`;
 * tests of taps and of moving the page give a bare `BoardHands` strokes that never begin, and a
 * real viewer. A test builds the events of each finger apart and, where fingers overlap, merges
 * them with `together` before `playHands` feeds them in. The time limits are tested through
 * `since` and the number of samples, which `still` takes to come 8 ms apart.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { type HandBoard, handBoards } from '../testing/hand_boards'
import {
  finger,
  type HandEvent,
  hands,
  playHands,
  together,
  writeDigit,
} from '../testing/recorded_hands'
import { boundsOf, type Point } from './board_geometry'
import { BoardHands } from './board_hands'
import { pageLimits, QorInteractiveViewer } from './qor_interactive_viewer'

/**
 * Hands out a handle but never runs the callback, so no frame comes and a glide can't carry the
 * page on while a test measures it.
 */
const glide = vi.fn(() => 1)
beforeEach(() => {
  glide.mockClear()
  vi.stubGlobal('requestAnimationFrame', glide)
  vi.stubGlobal('cancelAnimationFrame', () => {})
})

const boards = Object.entries(handBoards).map(([name, open]) => ({ name, open }))
const zooms = [1, 3]

/** Along a line of this height, ten pixels from one sample to the next. */
const along = (y: number, ...xs: number[]): Point[] => xs.map((x) => ({ x, y }))
/** A short stroke, in a quarter of a second. */
const minus = along(300, ...Array.from({ length: 33 }, (_, step) => 100 + step / 2))
/**
 * Strays at most 3 px from where it landed, less than `slop`, so it can't count as a movement.
 */
const touch = [0, 2, 3, 1].map((by) => ({ x: 200 + by, y: 360 }))
/**
 * The rounded x of the first and the last point of each stroke. Most ways here are level lines, so
 * this tells which parts of them were kept.
 */
const ends = (board: HandBoard) =>
  board
    .strokes()
    .map((stroke) => [stroke[0], stroke.at(-1)].map((end) => Math.round(end?.x ?? NaN)))

describe.each(boards)('$name', ({ open }) => {
  // For each digit, how much of its width or height survives, whichever lost more. A lost
  // beginning or end of a stroke shows as a part below 1.
  const written = (kind: 'touch' | 'pen', zoom: number, spacing: number, height = 48) =>
    [0, 1, 2, 3, 4, 5, 6, 7, 8, 9].map((digit) => {
      // A new board for each digit: the bounds are taken around all strokes on it.
      const board = open(zoom)
      const events = writeDigit(digit, { kind, spacing, height })
      playHands(board.hands, events)
      const [drawn, kept] = [events.map(({ point }) => point), board.strokes().flat()].map(boundsOf)
      // Only satisfies the types, since `boundsOf` returns bounds for no points too. A board
      // without strokes still fails the tests: its bounds run from Infinity to -Infinity, and the
      // part becomes -Infinity.
      if (!drawn || !kept) return 0
      const across = (kept.right - kept.left) / (drawn.right - drawn.left)
      return Math.min(across, (kept.bottom - kept.top) / (drawn.bottom - drawn.top))
    })

  test.each(['touch', 'pen'] as const)('a digit keeps its size, however fast: %s', (kind) => {
    for (const zoom of zooms) {
      for (const spacing of [1, 4, 8, 12]) {
        const parts = written(kind, zoom, spacing)
        expect(Math.min(...parts), `${spacing} px, zoom ${zoom}: ${parts.join()}`).toBeGreaterThan(
          0.95,
        )
      }
    }
  })

  test('a small digit keeps its size too', () => {
    for (const spacing of [1, 4]) {
      expect(Math.min(...written('pen', 1, spacing, 24)), `${spacing} px`).toBeGreaterThan(0.95)
    }
  })

  test.each(Object.keys(hands))('%s leaves no stroke', (name) => {
    for (const zoom of zooms) {
      const board = open(zoom)
      playHands(board.hands, hands[name] ?? [])
      expect(board.strokes()).toEqual([])
    }
  })

  test('a stroke begins where the pen went down and ends where it left, however slowly it went', () => {
    for (const zoom of zooms) {
      const board = open(zoom)
      // Steps of 0.1 px, 72 px in all: no single step is long enough to look like a movement. The
      // second stroke is the opposite, one leap of 600 px.
      const slow = Array.from({ length: 721 }, (_, step) => ({ x: 100 + step / 10, y: 100 }))
      playHands(board.hands, finger({ kind: 'pen' }, slow))
      playHands(board.hands, finger({ kind: 'pen' }, along(100, 100, 700)))
      expect(ends(board)).toEqual([
        [100, 172],
        [100, 700],
      ])
    }
  })

  test('a stylus writes, whatever the hand does that holds it', () => {
    const board = open()
    const palm = hands['a resting palm'] ?? []
    const small = finger({ id: 5, since: 9800 }, along(500, 500, 510, 520, ...Array(200).fill(530)))
    const late = finger({ id: 6, since: 10_050 }, along(600, 600, 700, 800))
    const digit = writeDigit(2, { spacing: 4 })
    playHands(board.hands, together(palm, small, digit, late))
    // The same digit without a hand on the glass gives the expected strokes.
    const alone = open()
    playHands(alone.hands, digit)
    expect(ends(board)).toEqual(ends(alone))
  })

  test('a stroke stays when the system takes the finger away, or when a palm comes late', () => {
    const board = open()
    // Without its last event the finger is still down when `cancel` comes. It has moved 3 px, less
    // than `slop`, so its stroke is withdrawn; the next one has moved 30 px and stays.
    playHands(board.hands, finger({}, along(300, 100, 101, 103)).slice(0, -1))
    board.hands.cancel(1)
    const stroke = finger({}, along(100, 100, 110, 120, 130))
    playHands(board.hands, stroke.slice(0, -1))
    board.hands.cancel(1)
    // The contact outgrows `maxContactSize` only after `settling`, when some 80 px are drawn. A
    // palm would have had its full size by then, so the stroke ends there and is kept; `closeTo`
    // with -1 allows less than 5 px either way.
    const sizes = [...Array<number>(20).fill(20), 200]
    const way = Array.from({ length: 90 }, (_, step) => ({ x: 100 + step, y: 200 }))
    playHands(board.hands, finger({ since: 2000, sizes }, way))
    expect(ends(board)).toEqual([
      [100, 130],
      [100, expect.closeTo(180, -1)],
    ])
  })

  test('a short stroke stays when the second finger only touches the glass', () => {
    const board = open()
    // At 180 ms the first has gone about 11 px: too late for `together`, but young enough for a
    // doubt. The distance between the two then changes by less than `slop`, so the doubt is
    // settled for the stroke.
    playHands(board.hands, together(finger({}, minus), finger({ id: 2, since: 180 }, touch)))
    expect(board.strokes()).toHaveLength(1)
  })

  test('a palm that comes down again as soon as the stylus has left leaves nothing', () => {
    const board = open()
    playHands(board.hands, finger({ kind: 'pen' }, along(100, 100, 150, 200)))
    // A contact of 40 px is too small for a palm by its size. It is held back because it lands
    // within `shifting` of the pen's end and then never moves 8 px.
    for (const since of [60, 200]) {
      const palm = [0, 1, 3, 1, 2].map((by) => ({ x: 300 + by, y: 300 - by }))
      playHands(board.hands, finger({ id: 2, since, sizes: [40] }, palm))
    }
    expect(ends(board)).toEqual([[100, 200]])
  })

  test('undo takes back the stroke under the pen, and none before it', () => {
    const board = open()
    playHands(board.hands, finger({ kind: 'pen' }, along(100, 100, 200)))
    const events = finger({ kind: 'pen', since: 900 }, along(200, 300, 400, 500))
    playHands(board.hands, events.slice(0, 2))
    // Comes while the pen is still down; the rest of its way and its lifting must not bring the
    // stroke back.
    board.undo()
    playHands(board.hands, events.slice(2))
    expect(ends(board)).toEqual([[100, 200]])
  })

  test('a pen whose end nobody has reported keeps no other from writing', () => {
    const board = open()
    const way = along(100, 100, 110, 120)
    playHands(board.hands, finger({ kind: 'pen' }, way).slice(0, -1))
    // The new pen dismisses the old one, which ends that stroke instead of withdrawing it, as only
    // a touch is withdrawn. Hence two strokes.
    playHands(board.hands, finger({ id: 2, kind: 'pen', since: 900 }, way))
    expect(ends(board)).toEqual([
      [100, 120],
      [100, 120],
    ])
  })

  test('a page that glides lies still under the pen', () => {
    const board = open(3)
    board.viewer.panBy(-100, -100)
    board.viewer.endGesture({ x: 0, y: -3000 })
    board.hands.down({ id: 1, kind: 'pen', point: { x: 100, y: 100 }, size: 1, time: 0 })
    // False means that nothing was left to stop, so the pen has already ended the glide.
    expect(board.viewer.stop()).toBe(false)
  })

  test('when the page moves under the pen, what is drawn stays and the pen goes on', () => {
    const board = open()
    const [first, second] = [along(100, 100, 110, 120), along(100, 600, 610, 620)]
    const events = finger({ kind: 'pen' }, [...first, ...second])
    playHands(board.hands, events.slice(0, 3))
    // The pen waits again and takes its next position, 600, as its new start. The stroke begins
    // with the movement to 610 and includes 600, so no line joins 120 to 600.
    board.hands.interrupt()
    playHands(board.hands, events.slice(3))
    expect(ends(board)).toEqual([
      [100, 120],
      [600, 620],
    ])
  })
})

const drawn = (...fingers: HandEvent[][]) => {
  const board = handBoards['answer board']()
  playHands(board.hands, together(...fingers))
  return ends(board)
}

/**
 * Where the touches that counted as taps began, on a board where no pointer draws and fingers move
 * the page.
 */
const marksOf = (...fingers: HandEvent[][]) => {
  const tap = vi.fn()
  const strokes = { begin: () => false, draw: vi.fn(), end: vi.fn(), withdraw: vi.fn(), tap }
  const rules = { draws: () => false, moves: () => true }
  playHands(new BoardHands(new QorInteractiveViewer(), rules, strokes), together(...fingers))
  return tap.mock.calls.map(([{ start }]) => start.x)
}

describe('the hand that holds the tablet', () => {
  const still = (x: number, time: number) =>
    finger({}, along(700, ...Array<number>(time / 8).fill(x)))
  // The time serves as the id too, so that no two taps share one.
  const taps = (kind: string, ...times: number[]) =>
    times.map((since) => finger({ id: since, kind, since }, along(100, 100, 101)))

  // A finger rests after more than 2000 ms without moving 8 px. In the third case the taps at 1000
  // and 1600 still join the thumb as a pinch and leave no mark; the one at 2200 retires it, and
  // the last three count. In the fourth the thumb has slid 20 px and holds the page, but that is
  // within `dash`, so it can still rest.
  test.each([
    { name: 'a slow tap is one', fingers: [still(500, 1504)], marks: [500] },
    { name: 'a thumb that has rested is none', fingers: [still(500, 3000)], marks: [] },
    {
      name: 'taps beside it count as soon as it has rested',
      fingers: [still(500, 6000), ...taps('touch', 1000, 1600, 2200, 2800, 4400)],
      marks: [100, 100, 100],
    },
    {
      name: 'taps beside one that has slid a little before it rested',
      fingers: [
        finger({}, along(700, 500, 512, ...Array<number>(500).fill(520))),
        ...taps('touch', 3000, 3700),
      ],
      marks: [100, 100],
    },
    {
      name: 'a stylus waits for nothing',
      fingers: [still(500, 3000), ...taps('pen', 200, 900)],
      marks: [100, 100],
    },
  ])('$name', ({ fingers, marks }) => {
    expect(marksOf(...fingers)).toEqual(marks)
  })

  test.each(boards)('$name: another finger writes beside it, and it leaves nothing', ({ open }) => {
    const board = open()
    // The thumb trembles by 2 px, enough to begin a stroke on a board where fingers draw. When the
    // other finger lands at 3000 ms, that stroke has to be withdrawn.
    const thumb = Array.from({ length: 500 }, (_, step) => ({ x: 700 + (step % 3), y: 700 }))
    const writing = finger({ id: 2, since: 3000 }, along(100, 100, 150, 200))
    playHands(board.hands, together(finger({}, thumb), writing))
    expect(ends(board)).toEqual([[100, 200]])
  })

  test('who has moved the page and reads with the finger on it can pinch all the same', () => {
    const viewer = new QorInteractiveViewer()
    const [view, content] = [1000, 5000].map((height) => ({ width: 1000, height }))
    if (view && content) viewer.setBounds({ limits: pageLimits(view, content) })
    const strokes = { begin: () => false, draw() {}, end() {}, withdraw() {}, tap() {} }
    const board = new BoardHands(viewer, { draws: () => false, moves: () => true }, strokes)
    // It moves 100 px, more than `dash`, and then lies still for over two seconds. That makes it a
    // finger at work, not one that rests, so the second finger finds a partner.
    const reading = finger({}, [...down(700, -10, 10), ...down(600, 0, 400)])
    playHands(board, together(reading, finger({ id: 2, since: 2600 }, down(650, 5, 30))))
    expect(viewer.place.scale).toBeGreaterThan(2)
  })

  test('one that lands while the other begins to write keeps it from little', () => {
    const board = handBoards['note board']()
    // The thumb counts as resting only after more than 2000 ms, so the strokes at 1000 and 2000
    // may be lost to it. Those at 3000, 4000 and 5000 must stay.
    const strokes = [1, 2, 3, 4, 5].map((second) =>
      finger({ id: 2, since: 1000 * second }, along(100 * second, 100, 150, 200)),
    )
    playHands(board.hands, together(still(700, 6000), ...strokes))
    expect(board.strokes().length).toBeGreaterThanOrEqual(3)
  })

  test.each(boards)(
    '$name: who pauses in a stroke goes on with it, though a palm lands',
    ({ open }) => {
      const board = open()
      // The pause lasts 3200 ms, but the finger has already gone 100 px and so isn't retired. The
      // palm, at 170 px, is dismissed alone because it lands long after the finger.
      const writing = finger({}, along(100, 100, 150, ...Array<number>(400).fill(200), 250, 300))
      const palm = finger(
        { id: 2, since: 2500, sizes: [170] },
        along(600, ...Array<number>(40).fill(700)),
      )
      playHands(board.hands, together(writing, palm))
      expect(ends(board)).toEqual([[100, 300]])
    },
  )

  test('a pinch that takes its time goes on around a finger that stays', () => {
    const viewer = new QorInteractiveViewer()
    const bounds = { width: 1000, height: 1000 }
    viewer.setBounds({ limits: pageLimits(bounds, bounds) })
    const strokes = { begin: () => false, draw() {}, end() {}, withdraw() {}, tap() {} }
    const hands = new BoardHands(viewer, { draws: () => false, moves: () => true }, strokes)
    // Each bite widens the distance from 100 to 130 px, so three make 1.3 × 1.3 × 1.3, about 2.2.
    // Each also renews the time since when the staying finger lies still; otherwise the third, at
    // 2300 ms, would find it resting.
    const bite = Array.from({ length: 31 }, (_, step) => ({ x: 600 + step, y: 700 }))
    const bites = [100, 1200, 2300].map((since) => finger({ id: since, since }, bite))
    playHands(hands, together(still(500, 3600), ...bites))
    expect(viewer.place.scale).toBeGreaterThan(2)
  })
})

describe('where two fingers do nothing', () => {
  // `together` includes its limit: at 150 ms both fingers are dismissed and the stroke withdrawn.
  // At 151 ms only the second is, and the first, already 30 px along, is past any doubt.
  test.each([
    { second: 150, left: [] },
    { second: 151, left: [[10, 500]] },
  ])('a second finger after $second ms leaves $left of the first', ({ second, left }) => {
    const first = finger({ id: 1 }, along(100, 10, 20, ...Array(60).fill(40), 500))
    expect(drawn(first, finger({ id: 2, since: second }, along(500, 500, 510, 600)))).toEqual(left)
  })

  test('a short stroke stays when another finger goes along with it', () => {
    const way = [...minus, ...along(300, ...Array.from({ length: 40 }, (_, step) => 117 + step))]
    // Lands at sample 22, after 176 ms, and copies the first finger's way. It moves far, but the
    // distance between the two stays the same, so this is no pinch.
    const beside = way.slice(22).map(({ x, y }) => ({ x: x + 60, y: y + 70 }))
    expect(drawn(finger({}, way), finger({ id: 2, since: 176 }, beside))).toEqual([[100, 156]])
  })

  test('the first that moves draws, beside one that rests and those that come later', () => {
    // It leaves its place only after the second finger has begun to draw, which puts every waiting
    // finger out until it is lifted.
    const resting = finger({ id: 1 }, along(700, ...Array(90).fill(500), 600, 700))
    const writing = finger({ id: 2, since: 200 }, along(100, 10, ...Array(60).fill(20), 30))
    const later = finger({ id: 3, since: 400 }, along(600, 500, ...Array(60).fill(510), 600))
    expect(drawn(resting, writing, later)).toEqual([[10, 30]])
  })

  test('a tap leaves nothing', () => {
    expect(drawn(finger({}, along(100, 10, 10)))).toEqual([])
  })
})

/** From this height, by so much with each sample. */
const down = (from: number, by: number, steps: number) =>
  Array.from({ length: steps + 1 }, (_, step) => ({ x: 500, y: from + by * step }))

describe('fingers that hold the page', () => {
  const place = (...fingers: HandEvent[][]) => {
    const viewer = new QorInteractiveViewer()
    const view = { width: 1000, height: 1000 }
    viewer.setBounds({ limits: pageLimits(view, { width: 1000, height: 5000 }) })
    // Well away from both ends of the page, so that no limit stops a movement.
    viewer.reset({ scale: 1, x: 0, y: -2000 })
    const [draw, end, withdraw] = [vi.fn(), vi.fn(), vi.fn()]
    const strokes = { begin: () => false, draw, end, withdraw, tap }
    const hands = new BoardHands(viewer, { draws: () => false, moves: () => true }, strokes)
    playHands(hands, together(...fingers))
    return viewer.place
  }
  // Shared by the tests of this block and not cleared between them: the count in the last one also
  // requires that the pinches before it made no tap.
  const tap = vi.fn()

  test('a pinch ends as a pinch: it zooms on, and its last finger pushes nothing aside', () => {
    const end = vi.spyOn(QorInteractiveViewer.prototype, 'endPinch')
    const push = vi.spyOn(QorInteractiveViewer.prototype, 'endGesture')
    // The second finger stays for about 90 ms after the first has left, which is within `leaving`.
    // Its last movements are therefore not taken for a push.
    const { scale } = place(
      finger({ id: 1 }, down(400, -10, 20)),
      finger({ id: 2, since: 10 }, down(600, 4, 30)),
    )
    expect(scale).toBeGreaterThan(2)
    expect(end).toHaveBeenCalledOnce()
    expect(end.mock.calls[0]?.[0]).toBeGreaterThan(5)
    expect(push).not.toHaveBeenCalled()
  })

  test('one that stays goes on to move it', () => {
    const first = finger({ id: 1 }, down(400, 0, 20))
    const { y } = place(
      first,
      finger({ id: 2, since: 10 }, [...down(600, 0, 40), ...down(600, 10, 20)]),
    )
    // The finger goes from 600 to 800, but takes hold again only at 610, once it has moved 8 px.
    // So the page moves by 190, from -2000 to -1810.
    expect(y).toBeCloseTo(-1810, -1)
  })

  test('a touch that moves less than 8 pixels is a tap', () => {
    // After 7 px the first is a tap. The second reaches 8 px with its last movement: it takes hold
    // of the page, which is no tap, but has no way left to move it.
    expect(place(finger({}, down(400, 1, 7)), finger({ since: 900 }, down(400, 1, 8))).y).toBe(
      -2000,
    )
    expect(tap).toHaveBeenCalledOnce()
  })
})
