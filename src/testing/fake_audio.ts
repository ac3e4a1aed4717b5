import { vi } from 'vitest'

/** The browser's `Audio`, whose sounds come when the test says so. */
export class FakeAudio extends EventTarget {
  private static made: FakeAudio[] = []
  src = ''
  paused = true
  duration = NaN
  currentTime = 0

  constructor() {
    super()
    FakeAudio.made.push(this)
  }

  static install(): void {
    FakeAudio.made = []
    vi.stubGlobal('Audio', FakeAudio)
  }

  /** The latest that was given this address. */
  static of(address: string): FakeAudio {
    const found = FakeAudio.made.findLast(({ src }) => src === address)
    if (!found) throw new Error(`Nothing loads ${address}.`)
    return found
  }

  arrive(duration: number): void {
    this.duration = duration
    for (const name of ['durationchange', 'loadedmetadata']) this.dispatchEvent(new Event(name))
  }

  play = async () => void (this.paused = false)
  pause = () => void (this.paused = true)
  removeAttribute = () => void (this.src = '')
  load = () => {}
}
