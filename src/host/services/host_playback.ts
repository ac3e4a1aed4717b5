/** What a screen that plays or records needs of the device. Each wish ends with its signal. */
export interface HostPlayback {
  /** The display stays on while any screen wishes so. Never rejects. */
  keepAwake(signal: AbortSignal): Promise<void>
  /** Tells the levels now, and whenever somebody else changes one. */
  followLevels(listener: (levels: HostLevels) => void, signal: AbortSignal): Promise<void>
  /** The newest wish counts; after the last one the system decides again. */
  setBrightness(value: number, signal: AbortSignal): Promise<void>
  /** The media volume, without the system's panel. It stays. */
  setVolume(value: number): Promise<void>
}

/** From 0 to 1. */
export interface HostLevels {
  brightness: number
  volume: number
}
