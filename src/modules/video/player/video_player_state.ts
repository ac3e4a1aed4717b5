import { followLifecycle } from '../../../common/device/app_lifecycle'
import { host } from '../../../host/current_host'
import { VideoGestures } from './video_gestures'
import { VideoPlayback } from './video_playback'

/** What the player needs of the screen that knows where its video comes from. */
interface Needs {
  /** The video has not come, or has broken off, and the user wants it. */
  askAgain(): void
  onCompletion?(): void
  /** The slider has led to another place. */
  onSliderEnd?(): void
}

/** The one player of all video screens. */
export class VideoPlayerState {
  readonly playback = new VideoPlayback()
  readonly gestures = new VideoGestures(this.playback)
  private readonly needs: Needs

  constructor(needs: Needs) {
    this.needs = needs
  }

  open(signal: AbortSignal): void {
    this.playback.open(signal, () => this.needs.onCompletion?.())
    this.gestures.open(signal)
    void host().playback.keepAwake(signal)
    followLifecycle((state) => state === 'paused' && this.playback.pause(), signal)
  }

  get hasVideo(): boolean {
    return ['loading', 'slow', 'ready'].includes(this.playback.status)
  }

  /** It has failed, or is so slow that the user may want to try again. */
  get offersRetry(): boolean {
    return ['slow', 'failed', 'lost'].includes(this.playback.status)
  }

  expectVideo(position: number): void {
    this.gestures.cancel()
    this.playback.expectVideo(position)
  }

  /** From the first byte. */
  retry(): void {
    this.needs.askAgain()
  }

  /** A video that has ended starts again. */
  togglePlay(): void {
    if (!this.hasVideo) this.needs.askAgain()
    else if (this.playback.isPlaying) this.playback.pause()
    else this.playback.play()
  }

  endSlider(position: number): void {
    if (this.gestures.endSlider(position)) this.needs.onSliderEnd?.()
  }
}
