/** What several screens wish of one thing of the device, each for as long as its signal lives. */
export class Wishes<T> {
  private readonly wishes = new Map<AbortSignal, T>()
  private readonly grant: (wish: T | undefined) => void

  /** `grant` is told the newest wish whenever that changes, and nothing when none is left. */
  constructor(grant: (wish: T | undefined) => void) {
    this.grant = grant
  }

  get newest(): T | undefined {
    return [...this.wishes.values()].at(-1)
  }

  add(wish: T, signal: AbortSignal): void {
    if (signal.aborted) return
    if (!this.wishes.has(signal)) {
      signal.addEventListener('abort', () => this.change(() => this.wishes.delete(signal)))
    }
    this.change(() => {
      this.wishes.delete(signal)
      this.wishes.set(signal, wish)
    })
  }

  private change(step: () => void): void {
    const before = this.newest
    step()
    if (this.newest !== before) this.grant(this.newest)
  }
}
