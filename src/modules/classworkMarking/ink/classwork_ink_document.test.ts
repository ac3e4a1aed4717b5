/*
 * Checks the ink document together with the sheets that translate between board strokes and stored
 * records. The cases cover which addresses count as one picture, how two documents merge, and how
 * strokes survive capture, storage and restoring. Pictures are compared by identity and not by
 * their literal address, so many cases differ only in `modifyTime`.
 */
import { expect, test } from 'vitest'
import type { QorJsonMap } from '../../../json/qor_json'
import { points } from '../../../testing/board_test_image'
import { ClassworkInkDocument } from './classwork_ink_document'
import { ClassworkInkSheets } from './classwork_ink_sheets'

const document = (imageUrls: string[], histories: QorJsonMap[], sizes: QorJsonMap[] = []) =>
  new ClassworkInkDocument({ imageUrls, sizes, histories })
/**
 * The width is the stroke's position in the call, which serves as a label: `on(2, 1)` puts stroke
 * 0 on picture 2 and stroke 1 on picture 1.
 */
const on = (...indexes: number[]) => indexes.map((imageIndex, width) => ({ imageIndex, width }))
const size = { width: 600, height: 800 }
/**
 * Stacked vertically: `a` covers y from 0 up to 800, and `b` from 800 up to 1600.
 */
const sheets = new ClassworkInkSheets(['a', 'b?modifyTime=2'], [size, size], false)
const red = { color: 0xffcb1a1a, strokeWidth: 2 }

test.each([
  ['a?modifyTime=1', 'a', true],
  ['a?x=b%20c&modifyTime=1', 'a?x=b+c', true],
  ['a?x=1&y=2&x=3', 'a?x=3&y=2', true],
  ['a?x=1&y=2', 'a?y=2&x=1', false],
  ['a?crop=1', 'a?crop=2', false],
  ['a?Expires=1&OSSAccessKeyId=k&Signature=s%3D&crop=1&modifyTime=1', 'a?crop=1', true],
  [
    'a?x-oss-process=image/crop,x_1&x-oss-date=1&x-oss-signature=1',
    'a?x-oss-process=image/crop,x_1',
    true,
  ],
  ['a?x-oss-process=image/crop,x_1', 'a?x-oss-process=image/crop,x_2', false],
])('%s and %s are one picture: %s', (one, other, isSame) => {
  const { imageIdentity } = ClassworkInkDocument
  expect(imageIdentity(one) === imageIdentity(other)).toBe(isSame)
})

test('in a merge the other document takes each of its pictures whole', () => {
  // Strokes 0 and 1 lie on `c` and `b`, which the other document also has, so they are dropped.
  // Stroke 3 names picture 7, which does not exist. Only stroke 2, on `a`, remains.
  const own = document(['a', 'b', 'c'], on(2, 1, 0, 7), [{ w: 1 }])
  const other = document(['d', 'b?modifyTime=5', 'c'], on(0, 0, 1), [{ w: 4 }, { w: 2 }])
  expect(JSON.parse(own.merge(other).toJson())).toEqual({
    imageUrls: ['a', 'b?modifyTime=5', 'c', 'd'],
    sizes: [{ w: 1 }, { w: 2 }, {}, { w: 4 }],
    histories: [
      { imageIndex: 0, width: 2 },
      { imageIndex: 1, width: 2 },
      { imageIndex: 3, width: 0 },
      { imageIndex: 3, width: 1 },
    ],
  })
})

test('a stroke belongs to the picture on which it begins, and is uploaded in whole pixels', () => {
  const pen = { type: 'pen', paint: red, sharpType: 'sharpLine' } as const
  // The first stroke starts on the top edge of `b`, so its second point, 0.4 above that edge,
  // still counts as on `b` and is uploaded with y 0. The second starts just below `b` and the
  // third has no points, so neither is recorded.
  const captured = sheets.capture([
    { ...pen, penPoints: points([5, 800], [12.7, 799.6]) },
    { ...pen, penPoints: points([5, 1600]) },
    { ...pen, penPoints: [] },
  ])
  expect(ClassworkInkDocument.fromJson(captured.toJson())).toEqual(captured)
  expect(captured.toUpload()).toBe(
    '{"imageUrls":["a","b?modifyTime=2"],"sizes":[{"w":600,"h":800},{"w":600,"h":800}],"histories":' +
      '[{"imageIndex":1,"type":"LINE","color":"FFCB1A1A","width":2,"sharpType":"SHARPLINE","points":[[5,0],[12,0]]}]}',
  )
})

test('ink on a picture that is listed twice stays in its place', () => {
  const twice = new ClassworkInkSheets(['a', 'b', 'a'], [size, size, size], false)
  // y 40 lies on the first `a` and y 1640 at the same spot of the second. Matching by address
  // alone would bring both back at y 40.
  const strokes = [40, 1640].map(
    (y) => ({ type: 'pen', sharpType: undefined, paint: red, penPoints: points([5, y]) }) as const,
  )
  // Its identities equal the draft's list, so the merge returns the draft whole and this stroke on
  // `b` disappears.
  const earlier = document(['a?modifyTime=1', 'b', 'a'], on(1))
  const draft = ClassworkInkDocument.fromJson(twice.capture(strokes).toJson())
  expect(twice.restorePaths(earlier.merge(draft))).toEqual(strokes)
})

test.each<[QorJsonMap, object | undefined]>([
  [{}, { type: 'pen', paint: red, penPoints: points([10, 820]) }],
  [
    { type: 'image', color: '#00ff00' },
    { type: 'pen', paint: { color: 0xff00ff00 } },
  ],
  [{ type: 'onceSharpDotLine' }, { type: 'onceSharp', sharpType: 'sharpDottedLine' }],
  [{ type: 'onceSharpDotLine', sharpType: 'SHARPLINE' }, { sharpType: 'sharpLine' }],
  [{ imageIndex: 1 }, undefined],
  [{ imageIndex: -1 }, undefined],
  [{ color: 'red' }, undefined],
  [{ points: [[1, 'x']] }, undefined],
  [{ points: null }, undefined],
])('a stored stroke with %j', (record, stroke) => {
  // Without an `imageIndex` the stroke lies on the first picture, `b`, so its y of 20 becomes 820
  // on the board. Index 1 is `c`, which these sheets do not have.
  const stored = document(['b?modifyTime=1', 'c'], [{ points: [[10, 20]], ...record }])
  expect(sheets.restorePaths(stored)).toMatchObject(stroke ? [stroke] : [])
})
