/*
 * Runs the page's state against a fake video and a fake school to check when watching is reported
 * and with what. The helper opens the state and lets the video arrive before each test moves the
 * time on.
 */
import { expect, test, vi } from 'vitest'
import { playVideos } from '../../../testing/fake_video'
import { settle } from '../../../testing/settle'
import { QorViedoPageState } from './qor_viedo_page_state'

async function play(args: { videoId?: string; recordParams?: { type: string } }) {
  const { school, video, open } = playVideos()
  school.reply('heartbeat', { id: 9 })
  const state = new QorViedoPageState({ videoUrl: 'https://videos.test/a.mp4', ...args })
  await open(state, state.player)
  await video.arrive()
  return { state, video, heartbeats: () => school.requests('heartbeat') }
}

test('heartbeats tell the time that was played, and one more goes with the way back', async () => {
  const { state, video, heartbeats } = await play({ videoId: '5', recordParams: { type: 'X' } })
  // Six seconds of play are counted, then the pause stops the count. After 24 more the 30-second
  // timer sends the first report.
  await settle(6000)
  video.reach(6.9)
  state.player.togglePlay()
  await settle(24_000)
  const close = vi.fn<() => void>()
  state.backFunc(close)
  // The second call must neither report nor close again.
  state.backFunc(close)
  await settle(100)
  const beat = { videoId: '5', lastPlayPointSec: 6, realPlayTime: 6, type: 'X', source: 'X' }
  expect(heartbeats()).toMatchObject([beat, { ...beat, id: 9 }])
  expect(heartbeats()[0]).not.toHaveProperty('id')
  expect(close).toHaveBeenCalledOnce()
})

// Without a video id even a minute goes unreported, and with one, 5 seconds are still too few.
test.each([
  [{}, 60_000],
  [{ videoId: '5' }, 5000],
])('with %o nothing is sent after %i ms', async (args, time) => {
  const { state, heartbeats } = await play(args)
  await settle(time)
  state.backFunc(() => {})
  await settle()
  expect(heartbeats()).toEqual([])
})
