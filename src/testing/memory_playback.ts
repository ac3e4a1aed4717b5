/*
 * Holds the wake lock, brightness and volume as plain values that a test can read. Wishes for the
 * lock and the brightness are added to a `Wishes` together with their signal, and its callback
 * writes the outcome into the field. The volume is written directly and is tied to no signal.
 */
import type { HostLevels, HostPlayback } from '../host/services/host_playback'
import { Wishes } from '../host/services/wishes'

const systemBrightness = 0.5

/** The wake lock, brightness and volume of `MemoryHost`. */
export class MemoryPlayback implements HostPlayback {
  isAwake = false
  readonly levels: HostLevels = { brightness: systemBrightness, volume: 0.5 }
  /**
   * A callback without a value means that nothing is wished: the lock is then off, and the
   * brightness returns to `systemBrightness`.
   */
  private readonly awake = new Wishes<boolean>((on = false) => (this.isAwake = on))
  private readonly brightness = new Wishes<number>(
    (value = systemBrightness) => (this.levels.brightness = value),
  )

  keepAwake = async (signal: AbortSignal) => this.awake.add(true, signal)
  setBrightness = async (value: number, signal: AbortSignal) => this.brightness.add(value, signal)
  setVolume = async (value: number) => void (this.levels.volume = value)

  async followLevels(listener: (levels: HostLevels) => void, _signal: AbortSignal): Promise<void> {
    // The listener hears the levels once, at the start, and gets a copy, so it can't change
    // `levels` through it.
    listener({ ...this.levels })
  }
}
