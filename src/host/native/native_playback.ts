/*
 * Passes the wishes of screens for the display on to the host, over a channel of its own. `Wishes`
 * boils them down to the newest, so the host hears only of changes; levels and volume go straight
 * through.
 */
import type { HostChannel } from '../host_channel'
import type { HostLevels, HostPlayback } from '../services/host_playback'
import { Wishes } from '../services/wishes'
import type { NativeLink } from './native_link'

type PlaybackCalls = {
  keepAwake: { argument: { on: boolean }; answer: void }
  levels: { argument: undefined; answer: HostLevels }
  setBrightness: { argument: { value: number | undefined }; answer: void }
  setVolume: { argument: { value: number }; answer: void }
}

/** The channel `playback`. */
export class NativePlayback implements HostPlayback {
  private readonly channel: HostChannel<PlaybackCalls, { levels: HostLevels }>
  /**
   * With two screens awake the host gets `on: true` once, and `on: false` when the second signal
   * ends: `Wishes` then grants undefined, which the default turns into false.
   */
  private readonly awake = new Wishes<boolean>(
    (on = false) => void this.channel.invoke('keepAwake', { on }),
  )
  private readonly brightness = new Wishes<number>(
    (value) => void this.channel.invoke('setBrightness', { value }),
  )

  constructor(link: NativeLink) {
    this.channel = link.channel('playback')
  }

  async keepAwake(signal: AbortSignal): Promise<void> {
    this.awake.add(true, signal)
  }

  async followLevels(listener: (levels: HostLevels) => void, signal: AbortSignal): Promise<void> {
    this.channel.on('levels', listener, signal)
    const levels = await this.channel.invoke('levels')
    // The signal may have ended during the wait for the answer.
    if (!signal.aborted) listener(levels)
  }

  async setBrightness(value: number, signal: AbortSignal): Promise<void> {
    this.brightness.add(value, signal)
  }

  setVolume(value: number): Promise<void> {
    return this.channel.invoke('setVolume', { value })
  }
}
