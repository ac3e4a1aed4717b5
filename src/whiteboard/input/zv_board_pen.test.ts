/*
 * Plays made-up pointer events to the pen and compares the strokes that end up on a test image.
 * The tests land pointers with `down`, shift them with `move`, lift them, and read the outcome
 * through `strokes`. `image` and `pen` are shared and renewed before each test, so the helpers
 * look them up at the moment of the call.
 */
import { beforeEach, expect, test } from 'vitest'
import { points, testImage } from '../../testing/board_test_image'
import { type PointerKind, ZVBoardPen } from './zv_board_pen'

let image = testImage()
let pen = penOn(() => image)

beforeEach(() => {
  image = testImage()
  pen = penOn(() => image)
})

/**
 * `paper` is a function so that a test can replace `image` under the same pen. `toImage` changes
 * nothing, so the x given to a pointer is the x expected in the stroke.
 */
function penOn(paper: () => typeof image): ZVBoardPen {
  return new ZVBoardPen({
    paperAt: () => ({ image: paper(), toImage: (point) => point }),
    onUpdate: () => {},
    onEnd: (drawn) => drawn.penUp(),
  })
}

/** Unless told otherwise, the pointers land a second apart. */
const down = (id: number, kind: PointerKind, x: number, time = id * 1000) =>
  pen.down({ id, kind, point: { x, y: 0 } }, time)
const move = (id: number, ...xs: number[]) =>
  pen.move(
    id,
    xs.map((x) => ({ x, y: 0 })),
  )
const strokes = () => image.lineTraces.map((trace) => [trace.points[0]?.x, trace.points.at(-1)?.x])

test('a stroke begins with the first movement, however short', () => {
  down(1, 'touch', 10)
  move(1, 10)
  pen.up(1)
  expect(strokes()).toEqual([])
  down(1, 'touch', 10)
  move(1, 11)
  pen.up(1)
  expect(strokes()).toEqual([[10, 11]])
})

test('while one finger draws, others draw nothing, also when it has been lifted', () => {
  down(1, 'touch', 10)
  down(2, 'touch', 500)
  move(1, 20)
  down(3, 'touch', 700)
  move(2, 510)
  move(3, 710)
  move(1, 30)
  pen.up(1)
  move(2, 520)
  move(3, 720)
  pen.up(2)
  pen.up(3)
  expect(strokes()).toEqual([[10, 30]])
})

test('a hand on the glass never keeps the stylus from drawing, and leaves no line', () => {
  down(1, 'touch', 500)
  move(1, 501)
  down(2, 'pen', 10)
  move(1, 502)
  move(2, 20)
  pen.up(2)
  pen.up(1)
  expect(strokes()).toEqual([[10, 20]])
})

// The limit includes 150 ms: there the line begun at 10 is taken back, while at 151 ms it stays
// and runs on to 30.
test.each([
  { second: 150, hasMoved: true, left: [] },
  { second: 20, hasMoved: false, left: [] },
  { second: 151, hasMoved: true, left: [[10, 30]] },
])('a second finger after $second ms leaves $left', ({ second, hasMoved, left }) => {
  down(1, 'touch', 10, 0)
  if (hasMoved) move(1, 20)
  down(2, 'touch', 500, second)
  move(2, 510)
  move(1, 30)
  pen.up(1)
  pen.up(2)
  expect(strokes()).toEqual(left)
})

test('a palm that lands takes nothing from a finger that draws, nor does a quick next stroke', () => {
  down(1, 'touch', 10, 0)
  move(1, 20)
  pen.up(1)
  // This is 100 ms after the first landing, within the limit for a second finger, but finger 1 is
  // already up.
  down(2, 'touch', 30, 100)
  move(2, 40)
  down(3, 'touch', 500, 900)
  down(4, 'touch', 600, 910)
  pen.up(2)
  expect(strokes()).toEqual([
    [10, 20],
    [30, 40],
  ])
})

test('when the image moves under the pen, what is drawn stays and the pen goes on', () => {
  down(1, 'pen', 10)
  move(1, 20, 30)
  // Splits the stroke: no line may join 30 to 600.
  pen.interrupt()
  move(1, 600, 610)
  pen.up(1)
  expect(strokes()).toEqual([
    [10, 30],
    [600, 610],
  ])
})

test('a stroke goes on only on the answer on which it began', () => {
  const old = image
  down(1, 'pen', 10)
  move(1, 20)
  image = testImage()
  pen.interrupt()
  move(1, 600, 610)
  pen.up(1)
  expect(old.lineTraces[0]?.points).toEqual(points([10, 0], [20, 0]))
  expect(strokes()).toEqual([])
})
