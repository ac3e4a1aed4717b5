/*
 * Runs a walk through classwork marking in either mode and passes when it returns an empty list.
 */
import { expect, test } from 'vitest'
import { ClassworkWalk } from '../../../../testing/walk/classwork_walk'
import { timeout, walk } from '../../../../testing/walk/walk'

test.each(['byQuestion', 'byStudent'] as const)(
  'a calm teacher marks classwork %s',
  { timeout },
  async (mode) => {
    expect(await walk(() => ClassworkWalk.open(mode), 30)).toEqual([])
  },
)
