/*
 * Checks which video a homework starts with, what the watching logs count, and what happens when
 * the next video doesn't come. openHomework opens a page state against a fake school and a fake
 * video. The tests then let the video arrive or fail, let time pass with settle, and look at the
 * video, the overlay, the player's status and the logs sent.
 */
import { expect, test } from 'vitest'
import type { QorJsonMap } from '../../../json/qor_json'
import { ZVLoading } from '../../../kit/feedback/zv_loading'
import { playVideos } from '../../../testing/fake_video'
import { settle } from '../../../testing/settle'
import { VideoHomeworkPageState } from './video_homework_page_state'

const item = (videoId: string, videoType = '') => ({ videoId, videoToken: videoId, videoType })
/**
 * The 95 seconds return as the expected currentTime when the video is found.
 */
const lastPlayed = (videoId: string) => ({ lastPlayInfos: [{ videoId, lastPlayPointSec: 95 }] })

async function openHomework(info: QorJsonMap = {}) {
  const rig = playVideos()
  rig.school.reply('byhomework', [])
  rig.school.reply('playlog', 77)
  // c comes first but has the type COMMON, so the first regular video is a.
  const videoInfo = [item('c', 'COMMON'), item('a'), item('b')]
  // info is spread last, so a case can replace the status or the videos.
  const state = new VideoHomeworkPageState({ videoStatus: 'SUCCESS', videoInfo, ...info })
  await rig.open(state, state.playlist.player)
  // slice gives an empty list for a place that doesn't exist, so nothing is chosen then.
  const choose = (at: number) =>
    state.playlist.videos.slice(at, at + 1).map((one) => state.playlist.choose(one))
  return { ...rig, state, choose, logs: () => rig.school.requests('playlog') }
}

test.each<[string, QorJsonMap, string, number]>([
  ['the first regular video, on its first track', {}, 'a_LD', 0],
  ['the last watched one, at its place', lastPlayed('b'), 'b_LD', 95],
  ['none, when that is gone', lastPlayed('gone'), '', 0],
  ['the only one, when that is gone', { ...lastPlayed('gone'), videoInfo: [item('a')] }, 'a_LD', 0],
  ['none, while the videos are not ready', { videoStatus: 'WAITREVIEW' }, '', 0],
])('starts with %s', async (_, info, source, seconds) => {
  const { video } = await openHomework(info)
  expect(ZVLoading.visible).toBe(false)
  await video.arrive()
  expect([video.name, video.currentTime]).toEqual([source, seconds])
})

test('the logs count seconds of the clock, and carry their id from video to video', async () => {
  const { state, video, choose, logs } = await openHomework()
  await video.arrive()
  state.playlist.player.playback.setSpeed(2)
  await settle(4000)
  await state.uploadLog()
  // Four seconds of watching are too few for a log.
  expect(logs()).toEqual([])
  await settle(6000)
  // At double speed 4 and 6 seconds of the clock still count as 10, not 20. The place is cut to
  // whole seconds, from 20.9 to 20.
  video.reach(20.9)
  choose(1)
  await settle()
  expect(ZVLoading.visible).toBe(true)
  await video.arrive()
  expect(ZVLoading.visible).toBe(false)
  // Pauses b as soon as it has come, so the 290 seconds add nothing and its log repeats the 10
  // carried over from a.
  state.playlist.player.togglePlay()
  await settle(290_000)
  expect(logs()).toMatchObject([
    { videoId: 'a', lastPlayPointSec: 20, playActuallySec: 10, playLogId: null },
    { videoId: 'b', lastPlayPointSec: 0, playActuallySec: 10, playLogId: 77 },
  ])
})

test.each(['damaged', 'unreadable', 'silent'])(
  'a next video that is %s lifts the overlay and stops the count',
  async (fault) => {
    const { state, school, video, choose, logs } = await openHomework()
    await video.arrive()
    await settle(6000)
    if (fault === 'unreadable') school.reply('playauth', { playAuth: 'p' })
    choose(1)
    await settle()
    if (fault === 'damaged') video.fire('error')
    await settle(60_000)
    await state.uploadLog()
    expect([ZVLoading.visible, state.playlist.player.playback.status]).toEqual([
      false,
      fault === 'silent' ? 'slow' : 'failed',
    ])
    // The 6 seconds of the first video are kept. A silent video is counted for another 30 before
    // it is held to be slow, which makes 36; the other faults add nothing.
    expect(logs().at(-1)).toMatchObject({ playActuallySec: fault === 'silent' ? 36 : 6 })
  },
)
