import { makeAutoObservable } from 'mobx'
import { host } from '../../host/current_host'
import { onEnd } from '../../kit/life/lifetime'

/** Plays one sound. Times are in seconds; nothing here rejects. */
export class QorAudioPlayer {
  /** 0 until the sound has loaded, and when it tells none. */
  duration = 0
  position = 0
  /** From the wish to play until a pause, the end or a failure. */
  isPlaying = false
  private loading: Promise<boolean> | undefined
  private readonly audio = new Audio()
  private readonly path: string
  private readonly signal: AbortSignal

  /** `path` is an address if it begins with "http", else a local file. It is silent after `signal`. */
  constructor(path: string, signal: AbortSignal) {
    this.path = path
    this.signal = signal
    makeAutoObservable<QorAudioPlayer, 'loading' | 'audio' | 'path' | 'signal'>(
      this,
      { loading: false, audio: false, path: false, signal: false },
      { autoBind: true },
    )
    const { audio } = this
    audio.preload = 'metadata'
    audio.addEventListener('durationchange', () => this.follow(), { signal })
    audio.addEventListener('timeupdate', () => this.follow(), { signal })
    audio.addEventListener('ended', () => this.stop(), { signal })
    audio.addEventListener('error', () => this.fail(), { signal })
    // the system pauses it too, as for a phone call
    audio.addEventListener('pause', () => audio.paused && this.pause(), { signal })
    onEnd(signal, () => this.release())
  }

  /** Whether the sound is there. After a failure the next call tries again. */
  load(): Promise<boolean> {
    this.loading ??= this.attach().catch(() => this.fail())
    return this.loading
  }

  /** False when the sound can't be played. A pause that comes first is no failure. */
  async play(): Promise<boolean> {
    this.isPlaying = true
    if (!(await this.load())) return this.signal.aborted
    try {
      if (this.isPlaying) await this.audio.play()
      return true
    } catch (error) {
      return (error instanceof DOMException && error.name === 'AbortError') || this.fail()
    }
  }

  pause(): void {
    this.isPlaying = false
    this.audio.pause()
  }

  seek(position: number): void {
    this.position = position
    this.audio.currentTime = position
  }

  /** Pauses and goes back to the start. */
  stop(): void {
    this.pause()
    this.seek(0)
  }

  private async attach(): Promise<boolean> {
    const { audio, path, signal } = this
    const address = await (path.startsWith('http') ? path : host().files.address(path, signal))
    signal.throwIfAborted()
    return new Promise((resolve) => {
      audio.addEventListener('loadedmetadata', () => resolve(true), { once: true, signal })
      audio.addEventListener('error', () => resolve(false), { once: true, signal })
      onEnd(signal, () => resolve(false))
      audio.src = address
    })
  }

  private follow(): void {
    const { duration, currentTime } = this.audio
    if (Number.isFinite(duration)) this.duration = duration
    this.position = currentTime
  }

  private fail(): false {
    this.pause()
    this.loading = undefined
    return false
  }

  /** Only so does a browser end the download and free its decoder. */
  private release(): void {
    this.pause()
    this.audio.removeAttribute('src')
    this.audio.load()
  }
}
