/*
 * Checks that a recorder gives up a start that never settles, by a stop or by its time limit, and
 * is free for another recording afterwards.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { MemoryHost } from '../../../testing/memory_host'
import { settle } from '../../../testing/settle'
import { BrowserRecorder } from './browser_recorder'

vi.mock('../browser_refusals', () => ({ refuses: () => false }))
afterEach(() => void vi.useRealTimers())

test.for(['a stop', 'time'])('%s ends a start that the browser never answers', async (end) => {
  vi.useFakeTimers()
  const recorder = new BrowserRecorder(new MemoryHost().files)
  let devices: AbortSignal | undefined
  const starting = recorder.start('/storage/1.mp4', (signal) => {
    devices = signal
    return new Promise(() => {})
  })
  if (end === 'time') await settle(30_000)
  else expect(await recorder.stop()).toBeUndefined()
  expect([await starting, devices?.aborted]).toEqual([false, true])

  await recorder.start('/storage/2.mp4', async () => async () => new Blob(['film']))
  // This is twice the limit for a start: one that succeeded has cleared its timer, so the
  // recording goes on.
  await settle(60_000)
  expect(await recorder.stop()).toBe('/storage/2.mp4')
})
