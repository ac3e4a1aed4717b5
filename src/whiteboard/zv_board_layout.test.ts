import { expect, test } from 'vitest'
import type { Size } from '../board/board_geometry'
import { boardLayout, type ZVBoardImageFixType } from './zv_board_layout'

const size = (width: number, height: number): Size => ({ width, height })
const scan = size(800, 1200)

test.each<
  [ZVBoardImageFixType, Size[], Size, { cof: number; left: number; width: number; height: number }]
>([
  ['portraitFirst', [scan], size(400, 500), { cof: 2, left: 0, width: 400, height: 600 }],
  ['maxCofFirst', [scan], size(400, 500), { cof: 2.4, left: 33.33, width: 400, height: 500 }],
  [
    'minCofFirst',
    [size(1200, 800)],
    size(400, 500),
    { cof: 1.6, left: 0, width: 750, height: 500 },
  ],
  ['maxCofFirst', [size(300, 200)], size(500, 400), { cof: 1, left: 100, width: 500, height: 400 }],
  ['maxCofFirst', [], size(500, 400), { cof: 1, left: 0, width: 500, height: 400 }],
])('%s, images %o in a view of %o', (fixType, images, view, { cof, left, ...content }) => {
  const layout = boardLayout(images, view, 'vertical', fixType)
  expect(layout.cof).toBeCloseTo(cof)
  expect(layout.places[0]?.x ?? 0).toBeCloseTo(left)
  expect(layout.content.width).toBeCloseTo(content.width)
  expect(layout.content.height).toBeCloseTo(content.height)
})

test('images stand in a column or in a row', () => {
  const images = [size(1000, 500), size(800, 500)]
  const column = boardLayout(images, size(1000, 2000), 'vertical', 'maxCofFirst')
  expect(column.places).toEqual([
    { x: 0, y: 500 },
    { x: 0, y: 1000 },
  ])
  const row = boardLayout(images, size(900, 900), 'horizontal', 'maxCofFirst')
  expect(row.cof).toBe(2)
  expect(row.places).toEqual([
    { x: 0, y: 325 },
    { x: 500, y: 325 },
  ])
})
