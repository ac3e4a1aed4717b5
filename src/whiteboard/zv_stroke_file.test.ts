/*
 * Checks the stroke document as exact text when it is written, and through the images when it is
 * read. Writing gathers the strokes from the images, cuts coordinates to whole pixels and takes
 * the sizes from the scans. Reading adds to the images entry by entry, so one that fails leaves
 * the earlier ones in place.
 */
import { expect, test } from 'vitest'
import { points, testImage } from '../testing/board_test_image'
import { ZVBoardLineTrace } from './zv_board_line_trace'
import { ZVStrokeFile } from './zv_stroke_file'

const scans = [
  { url: 'a.jpg', width: 1200, height: 800.5 },
  { url: 'b.jpg', width: 0, height: 0 },
]

test('strokes are written in whole pixels, with the sizes as each kind of marking has them', () => {
  const [first, second] = [testImage(0), testImage(1)]
  expect(ZVStrokeFile.write([first, second], scans, 'fraction')).toBeUndefined()

  second.lineTraces.push(new ZVBoardLineTrace(points([10.7, 20.2], [30.9, 40.99])))
  const start =
    '{"histories":[{"imageIndex":1,"type":"LINE","points":[[10,20],[30,40]]}],"imageUrls":["a.jpg","b.jpg"],"sizes":'
  // Compared as text, since parsing would make 1200.0 and 1200 the same number.
  expect(ZVStrokeFile.write([first, second], scans, 'fraction')).toBe(
    `${start}[{"w":1200.0,"h":800.5},{"w":0.0,"h":0.0}]}`,
  )
  expect(ZVStrokeFile.write([first, second], scans, 'whole')).toBe(
    `${start}[{"w":1200,"h":800},{"w":0,"h":0}]}`,
  )
})

test('a submission contains the stroke that is still being drawn', () => {
  const image = testImage()
  for (const point of points([5, 5])) image.penDown(point)
  for (const point of points([50, 50])) image.penMove(point)
  expect(ZVStrokeFile.write([image], scans, 'whole')).toContain('[[5,5],[50,50]]')
  // Writing does not end the stroke: the pen still lifts with both points.
  expect(image.penUp()?.points).toEqual(points([5, 5], [50, 50]))
})

test('strokes are read back; what is not ours is passed over, what is broken is an error', () => {
  const images = [testImage(0), testImage(1)]
  const stroke = {
    imageIndex: 1,
    type: 'LINE',
    points: [
      [12.5, 30, 0.7],
      [40, 50],
    ],
  }
  const read = (...histories: unknown[]) => ZVStrokeFile.read(JSON.stringify({ histories }), images)

  // The circle is passed over, the third value of a point is dropped, and 12.5 keeps its fraction.
  const traces = read({ type: 'circle' }, stroke)
  expect(traces.map((trace) => trace.points)).toEqual([points([12.5, 30], [40, 50])])
  expect(images[1]?.lineTraces).toEqual(traces)

  expect(() => read(stroke, { ...stroke, imageIndex: 2 })).toThrow('not there')
  // One is from the read above, the other from the good stroke before the failing one.
  expect(images[1]?.lineTraces).toHaveLength(2)
  expect(() => read({ ...stroke, points: [['x', 30]] })).toThrow('expected a number')
  expect(() => ZVStrokeFile.read('{}', images)).toThrow('histories: expected a value')
})
