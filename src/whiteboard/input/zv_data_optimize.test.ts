/*
 * Checks the arithmetic of strokes: where a line that leaves the image is cut off, and which
 * points simplifying may drop. The border is tested through an image's pen methods, the
 * simplifying by direct calls.
 */
import { expect, test } from 'vitest'
import type { Point } from '../../board/board_geometry'
import { points, testImage } from '../../testing/board_test_image'
import { ZVDataOptimize } from './zv_data_optimize'

// The border met first decides. Past the corner, x reaches 400 after half of the way and y reaches
// 300 after a quarter, so the cut lies at 380 + 40 / 4 = 390.
test.each<[string, [number, number], [number, number], Point]>([
  ['right', [390, 150], [410, 160], { x: 400, y: 155 }],
  ['left, from the very edge', [0, 100], [-20, 160], { x: 0, y: 100 }],
  ['top', [100, 10], [120, -10], { x: 110, y: 0 }],
  ['bottom, straight down', [100, 290], [100, 310], { x: 100, y: 300 }],
  ['past a corner, through the bottom', [380, 290], [420, 330], { x: 390, y: 300 }],
])('a stroke that leaves the image ends at its border: %s', (_, from, to, end) => {
  const image = testImage(0, 400, 300)
  const [start, outside, back] = points(from, to, [200, 200])
  if (start) image.penDown(start)
  // `back` lies inside again but must add nothing, since the stroke ended at the border.
  if (outside && back) [outside, back].forEach((point) => image.penMove(point))
  expect(image.currentPoints).toEqual([start, end])
})

const simplify = (...pairs: [number, number][]) =>
  ZVDataOptimize.approximateLineData(points(...pairs)).map(({ x, y }) => [x, y])

test('simplified strokes keep their bends', () => {
  expect(simplify([0, 0], [10, 0.9], [20, 0])).toEqual([
    [0, 0],
    [20, 0],
  ])
  // A distance of exactly 1 is kept; only what is below the tolerance goes.
  expect(simplify([0, 0], [10, 1], [20, 0])).toEqual([
    [0, 0],
    [10, 1],
    [20, 0],
  ])
  // The split falls at (5, 3), then at (10, 0), which lies about 1.96 from the line between (5, 3)
  // and (20, 0). After that (15, 0) is on the line and goes.
  expect(simplify([0, 0], [5, 3], [10, 0], [15, 0], [20, 0])).toEqual([
    [0, 0],
    [5, 3],
    [10, 0],
    [20, 0],
  ])
  // a line drawn to and fro keeps its length
  expect(simplify([0, 0], [50, 0], [100, 0], [50, 0], [10, 0])).toContainEqual([100, 0])
})

test('a circle around an error stays a circle', () => {
  // The last point equals the first, so distances are measured from a single point.
  const circle = Array.from({ length: 61 }, (_, step) => {
    const angle = ((step % 60) / 30) * Math.PI
    return { x: 500 + 40 * Math.cos(angle), y: 300 + 40 * Math.sin(angle) }
  })
  const simplified = ZVDataOptimize.approximateLineData(circle)
  expect(simplified.length).toBeGreaterThan(8)
  expect(Math.min(...simplified.map(({ x }) => x))).toBeCloseTo(460)
})
