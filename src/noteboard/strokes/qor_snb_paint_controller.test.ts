/*
 * Follows strokes from the pen to the board: points feed a live controller, which hands over a
 * finished stroke, and a board collects such strokes for erasing, undo and redo. Loaded copies are
 * compared with the drawn strokes they came from, while smoothing, bounds and colours are checked
 * without a board. One id counter serves every test, so expectations take ids from the strokes
 * themselves.
 */
import { expect, test } from 'vitest'
import { KalmanFilter } from './kalman_filter'
import { PathConverterUtils } from './path_converter_utils'
import { QNSBPathModel, type QorSNBPainterType, type QorSNBSharpType } from './qnsb_path_model'
import { QorRTPaintController } from './qor_rt_paint_controller'
import { linePaint } from './qor_snb_paint'
import { QorSNBPaintController } from './qor_snb_paint_controller'
import { QorSNBPath } from './qor_snb_path'

let nextId = 0

/** A finished stroke through x, y, x, y … */
function drawn(type: QorSNBPainterType, way: number[], sharpType: QorSNBSharpType = 'sharpLine') {
  // An even index holds an x with its y right behind it, and odd ones yield nothing, so [7, 7] is
  // a start with no further points.
  const [start = { x: 0, y: 0 }, ...points] = way.flatMap((x, at) =>
    at % 2 === 0 ? { x, y: way[at + 1] ?? 0 } : [],
  )
  const live = new QorRTPaintController()
  const paint = linePaint(0xffcb1a1a, 2)
  live.initPathModel(start, { type, sharpType, paint, id: nextId++, currentPage: 0 })
  for (const point of points) live.updateCurrentPath(point)
  // The cast holds because a stroke was begun above. A lone start is stored again at the end,
  // which makes a dot of two equal points.
  return live.endCurrentPath() as QNSBPathModel
}

const dashes = (stroke?: QNSBPathModel) => stroke?.path.contours().map(([a, b]) => `${a.x}-${b.x}`)

function boardWith(...strokes: QNSBPathModel[]) {
  const board = new QorSNBPaintController()
  for (const stroke of strokes) board.addAfterEndPath(stroke)
  return board
}

test('smoothing follows by 27 % of each step, however many there are to a sample', () => {
  const [slow, fast] = [new KalmanFilter({ x: 0, y: 9 }), new KalmanFilter({ x: 0, y: 9 })]
  expect(slow.follow({ x: 1, y: 9 }, 1)).toEqual({ x: expect.closeTo(0.27, 2), y: 9 })
  for (let x = 2; x <= 100; x++) slow.follow({ x, y: 9 }, 1)
  // The comma drops the first result: `fast` covers in one call the way that `slow` took in 100,
  // then both turn towards y 109.
  expect(slow.follow({ x: 100, y: 109 }, 1)).toEqual(
    (fast.follow({ x: 100, y: 9 }, 1), fast.follow({ x: 100, y: 109 }, 1)),
  )
})

test('the bounds of a line grow with it', () => {
  const path = new QorSNBPath({ x: 0, y: 0 }).lineTo({ x: 9, y: 5 })
  expect(path.bounds).toEqual({ left: 0, top: 0, right: 9, bottom: 5 })
  path.curveTowards({ x: -7, y: 3 }, { x: 3, y: 17 })
  // The curve ends halfway, at (−2, 10), so the bottom is 10 and not 17, but its control point at
  // x −7 still widens the bounds.
  expect(path.bounds).toEqual({ left: -7, top: 0, right: 9, bottom: 10 })
})

test.each([
  ['pen', [0, 0, 10, 20, 50, 40]],
  ['pen', [7, 7]],
  ['onceSharp', [0, 0, 10, 20, 50, 40]],
] as const)('a loaded %s stroke through %j ends where the drawn one did', (type, way) => {
  const stroke = drawn(type, [...way])
  const [x, y] = way.slice(-2)
  expect(stroke.path.end).toEqual({ x, y })
  expect(QNSBPathModel.load(stroke)?.path.contours()).toEqual(stroke.path.contours())
})

test('a straight line keeps its two ends; its dashes are 3 longer than it is wide, or 4 when loaded', () => {
  const line = drawn('onceSharp', [0, 0, 40, 70, 100, 0], 'sharpDottedLine')
  expect(line.penPoints).toHaveLength(2)
  // Width 2 gives dashes and gaps of 5, so the last dash is 90-95; with the loaded 4 it is 96-100.
  expect(dashes(line)?.slice(-2)).toEqual(['80-85', '90-95'])
  expect(dashes(QNSBPathModel.load(line))?.slice(-2)).toEqual(['88-92', '96-100'])
})

// The reach is 10, inclusive: 14 / √2 ≈ 9.9 hits and 15 / √2 ≈ 10.6 misses. Only the pass's own
// points count: in the last row the line between them comes within about 9.8 of (100, 100), yet
// nothing goes.
test.each([
  [[50, 64, 60, 74], 0],
  [[50, 65, 60, 75], 2],
  [[110, 100, 90, 0], 0],
  [[110.01, 100, 90, 0], 2],
])('an eraser pass through %j leaves %d of two diagonals', (way, left) => {
  const strokes = [drawn('pen', [0, 0, 100, 100]), drawn('onceSharp', [0, 0, 100, 100])]
  const board = boardWith(...strokes)
  board.calculateAfterEndDeletePath(drawn('eraser', way))
  expect(board.traces).toHaveLength(left)
  // Erased ids are listed newest first. A pass that hits nothing is logged too, with an empty
  // list.
  const erased = left === 0 ? strokes.map(({ id }) => id).toReversed() : []
  expect(board.actions.map(({ type }) => type)).toEqual(['draw', 'line', 'erase'])
  expect(board.actions.at(-1)?.toJson(100, 100).data).toEqual(erased)
})

// These strokes have bounds without width or height, so the reach has to extend beyond the bounds.
// The stroke at y 200 is too far away and remains.
test.each([
  ['a tap beside an upright line', [50, 0, 50, 80], [56, 40]],
  ['a pass along a level line', [0, 50, 100, 50], [10, 45, 90, 44]],
  ['a pass above a dot', [50, 50, 50, 50], [20, 42, 48, 42, 80, 42]],
])('the eraser reaches as far around thin strokes: %s', (_, stroke, way) => {
  const board = boardWith(drawn('pen', stroke), drawn('pen', [0, 200, 100, 200]))
  board.calculateAfterEndDeletePath(drawn('eraser', way))
  expect(board.traces).toHaveLength(1)
})

test('the eraser takes only ink that is to be seen: a lasso stays, with all that it has cleared', () => {
  const [hidden, long, later] = [
    drawn('pen', [40, 40, 60, 60]),
    drawn('onceSharp', [0, 50, 300, 50]),
    drawn('pen', [50, 40, 50, 60]),
  ]
  const lasso = drawn('circle', [0, 0, 100, 0, 100, 100, 0, 100])
  const board = boardWith(hidden, long, lasso)
  const erase = (...way: number[]) => {
    board.calculateAfterEndDeletePath(drawn('eraser', way))
    return board.traces
  }
  // (85, 55) is only 5 from the long line, but the part within reach, up to about x 93.7, lies
  // inside the lasso.
  expect(erase(0, 0, 50, 50, 85, 55)).toEqual([hidden, long, lasso])
  board.addAfterEndPath(later)
  expect(erase(20, 20, 55, 55)).toEqual([hidden, long, lasso])
  // From (95, 45) the reach extends to about x 103.7, past the lasso's edge at 100, where the line
  // still shows.
  expect(erase(95, 45, 95, 60)).toEqual([hidden, lasso])
  board.revokeLastPath()
  expect(board.traces).toEqual([hidden])
})

test('redo outlives new strokes and a clear; fresh strokes lie above the history until an undo', () => {
  const [a, b, c] = [drawn('pen', [1, 1]), drawn('pen', [2, 2]), drawn('pen', [3, 3])]
  const board = boardWith(a, b)
  board.revokeLastPath()
  board.revokeLastPath()
  board.addAfterEndPath(c)
  board.resumeLastPath()
  // Redo brings back the stroke undone last, so `a` returns before `b`.
  expect(board.traces).toEqual([c, a])
  board.clear()
  board.resumeLastPath()
  board.addAfterEndPath(a)
  expect(board.layers).toEqual({ history: [b], pending: [a] })
})

test('the texts of a stroke', () => {
  const stroke = drawn('pen', [100, 250, -1, 10, 10, 600, 1000, 0.5])
  // Points beside the board drop out: x −1, and y 600 of 500. The full width becomes 10000, five
  // digits instead of four, and the last point appears twice because it is stored twice.
  expect(stroke.penToJson(1000, 500)).toMatchObject({
    path: '10005000;100000010;100000010;',
    color: 'FFCB1A1A',
  })
  expect(stroke.toJson()).toMatchObject({
    path: 'Start Point: (100.0, 250.0), End Point: (1000.0, 0.5), ',
    circlePath: 'null',
  })
})

test('colours are read in every spelling', () => {
  for (const text of ['FFCB1A1A', '#FFCB1A1A', 'cb1a1a', '#CB1A1A', '0xFFCB1A1A', '4291500570']) {
    expect(PathConverterUtils.hexToColor(text)).toBe(0xffcb1a1a)
  }
  // Ten characters are read as they stand, so the last text fails for want of a 0x, though its
  // characters are all hex digits.
  for (const text of ['', 'red', 'FFCB1A1G', 'ABCDEFABCD']) {
    expect(() => PathConverterUtils.hexToColor(text)).toThrow('no colour')
  }
})
