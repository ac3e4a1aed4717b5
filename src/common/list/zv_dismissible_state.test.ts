/*
 * Checks the swipe rules on the bare state, without a DOM. Positive pixels go right; with a row
 * 400 wide and an action of 80, a slow swipe must uncover more than 0.2.
 */
import { expect, test } from 'vitest'
import { ZVDismissibleState } from './zv_dismissible_state'

function swipe(row: ZVDismissibleState, pixels: number, speed: [number, number] = [0, 0]) {
  row.drag(-pixels / 400)
  row.release(speed, 80 / 400)
  return row.status
}

// 20 pixels give only 0.05, so the fling decides: 700 - 300 reaches the lead of 400, 700 - 400
// doesn't.
test.for<[number, [number, number], string]>([
  [100, [900, 0], 'closed'],
  [-60, [0, 0], 'closed'],
  [-100, [0, 0], 'open'],
  [-20, [-700, 300], 'open'],
  [-20, [-700, 400], 'closed'],
  [-300, [800, 0], 'closed'],
])('a swipe of %d at the speed %j leaves the row %s', ([pixels, speed, status]) => {
  expect(swipe(new ZVDismissibleState(), pixels, speed)).toBe(status)
})

test('a row that was opened twice collapses once, and takes no swipe meanwhile', () => {
  const row = new ZVDismissibleState()
  const statuses = [swipe(row, -100), swipe(row, 20, [900, 0]), swipe(row, -100)]
  expect(statuses).toEqual(['open', 'closed', 'open'])
  row.answer(true)
  expect([swipe(row, 400), row.end()]).toEqual(['collapsing', true])
  row.answer(true)
  expect(row.end()).toBe(false)
})
