/*
 * Opens the marking screen through `MarkingWalk` in three modes and passes only if `walk` resolves
 * to an empty list.
 */
import { expect, test } from 'vitest'
import { MarkingWalk } from '../../testing/walk/marking_walk'
import { timeout, walk } from '../../testing/walk/walk'

test.each([
  ['exam', 60],
  ['arbitration', 30],
  ['exception', 30],
] as const)('a calm teacher marks in the mode %s', { timeout }, async (paperType, walks) => {
  expect(await walk(() => MarkingWalk.open(paperType), walks)).toEqual([])
})
