/*
 * Checks that zero-based indexes are shown counting from one, and that no tasks give zeros
 * whatever the total.
 */
import { expect, test } from 'vitest'
import { markingCountText } from './marking_count_text'

test.for([
  [[4], 30, '（5/30）'],
  [[2, 3, 4, 5], 30, '（3-6/30）'],
  [[4], '-', '（5/-）'],
  [[], 30, '（0/0）'],
] as const)('tasks %j of %s', ([indexes, total, text]) => {
  const missions = indexes.map((index) => ({ index }))
  expect(markingCountText(missions, total)).toBe(text)
})
