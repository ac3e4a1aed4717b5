/*
 * Brings a test to a video screen and reads the state of the video element there. The opening
 * helpers return a `Player`, whose locators are resolved anew at each use, so it can be made
 * before the video has loaded.
 */
import { expect, type Locator } from '@playwright/test'
import type { Sandbox } from '../../sandbox/start_sandbox'
import type { ClipName } from '../../sandbox/videos/clips'
import { VideoStore } from '../../sandbox/videos/video_store'
import type { App } from './app'
import { openHolidayMarking, tapTopicEntry } from './holiday_lists'

/** The player of any video screen. */
export class Player {
  readonly video: Locator
  readonly thumb: Locator
  private readonly app: App

  constructor(app: App) {
    this.app = app
    this.video = app.screen.locator('video')
    this.thumb = app.screen.getByRole('slider')
  }

  /** What the element itself does. */
  facts() {
    // Runs inside the page. A `readyState` above 2 means that data beyond the current frame is
    // there, so a video that is unpaused but still buffering doesn't count as playing.
    return this.video.evaluate((video: HTMLVideoElement) => ({
      source: video.currentSrc,
      seconds: video.currentTime,
      rate: video.playbackRate,
      isPlaying: !video.paused && video.readyState > 2,
    }))
  }

  /** `source`: a part of the address, such as "fractions_HD". */
  async plays(source: string, rate = 1): Promise<void> {
    const expected = { source: expect.stringContaining(source), rate, isPlaying: true }
    // Source, rate and playing must match in one reading, but may take time to settle.
    await expect.poll(() => this.facts()).toMatchObject(expected)
  }

  async jumpTo(seconds: number): Promise<void> {
    await this.video.evaluate((video: HTMLVideoElement, to) => (video.currentTime = to), seconds)
  }

  /** A row of the playlist. */
  row(title: string): Locator {
    return this.app.screen.getByRole('button', { name: title })
  }
}

export async function openAnswerVideos(
  app: App,
  { state }: Pick<Sandbox, 'state'>,
  clips: ClipName[],
) {
  // The clips go into the sandbox's store before the route opens, since the screen is given the
  // ids that `add` returns; index 0 starts with the first clip.
  const resultDic = clips.map((clip) => {
    const { videoId, title } = state.part(VideoStore).add(clip)
    return { videoId, title }
  })
  await app.openRoute('/VideoPlayPage', {
    navTitle: '分式方程答疑',
    resultDic,
    currentVideoIndex: 0,
  })
  return new Player(app)
}

export const fiveVideos = '专题一 分式方程及其应用'

export async function startAtVideoHomework(app: App, topic = fiveVideos): Promise<Player> {
  await openHolidayMarking(app)
  await tapTopicEntry(app, topic, '观看视频')
  return new Player(app)
}
