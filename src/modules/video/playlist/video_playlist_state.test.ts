/*
 * Drives a real `VideoPlaylistState` against a fake video element and a fake server, from the
 * choice of a video down to what the element plays. Each test starts from its own rig, fires
 * events or holds answers back, and lets pending work run with `settle` before it looks. `arrive`
 * stands for the video's data coming in, so whatever is checked before it concerns a video still
 * loading.
 */
import { expect, test } from 'vitest'
import { playVideos } from '../../../testing/fake_video'
import { settle } from '../../../testing/settle'
import { selectBestQualityTrack } from '../player/vh_track_model'
import { VHVideoInfoItem } from './vh_video_info_item'
import { VideoPlaylistState } from './video_playlist_state'

/**
 * The state finds its current video by identity, so the tests must pass these same objects and not
 * equal copies.
 */
const item = (videoId: string) => VHVideoInfoItem({ videoId })
const [a, b, c] = [item('a'), item('b'), item('c')]

/**
 * Opens the state before the video arrives, as `open` is what sends the first request. The rig's
 * own members stay available next to the state's.
 */
async function playFirst() {
  const rig = playVideos()
  const state = new VideoPlaylistState({ videos: [a, b, c], first: a })
  await rig.open(state, state.player)
  await rig.video.arrive()
  return { ...rig, state, gestures: state.player.gestures, playback: state.player.playback }
}

// The winner stands in the middle, last and first in turn, so neither its place nor the highest
// resolution decides: 2K goes before 4K.
test.each([
  ['LD HD FD', 'HD'],
  ['FD OD', 'OD'],
  ['2K 4K', '2K'],
])('of the tracks %s the best is %s', (codes, best) => {
  const tracks = codes.split(' ').map((trackDefinition) => ({ trackDefinition, url: '' }))
  expect(selectBestQualityTrack(tracks)?.trackDefinition).toBe(best)
})

// Requests for b and c are under way together. `prepare` drops tracks whose signal has been
// aborted, so b's answer can't start b while c is marked.
test.each(['playauth', 'playinfo'])('a late %s never plays under another mark', async (request) => {
  const { state, school, video } = await playFirst()
  const release = school.hold(request)
  state.choose(b)
  await settle()
  expect(video.name).toBe('')
  state.choose(c)
  await release(1)
  await release()
  await video.arrive()
  expect([state.current, video.name, video.paused]).toEqual([c, 'c_HD', false])
})

test('a drag moves by steps within the video, and ends without a seek when the video changes', async () => {
  const { video, gestures } = await playFirst()
  gestures.startDrag('seek')
  for (const right of [-5, 1, 0, 300]) gestures.moveDrag(right, 0)
  gestures.endDrag()
  expect(video.currentTime).toBe(4)

  // This drag begins on a. `ended` leads through `playNext` to `expectVideo`, which cancels the
  // gesture, so the move and the end that follow find no drag and b stays at 0.
  gestures.startDrag('seek')
  video.fire('ended')
  await settle()
  await video.arrive()
  gestures.moveDrag(1, 0)
  gestures.endDrag()
  expect([video.name, video.currentTime]).toEqual(['b_HD', 0])
})

test('gestures exclude each other, and a paused video takes only the levels', async () => {
  const { school, video, life, lifecycle, gestures, playback } = await playFirst()
  playback.setSpeed(1.5)
  gestures.startPress()
  gestures.startDrag('volume')
  expect([gestures.gesture, video.playbackRate]).toEqual(['fast', 2])
  gestures.endPress()
  expect(video.playbackRate).toBe(1.5)

  // Only `paused` is acted on, so coming back to the foreground doesn't start the video again.
  lifecycle('paused', 'resumed')
  gestures.startPress()
  gestures.startDrag('seek')
  expect([gestures.gesture, video.paused]).toEqual(['none', true])
  gestures.startDrag('brightness')
  // Far more movement than the range holds: the level has to stop at 1, and go back to 0.5 when
  // the screen's life ends.
  for (let move = 0; move < 120; move++) gestures.moveDrag(0, -30)
  expect(school.device.playback).toMatchObject({ isAwake: true, levels: { brightness: 1 } })
  life.abort()
  expect(school.device.playback).toMatchObject({ isAwake: false, levels: { brightness: 0.5 } })
  expect(video.name).toBe('')
})

test('a video that comes in the background waits, also through a change of quality', async () => {
  const { state, video, lifecycle, playback } = await playFirst()
  state.choose(b)
  lifecycle('paused')
  await settle()
  await video.arrive()
  video.reach(12)
  for (const track of playback.tracks) playback.selectTrack(track)
  await settle()
  await video.arrive()
  expect([video.name, video.currentTime, video.paused]).toEqual(['b_FD', 12, true])
})

test('a video may load for ever; after half a minute it can be asked for again', async () => {
  const { school, video, open } = playVideos()
  const state = new VideoPlaylistState({ videos: [a], first: a })
  const { player } = state
  // Any code but SUCCESS counts as `lost`, not `failed`. Then `hasVideo` is false, so `togglePlay`
  // asks anew instead of playing.
  school.refuse('playauth', 'BUSY')
  await open(state, player)
  expect([player.playback.status, player.offersRetry]).toEqual(['lost', true])

  school.reply('playauth', { playAuth: 'auth', videoMeta: { videoId: 'a' } })
  player.togglePlay()
  await settle(29_000)
  expect(player.playback.status).toBe('loading')
  await settle(90_000)
  expect([player.playback.status, video.name]).toEqual(['slow', 'a_HD'])
  // that only says how it begins
  player.togglePlay()
  expect([player.playback.status, video.name]).toEqual(['slow', 'a_HD'])
  // `slow` still counts as having a video, so `togglePlay` left the download alone; `retry` asks
  // again whatever the status.
  player.retry()
  expect(player.playback.status).toBe('loading')
  await settle(90_000)
  await video.arrive()
  expect([player.playback.status, video.paused]).toEqual(['ready', false])
})

test.each([
  ['reached', 'failed'],
  ['not reached', 'lost'],
])('a video that does not play, and whose server is %s, has %s', async (server, status) => {
  const { state, school, video, playback } = await playFirst()
  // Has to come before b is chosen. The same `error` event follows in both cases, and only the
  // reachable server makes the difference.
  if (server === 'not reached') school.cut('b_HD')
  state.choose(b)
  await settle()
  video.fire('error')
  await settle()
  expect(playback.status).toBe(status)
})
