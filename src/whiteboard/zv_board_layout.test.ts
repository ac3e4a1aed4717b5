/*
 * Checks boardLayout with plain sizes and no DOM: first the fit of one image or none under each
 * fix type, then the places of two images in a column and a row.
 */
import { expect, test } from 'vitest'
import type { Size } from '../board/board_geometry'
import { boardLayout, type ZVBoardImageFixType } from './zv_board_layout'

const size = (width: number, height: number): Size => ({ width, height })
const scan = size(800, 1200)

// The scan is 800 / 400 = 2 times too wide and 1200 / 500 = 2.4 times too high, so portraitFirst
// takes 2 and maxCofFirst 2.4. Small or absent images stay at 1.
test.each<[ZVBoardImageFixType, Size[], Size, { cof: number; width: number; height: number }]>([
  ['portraitFirst', [scan], size(400, 500), { cof: 2, width: 400, height: 600 }],
  ['maxCofFirst', [scan], size(400, 500), { cof: 2.4, width: 333.33, height: 500 }],
  ['minCofFirst', [size(1200, 800)], size(400, 500), { cof: 1.6, width: 750, height: 500 }],
  ['maxCofFirst', [size(300, 200)], size(500, 400), { cof: 1, width: 300, height: 200 }],
  ['maxCofFirst', [], size(500, 400), { cof: 1, width: 0, height: 0 }],
])('%s, images %o in a view of %o', (fixType, images, view, { cof, width, height }) => {
  const layout = boardLayout(images, view, 'vertical', fixType)
  expect(layout.cof).toBeCloseTo(cof)
  expect(layout.size.width).toBeCloseTo(width)
  expect(layout.size.height).toBeCloseTo(height)
})

test('images stand in a column or in a row', () => {
  const images = [size(1000, 500), size(800, 500)]
  const column = boardLayout(images, size(1000, 2000), 'vertical', 'maxCofFirst')
  expect(column.places).toEqual([
    { x: 0, y: 0 },
    { x: 0, y: 500 },
  ])
  // The row is 1800 wide, twice the view, so the second corner moves from 1000 to 500.
  const row = boardLayout(images, size(900, 900), 'horizontal', 'maxCofFirst')
  expect(row.cof).toBe(2)
  expect(row.places).toEqual([
    { x: 0, y: 0 },
    { x: 500, y: 0 },
  ])
})
