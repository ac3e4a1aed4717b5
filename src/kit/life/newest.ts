import { onEnd } from './lifetime'

/** Of several runs for the same thing only the newest counts: it aborts the signal of the last. */
export class Newest {
  private current = new AbortController()
  private life: AbortSignal | undefined

  /** With this signal the run under way ends, and no later one counts. */
  endWith(life: AbortSignal): void {
    this.life = life
    onEnd(life, () => this.cancel())
  }

  begin(): AbortSignal {
    this.cancel()
    this.current = new AbortController()
    if (this.life?.aborted) this.cancel()
    return this.current.signal
  }

  cancel(): void {
    this.current.abort()
  }
}
