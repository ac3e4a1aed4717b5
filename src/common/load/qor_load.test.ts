/*
 * Answers the fetches of a `QorLoad` by hand, so that replies can come out of order or after the
 * screen's signal has ended.
 */
import { expect, test } from 'vitest'
import { done, type QorAnswer } from '../../net/ask'
import { QorLoad } from './qor_load'

const failure = { status: 'failed', code: 'NO', message: '' } as const

/**
 * Each fetch leaves its resolver in `replies`, in the order of the calls.
 */
function classList() {
  const replies: ((answer: QorAnswer<string>) => void)[] = []
  const load = new QorLoad<string, string>(() => new Promise((reply) => replies.push(reply)))
  return { load, replies }
}

test('an older reply never stands under a newer query', async () => {
  const { load, replies } = classList()
  const loads = [load.start('A'), load.start('B')]
  // Both fetches have begun already, as `start` reaches them before its first await.
  replies[1]?.(failure)
  replies[0]?.(done('rows of A'))
  expect(await Promise.all(loads)).toEqual([{ status: 'dropped' }, failure])
  expect(load).toMatchObject({ query: 'B', value: undefined, status: 'failed' })
})

test('a failed reload keeps the value, and nothing counts once the screen has closed', async () => {
  const { load, replies } = classList()
  const life = new AbortController()
  const first = load.endWith(life.signal).start('A')
  replies[0]?.(done('rows of A'))
  await first
  const second = load.reload()
  replies[1]?.(failure)
  await second
  // A failure changes the status, while only a `done` answer replaces the value.
  expect(load).toMatchObject({ value: 'rows of A', status: 'failed' })

  const third = load.reload()
  life.abort()
  replies[2]?.(done('late rows'))
  await Promise.all([third, load.reload()])
  expect(load.value).toBe('rows of A')
  // The reload after the abort is dropped before it fetches, so no fourth resolver appears.
  expect(replies).toHaveLength(3)
})
