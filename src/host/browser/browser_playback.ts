import type { HostLevels, HostPlayback } from '../services/host_playback'
import { Wishes } from '../services/wishes'

/** At brightness 0 a display can still be read. */
const darkest = 0.2

/**
 * A page has no say in the device's brightness and volume. So it dims the app's frame, and sets
 * the volume of the media elements that lie in the page.
 */
export class BrowserPlayback implements HostPlayback {
  private readonly awake = new Wishes<true>(() => this.settleLock())
  private readonly brightness: Wishes<number>
  private lock: Promise<WakeLockSentinel | undefined> | undefined
  private volume = 1

  constructor(frame: HTMLElement) {
    this.brightness = new Wishes((value = 1) => {
      frame.style.filter = value < 1 ? `brightness(${darkest + (1 - darkest) * value})` : ''
    })
    // the browser takes the lock from a page that is hidden
    document.addEventListener('visibilitychange', () => this.settleLock())
    document.addEventListener('play', () => this.applyVolume(), { capture: true })
  }

  async keepAwake(signal: AbortSignal): Promise<void> {
    this.awake.add(true, signal)
  }

  /** Nobody else changes them here. */
  async followLevels(listener: (levels: HostLevels) => void, signal: AbortSignal): Promise<void> {
    if (!signal.aborted) listener({ brightness: this.brightness.newest ?? 1, volume: this.volume })
  }

  async setBrightness(value: number, signal: AbortSignal): Promise<void> {
    this.brightness.add(value, signal)
  }

  async setVolume(value: number): Promise<void> {
    this.volume = Math.min(Math.max(value, 0), 1)
    this.applyVolume()
  }

  private applyVolume(): void {
    for (const player of document.querySelectorAll<HTMLMediaElement>('video, audio')) {
      player.volume = this.volume
    }
  }

  private settleLock(): void {
    void this.lock?.then((lock) => lock?.release())
    const isWanted = this.awake.newest === true && !document.hidden
    // a device that is short of power refuses
    this.lock = isWanted ? navigator.wakeLock.request().catch(() => undefined) : undefined
  }
}
