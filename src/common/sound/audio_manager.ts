import { makeAutoObservable, when } from 'mobx'
import { ZVToast } from '../../kit/feedback/zv_toast'
import { every } from '../../kit/life/lifetime'
import { Newest } from '../../kit/life/newest'
import { QorAudioPlayer } from './qor_audio_player'

/** Lets a page play one sound at a time, and counts its time down. Times are whole seconds. */
export class AudioManager {
  /** Absent while nothing plays. */
  currentUrl: string | undefined = undefined
  remaining = 0
  /** The lengths that were not known before their sounds were played, by address. */
  readonly learned = new Map<string, number>()
  private readonly playing = new Newest()

  constructor() {
    makeAutoObservable<AudioManager, 'playing'>(this, { playing: false }, { autoBind: true })
  }

  /** It falls silent with its page. */
  open(signal: AbortSignal): void {
    this.playing.endWith(signal)
  }

  /** `duration` is 0 when it is not known; then `onLearned` hears it. Completes at the sound's end. */
  async play(url: string, duration: number, onLearned?: (seconds: number) => void): Promise<void> {
    if (url === this.currentUrl) return
    const signal = this.playing.begin()
    this.show(url, duration)
    const player = new QorAudioPlayer(url, signal)
    if (!(await player.play())) ZVToast.show('音频加载失败')
    if (signal.aborted) return
    const length = Math.floor(player.duration)
    if (duration < 1 && length >= 1) {
      this.learn(url, length)
      onLearned?.(length)
    }
    every(1000, () => this.countDown(), signal)
    // at its end, after a failure, and when a newer sound has taken its place
    await when(() => !player.isPlaying)
    if (!signal.aborted) this.stop()
  }

  stop(): void {
    this.playing.cancel()
    this.show(undefined, 0)
  }

  private show(url: string | undefined, length: number): void {
    this.currentUrl = url
    this.remaining = Math.floor(length)
  }

  private learn(url: string, length: number): void {
    this.learned.set(url, length)
    this.show(url, length)
  }

  private countDown(): void {
    if (this.remaining >= 1) this.remaining--
  }
}
