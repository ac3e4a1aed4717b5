/** Lets a number of asynchronous steps run at a time, the others in the order they asked. */
export class QorSemaphore {
  private permits: number
  private readonly waiters: (() => void)[] = []

  constructor(permits: number) {
    this.permits = permits
  }

  /** Completes when a permit is taken. Whoever takes one gives it back with `release`. */
  async acquire(): Promise<void> {
    if (this.permits > 0) this.permits--
    else await new Promise<void>((resolve) => this.waiters.push(resolve))
  }

  release(): void {
    const next = this.waiters.shift()
    if (next) next()
    else this.permits++
  }
}
