import { expect, test } from 'vitest'
import { ClassworkWalk } from '../../../../testing/walk/classwork_walk'
import { walk } from '../../../../testing/walk/walk'

test.each(['byQuestion', 'byStudent'] as const)(
  'a calm teacher marks classwork %s',
  async (mode) => {
    expect(await walk(() => ClassworkWalk.open(mode), 30)).toEqual([])
  },
)
