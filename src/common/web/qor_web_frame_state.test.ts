import { afterEach, expect, test, vi } from 'vitest'
import { QorWebFrameState } from './qor_web_frame_state'

afterEach(() => void vi.unstubAllGlobals())

test('an address that fails can be asked again', async () => {
  const ask = vi.fn(async () => new Response(null, { status: 502 }))
  vi.stubGlobal('fetch', ask)
  const state = new QorWebFrameState('/agreement')
  await state.ask()
  expect(state.status).toBe('failed')
  ask.mockRejectedValueOnce(new TypeError('no network'))
  await state.ask()
  expect(state.status).toBe('failed')
  ask.mockResolvedValueOnce(new Response('text'))
  const second = state.ask()
  expect(state.status).toBe('asking')
  await second
  expect(state.status).toBe('loading')
})
