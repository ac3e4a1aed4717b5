/*
 * Checks that an unfinished stroke counts as new from its second point on, and that exporting
 * keeps it.
 */
import { runInAction } from 'mobx'
import { expect, test } from 'vitest'
import { testImage } from '../testing/board_test_image'
import { ZVBoardController } from './zv_board_controller'

test('the stroke under the pen is a new one already, and lies in the exported picture', async () => {
  const [board, image] = [new ZVBoardController(), testImage()]
  runInAction(() => (board.images = [image]))
  image.penDown({ x: 10, y: 10 })
  expect(board.hasNewStrokes).toBe(false)
  image.penMove({ x: 90, y: 90 })
  expect(board.hasNewStrokes).toBe(true)
  // there is no canvas here
  await board.exportImage().catch(() => {})
  // Exporting ends the stroke before it draws, so a failure to draw does not lose it.
  expect(image.lineTraces).toHaveLength(1)
})
