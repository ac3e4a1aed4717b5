/*
 * Checks that an answer from another window settles the claim as false, and that a later grant
 * ends at once.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { AppWindow } from './app_window'

type Hold = () => Promise<void>

afterEach(() => void vi.unstubAllGlobals())

test('a window gives way to the open one, also when the browser loses its abort', async () => {
  const request = vi.fn<(name: string, options: object, hold: Hold) => Promise<void>>()
  // Never settles, so only the abort listener can resolve the claim.
  request.mockReturnValue(new Promise(() => {}))
  vi.stubGlobal('navigator', { locks: { request } })
  // A channel doesn't hear its own messages, so the other window needs a second one.
  const open = new BroadcastChannel('app window')
  // oxlint-disable-next-line unicorn/require-post-message-target-origin -- that is for windows
  open.addEventListener('message', () => open.postMessage('It is open here.'))
  expect(await AppWindow.claim()).toBe(false)
  open.close()
  // the lock that comes after all is given back
  await request.mock.calls[0]?.[2]()
})
