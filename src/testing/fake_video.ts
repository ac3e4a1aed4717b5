/*
 * Stands in for a video element and sets up a school that serves its tracks. A test calls
 * `playVideos`, then `open`, which attaches the fake element to the player and opens the state.
 * After that the test drives playback itself: `arrive` delivers the length and `reach` moves the
 * time, each firing the event that the player would get from a browser.
 */
import { onTestFinished, vi } from 'vitest'
import { kind } from '../json/qor_model'
import type { VideoPlayerState } from '../modules/video/player/video_player_state'
import { FakeSchool } from './fake_school'
import { playLifecycle } from './play_lifecycle'
import { screenLife } from './screen_life'
import { settle } from './settle'

/** A `video` element, whose videos come when the test says so. */
export class FakeVideo extends EventTarget {
  src = ''
  paused = true
  duration = NaN
  currentTime = 0
  playbackRate = 1
  readonly buffered = { length: 0 }
  error: { code: number } | null = null

  get name(): string {
    return this.src.slice(this.src.lastIndexOf('/') + 1)
  }

  arrive(duration = 720): Promise<void> {
    // Set before the event, because listeners read the length from the element.
    this.duration = duration
    this.fire('loadedmetadata')
    return settle()
  }

  reach(seconds: number): void {
    this.currentTime = seconds
    this.fire('timeupdate')
  }

  fire = (event: string) => void this.dispatchEvent(new Event(event))
  play = async () => void (this.paused = false)
  pause = () => void (this.paused = true)
  removeAttribute = () => void (this.src = '')
  /**
   * Puts back pause, time and speed, but keeps `src` and `duration`.
   */
  load = () => void Object.assign(this, { paused: true, currentTime: 0, playbackRate: 1 })
}

/** Fake timers, and a school in which a video "a" has the tracks "a_LD", "a_HD" and "a_FD". */
export function playVideos() {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const school = new FakeSchool()
  const lifecycle = playLifecycle()
  school.reply('playauth', ({ videoId, videoToken }) => ({
    playAuth: 'auth',
    videoMeta: {
      videoId: kind
        .list(kind.text)(videoId ?? videoToken)
        .join(''),
    },
  }))
  school.reply('playinfo', ({ videoId }) => ({
    tracks: ['LD', 'HD', 'FD'].map((definition) => ({
      definition,
      url: `https://videos.test/${kind.text(videoId)}_${definition}`,
    })),
  }))
  const [video, life] = [new FakeVideo(), screenLife()]
  const open = (state: { open(signal: AbortSignal): void }, player: VideoPlayerState) => {
    // Attached first, so that the player has its element when the state opens.
    player.playback.attach(video as unknown as HTMLVideoElement)
    state.open(life.signal)
    return settle()
  }
  return { school, video, life, lifecycle, open }
}
