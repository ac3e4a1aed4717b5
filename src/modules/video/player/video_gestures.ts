/*
 * Keeps track of the one gesture under way and translates it into calls on the playback and the
 * host. A gesture starts through `begin`, which refuses while another runs, and the later calls
 * check the kind before they act. So events that arrive after a cancel, or for a refused gesture,
 * change nothing. Positions are milliseconds and levels run from 0 to 1.
 */
import { makeAutoObservable } from 'mobx'
import { clamp } from '../../../common/format/clamp'
import { host } from '../../../host/current_host'
import type { HostLevels } from '../../../host/services/host_playback'
import type { VideoPlayback } from './video_playback'

/** What the finger is doing. Each begins from `none` only. */
export type VideoGesture = 'none' | 'slider' | 'seek' | 'fast' | 'brightness' | 'volume'

const levelStep = 0.005
const within = (value: number, most: number) => clamp(value, 0, most)

/** What a finger does on the video and on its slider. */
export class VideoGestures {
  gesture: VideoGesture = 'none'
  barsShown = true
  /** Where the drag, over the video or on the slider, will lead. */
  seekPosition = 0
  brightness = 0
  volume = 0
  private life = AbortSignal.abort()
  private readonly playback: VideoPlayback

  constructor(playback: VideoPlayback) {
    this.playback = playback
    makeAutoObservable<VideoGestures, 'life' | 'playback'>(
      this,
      { life: false, playback: false },
      { autoBind: true },
    )
  }

  open(signal: AbortSignal): void {
    this.life = signal
    // The levels come from the host, which may report them at any time until the signal ends.
    void host().playback.followLevels((levels) => this.takeLevels(levels), signal)
  }

  /** Of the slider and the clock. */
  get shownPosition(): number {
    // During a drag over the video the clock keeps showing the real position; only the slider
    // shows its target.
    return this.gesture === 'slider' ? this.seekPosition : this.playback.position
  }

  toggleBars(): void {
    this.barsShown = !this.barsShown
  }

  startPress(): void {
    // `setRate` leaves the chosen `speed` alone, so `cancel` can return to it.
    if (this.playback.isPlaying && this.begin('fast')) this.playback.setRate(2)
  }

  endPress(): void {
    if (this.gesture === 'fast') this.cancel()
  }

  startDrag(gesture: 'seek' | 'brightness' | 'volume'): void {
    // A seek needs a playing video, whereas the levels can be changed while it is paused.
    if (gesture !== 'seek' || this.playback.isPlaying) this.begin(gesture)
  }

  /** One step for each move, however far it went. */
  moveDrag(right: number, down: number): void {
    const { gesture } = this
    if (gesture === 'seek') {
      const { duration } = this.playback
      // A video of 60 minutes moves 12 seconds for each step; anything under 10 minutes moves 1
      // second.
      const seekStep = Math.max(1, Math.floor(duration / 300_000)) * 1000
      this.seekPosition = within(this.seekPosition + Math.sign(right) * seekStep, duration)
    } else if ((gesture === 'brightness' || gesture === 'volume') && down !== 0) {
      // Downwards is positive, so moving down lowers the level: 0.5 becomes 0.495.
      this[gesture] = within(this[gesture] - Math.sign(down) * levelStep, 1)
      if (gesture === 'volume') void host().playback.setVolume(this.volume)
      else void host().playback.setBrightness(this.brightness, this.life)
    }
  }

  endDrag(): void {
    if (this.gesture === 'seek') this.playback.seek(this.seekPosition)
    // A slider drag is left to `endSlider`, which also resumes play.
    if (this.gesture !== 'slider') this.cancel()
  }

  startSlider(): void {
    // Paused so that the video doesn't run on beneath the thumb; `endSlider` starts it again.
    if (this.playback.status === 'ready' && this.begin('slider')) this.playback.pause()
  }

  moveSlider(position: number): void {
    if (this.gesture === 'slider') this.seekPosition = Math.ceil(position)
  }

  /** Whether the drag still counted. */
  endSlider(position: number): boolean {
    // After a cancel the release must neither seek nor play, and the caller learns this from the
    // result.
    if (this.gesture !== 'slider') return false
    this.gesture = 'none'
    this.playback.seek(Math.ceil(position))
    this.playback.play()
    return true
  }

  /** Ends the gesture without a seek. The finger's further way does nothing. */
  cancel(): void {
    // Only the fast gesture has changed the rate, so only it needs to be undone.
    if (this.gesture === 'fast') this.playback.setRate(this.playback.speed)
    this.gesture = 'none'
  }

  private begin(gesture: VideoGesture): boolean {
    if (this.gesture !== 'none') return false
    this.gesture = gesture
    // Starting from the present position means that a seek without any step leads back to where it
    // began.
    this.seekPosition = this.playback.position
    return true
  }

  private takeLevels({ brightness, volume }: HostLevels): void {
    // A report about the level being dragged is skipped, as it could pull the value back under the
    // finger.
    if (this.gesture !== 'brightness') this.brightness = brightness
    if (this.gesture !== 'volume') this.volume = volume
  }
}
