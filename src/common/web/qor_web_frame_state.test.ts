/*
 * Drives the frame's state by hand, with `fetch` stubbed and neither a frame nor `open`, through
 * failing, asking again, slowness and a late loss of the network.
 */
import { afterEach, expect, onTestFinished, test, vi } from 'vitest'
import { QorWebFrameState } from './qor_web_frame_state'

afterEach(() => void vi.unstubAllGlobals())

test('an address that fails can be asked again', async () => {
  // A 502 is an answer, but neither `ok` nor opaque, so it counts as failed just like the rejected
  // request below.
  const ask = vi.fn(async () => new Response(null, { status: 502 }))
  vi.stubGlobal('fetch', ask)
  const state = new QorWebFrameState('/agreement')
  await state.ask()
  expect(state.status).toBe('failed')
  ask.mockRejectedValueOnce(new TypeError('no network'))
  await state.ask()
  expect(state.status).toBe('failed')
  ask.mockResolvedValueOnce(new Response('text'))
  // Not awaited yet, so that the state in between can be seen.
  const second = state.ask()
  expect(state.status).toBe('asking')
  await second
  expect(state.status).toBe('loading')
})

test('a page that the network has left half-way, or just before the frame, can be asked for again', async () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const ask = vi.fn(async () => new Response('text'))
  vi.stubGlobal('fetch', ask)
  const state = new QorWebFrameState('/agreement')
  await state.ask()
  await vi.advanceTimersByTimeAsync(15_000)
  expect([state.status, state.hasFrame]).toEqual(['slow', true])
  // The second request never answers. After 3 seconds the state stops waiting for it and the page
  // stays shown; only a request that fails sooner takes the frame away.
  ask.mockReturnValueOnce(new Promise(() => {}))
  void state.onFrameLoaded()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(state.status).toBe('shown')
  ask.mockRejectedValueOnce(new TypeError('no network'))
  await state.onFrameLoaded()
  expect([state.status, state.hasFrame]).toEqual(['failed', false])
})
