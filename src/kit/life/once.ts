import { makeAutoObservable } from 'mobx'

/** Work that must not run twice at a time, such as a writing request, however fast the taps. */
export class Once {
  isRunning = false

  constructor() {
    makeAutoObservable(this, {}, { autoBind: true })
  }

  /** Answers `undefined`, and does nothing, while earlier work is under way. */
  async run<T>(work: () => Promise<T>): Promise<T | undefined> {
    if (this.isRunning) return undefined
    this.isRunning = true
    try {
      return await work()
    } finally {
      this.end()
    }
  }

  private end(): void {
    this.isRunning = false
  }
}
