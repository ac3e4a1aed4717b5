import { makeAutoObservable, observableRef, when } from 'mobx'
import { ZVLoading } from '../../../kit/feedback/zv_loading'
import { Newest } from '../../../kit/life/newest'
import { ask, type QorAnswer, valueOf } from '../../../net/ask'
import { QorHolidayvideoNet } from '../../../net/qor_holidayvideo_net'
import type { ZVNetSender } from '../../../net/zv_net_sender'
import { selectBestQualityTrack, type VHTrackModel } from '../player/vh_track_model'
import { VideoPlayerState } from '../player/video_player_state'
import { VHVideoInfoModel, VodService } from '../player/vod_service'
import type { VHVideoInfoItem } from './vh_video_info_item'
import { VideoScreenShape } from './video_screen_shape'

/** Until when the overlay stays while a video is fetched. */
type Overlay = 'none' | 'untilAuthorised' | 'untilPrepared'

/** What is absent is as for answer videos. */
export interface PlaylistOptions {
  videos: readonly VHVideoInfoItem[]
  /** The video that is marked at the start. */
  first: VHVideoInfoItem | undefined
  /** In milliseconds. */
  startsAt?: number
  /** False: the first video waits for a tap. */
  startsAtOnce?: boolean
  authorise?: (video: VHVideoInfoItem) => ZVNetSender
  chooseTrack?: (tracks: readonly VHTrackModel[]) => VHTrackModel | undefined
  overlay?: { first: Overlay; later: Overlay }
  /** Told while the video that is left is still the current one. */
  beforeChange?: () => void
  onSliderEnd?: () => void
}

const authoriseById = ({ videoId }: VHVideoInfoItem) =>
  QorHolidayvideoNet.get_holidayvideo_teacher_holidayvideo_playauth(videoId)

/** A screen that plays videos of the video-on-demand service, one after the other. */
export class VideoPlaylistState {
  current: VHVideoInfoItem | undefined
  /** Until some video has been authorised there is a picture in the player's place. */
  hasPlayAuth = false
  readonly shape = new VideoScreenShape()
  readonly player = new VideoPlayerState({
    askAgain: () => this.askAgain(),
    onCompletion: () => this.playNext(),
    onSliderEnd: () => this.options.onSliderEnd?.(),
  })
  private asked: Promise<QorAnswer<VHVideoInfoModel>> | undefined
  private readonly newest = new Newest()
  private readonly options: PlaylistOptions

  constructor(options: PlaylistOptions) {
    this.options = options
    this.current = options.first
    makeAutoObservable<VideoPlaylistState, 'asked' | 'newest' | 'options'>(
      this,
      {
        current: observableRef,
        shape: false,
        player: false,
        asked: false,
        newest: false,
        options: false,
      },
      { autoBind: true },
    )
  }

  open(signal: AbortSignal): void {
    const { startsAt = 0, startsAtOnce = true, overlay } = this.options
    this.newest.endWith(signal)
    this.shape.open(signal)
    this.player.open(signal)
    if (startsAtOnce) void this.requestVideoInfo(startsAt, overlay?.first)
  }

  get videos(): readonly VHVideoInfoItem[] {
    return this.options.videos
  }

  get hasList(): boolean {
    return this.videos.length > 1
  }

  /** The id under which the current video plays. The playlist's may be another. */
  async playedId(): Promise<string | undefined> {
    return this.asked && valueOf(await this.asked)?.videoId
  }

  /** Whether anything follows from it: not for the video that is there already. */
  choose(video: VHVideoInfoItem): boolean {
    if (video !== this.current) this.change(video)
    else if (this.player.hasVideo) return false
    else this.askAgain()
    return true
  }

  private change(video: VHVideoInfoItem): void {
    this.options.beforeChange?.()
    this.current = video
    void this.requestVideoInfo(0, this.options.overlay?.later)
  }

  private askAgain(): void {
    void this.requestVideoInfo(this.player.playback.position, this.options.overlay?.later)
  }

  private playNext(): void {
    const next = this.videos[this.videos.findIndex((one) => one === this.current) + 1]
    if (next) this.change(next)
  }

  private async requestVideoInfo(position: number, overlay: Overlay = 'untilAuthorised') {
    if (!this.current) return
    const { playback } = this.player
    const signal = this.newest.begin()
    this.player.expectVideo(position)
    const sender = (this.options.authorise ?? authoriseById)(this.current)
    const asked = ask(sender, VHVideoInfoModel, signal)
    this.asked = asked
    if (overlay !== 'none') {
      const end = overlay === 'untilAuthorised' ? asked : when(() => playback.status !== 'loading')
      void ZVLoading.whileReading<unknown>(end, { signal })
    }
    const answer = await asked
    if (answer.status === 'done') await this.prepare(answer.value, signal)
    if (answer.status !== 'failed') return
    const isUnreadable = answer.response?.['code'] === 'SUCCESS'
    playback.stop(isUnreadable ? 'failed' : 'lost')
  }

  private async prepare(info: VHVideoInfoModel, signal: AbortSignal): Promise<void> {
    this.hasPlayAuth = true
    const tracks = await VodService.tracks(info, signal)
    const { chooseTrack = selectBestQualityTrack } = this.options
    if (!signal.aborted) this.player.playback.prepare(tracks, tracks && chooseTrack(tracks))
  }
}
