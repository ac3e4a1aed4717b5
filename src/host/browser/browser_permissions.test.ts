import { afterEach, expect, test, vi } from 'vitest'
import { BrowserPermissions } from './browser_permissions'

vi.mock('./browser_refusals', () => ({ refuses: () => false }))
afterEach(() => void vi.unstubAllGlobals())

// a refusal sends the user to the settings, where nobody finds a microphone that isn't there
test.for([
  ['NotAllowedError', 'denied'],
  ['NotFoundError', 'granted'],
])('a microphone with %s counts as %s', async ([name, answer]) => {
  vi.stubGlobal('navigator', {
    permissions: { query: async () => ({ state: 'prompt' }) },
    mediaDevices: { getUserMedia: () => Promise.reject(new DOMException('', name)) },
  })
  expect(await new BrowserPermissions().request('microphone')).toBe(answer)
})
