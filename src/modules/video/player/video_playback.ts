import { makeAutoObservable, observableRef } from 'mobx'
import { clamp } from '../../../common/format/clamp'
import { durationOf } from '../../../common/media/video_utils'
import { firstReply } from '../../../common/web/first_reply'
import { after } from '../../../kit/life/lifetime'
import { Newest } from '../../../kit/life/newest'
import type { VHTrackModel } from './vh_track_model'
import { isRemote, setVideoSource } from './video_source'

/**
 * - `idle`: there is nothing to play, and nothing on its way
 * - `slow`: it still loads, and has done so for long
 * - `failed`: the platform has no video that plays here, or not yet
 * - `lost`: it did not come, or broke off; another try may bring it
 */
export type PlaybackStatus = 'idle' | 'loading' | 'slow' | 'ready' | 'failed' | 'lost'

/**
 * After this time another try is offered. The first goes on: whether a video comes slowly or not at
 * all is not to be told from outside.
 */
const patience = 30_000
/** An element that stands at its very end starts again when it is told to play. */
const beforeEnd = 50
/** `MediaError.MEDIA_ERR_NETWORK` */
const brokenOff = 2

/** What the one `video` element plays, and where it stands. Times are milliseconds. */
export class VideoPlayback {
  status: PlaybackStatus = 'idle'
  /** Stays as it is while another video or quality loads. */
  isPlaying = false
  position = 0
  bufferedPosition = 0
  duration = 1
  speed = 1
  tracks: readonly VHTrackModel[] = []
  currentTrack: VHTrackModel | undefined
  private startsWhenReady = false
  private video!: HTMLVideoElement
  private readonly source = new Newest()

  constructor() {
    makeAutoObservable<VideoPlayback, 'video' | 'source'>(
      this,
      { tracks: observableRef, currentTrack: observableRef, video: false, source: false },
      { autoBind: true },
    )
  }

  /** Before `open`. */
  attach(video: HTMLVideoElement | null): void {
    if (video) this.video = video
  }

  open(signal: AbortSignal, onCompletion: () => void): void {
    this.source.endWith(signal)
    const whenReady = (event: string, listener: () => void) =>
      this.video.addEventListener(event, () => this.status === 'ready' && listener(), { signal })
    for (const event of ['timeupdate', 'progress']) whenReady(event, () => this.readPosition())
    for (const event of ['play', 'pause']) whenReady(event, () => this.readState())
    whenReady('error', () => void this.fail())
    whenReady('ended', onCompletion)
  }

  /** Drops what plays: another video is on its way, which starts by itself at `position`. */
  expectVideo(position: number): void {
    this.source.cancel()
    this.status = 'loading'
    this.startsWhenReady = true
    this.position = position
    this.bufferedPosition = 0
    this.duration = 1
    this.tracks = []
    this.currentTrack = undefined
  }

  /** The expected video. Without a track it has failed; without an answer it is lost. */
  prepare(tracks: readonly VHTrackModel[] | undefined, first: VHTrackModel | undefined): void {
    this.tracks = tracks ?? []
    if (first) void this.load(first)
    else this.stop(tracks ? 'failed' : 'lost')
  }

  /** Goes on from the same place. */
  selectTrack(track: VHTrackModel): void {
    if (track === this.currentTrack || !this.tracks.includes(track)) return
    if (this.status === 'ready') this.startsWhenReady = this.isPlaying
    void this.load(track)
  }

  stop(status: 'idle' | 'failed' | 'lost' = 'idle'): void {
    this.source.cancel()
    this.status = status
    this.isPlaying = false
  }

  play(): void {
    this.startsWhenReady = true
    if (this.status !== 'ready') return
    // a device may want a tap first; other reasons come as events
    this.video.play().catch(() => this.status === 'ready' && this.readState())
    this.readState()
  }

  pause(): void {
    this.startsWhenReady = false
    this.isPlaying = false
    this.video.pause()
  }

  seek(position: number): void {
    this.position = position
    if (this.status !== 'ready') return
    this.video.currentTime = clamp(position, 0, this.duration - beforeEnd) / 1000
  }

  setSpeed(speed: number): void {
    this.speed = speed
    this.setRate(speed)
  }

  /** For a while, whatever speed was chosen. */
  setRate(rate: number): void {
    this.video.playbackRate = rate
  }

  private async load(track: VHTrackModel): Promise<void> {
    const signal = this.source.begin()
    this.status = 'loading'
    this.currentTrack = track
    after(patience, () => this.status === 'loading' && this.admitSlowness(), signal)
    try {
      await setVideoSource(this.video, track.url, signal)
      if (signal.aborted) return
      const seconds = await durationOf(this.video)
      if (!signal.aborted) this.begin(Math.round(seconds * 1000))
    } catch {
      if (!signal.aborted) await this.fail()
    }
  }

  private admitSlowness(): void {
    this.status = 'slow'
    this.isPlaying = false
  }

  /** An element says the same of a file that it can't play and of one that it can't reach. */
  private async fail(): Promise<void> {
    const url = this.currentTrack?.url ?? ''
    const isBrokenOff = this.video.error?.code === brokenOff
    const signal = this.source.begin()
    if (this.status === 'ready') this.status = 'loading'
    const isThere = !isBrokenOff && (!isRemote(url) || (await firstReply(url, signal)))
    if (!signal.aborted) this.stop(isThere ? 'failed' : 'lost')
  }

  private begin(duration: number): void {
    this.status = 'ready'
    this.duration = Math.max(duration, 1)
    this.setRate(this.speed)
    const start = this.startsWhenReady && this.position >= duration ? 0 : this.position
    if (start > 0 || this.video.currentTime > 0) this.seek(start)
    else this.position = 0
    if (this.startsWhenReady) this.play()
  }

  private readState(): void {
    this.isPlaying = !this.video.paused
  }

  private readPosition(): void {
    const { currentTime, buffered, ended } = this.video
    this.position = ended ? this.duration : Math.round(currentTime * 1000)
    const stretches = Array.from({ length: buffered.length }, (_, at) => at)
    const around = stretches.findLast((at) => buffered.start(at) <= currentTime)
    this.bufferedPosition = around === undefined ? 0 : Math.round(buffered.end(around) * 1000)
  }
}
