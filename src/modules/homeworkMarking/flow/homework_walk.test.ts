/*
 * Runs `walk` on homework marking once per mode, with 40 or 20 as its count.
 */
import { expect, test } from 'vitest'
import { HomeworkWalk } from '../../../testing/walk/homework_walk'
import { timeout, walk } from '../../../testing/walk/walk'

test.each([
  ['byQuestion', 40],
  ['byPerson', 40],
  ['unified', 20],
  ['exception', 20],
] as const)('a calm teacher marks a homework in the mode %s', { timeout }, async (mode, walks) => {
  // One entry in the returned list fails that mode.
  expect(await walk(() => HomeworkWalk.open(mode), walks)).toEqual([])
})
