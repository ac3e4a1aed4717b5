/*
 * Checks that a play authorisation opens the video it was given for and no other, and that it runs
 * out. The clock is moved instead of waiting.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { kind } from '../../src/json/qor_model'
import { testSandbox } from '../test_sandbox'
import { VideoStore } from './video_store'

async function openStore() {
  const sandbox = await testSandbox()
  const store = sandbox.state.part(VideoStore)
  const authorise = (videoId: string) => kind.text(store.authorise(videoId)['playAuth'])
  return { store, authorise, url: sandbox.url }
}

test('a play authorisation is good for one video, and for a while', async () => {
  const { store, authorise, url } = await openStore()
  const { videoId } = store.add('roots')
  const playAuth = authorise(videoId)
  expect(store.tracks(url, videoId, playAuth)).toHaveLength(2)
  expect(() => store.tracks(url, store.add('long').videoId, playAuth)).toThrow('无效')
  // One second more than the 100 seconds that an authorisation lasts.
  const clock = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 101_000)
  // Restores the clock even if the last expectation fails.
  onTestFinished(() => clock.mockRestore())
  expect(() => store.tracks(url, videoId, playAuth)).toThrow('已过期')
})
