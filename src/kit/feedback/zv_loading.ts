import { makeAutoObservable, observableShallow } from 'mobx'

/** One wait behind the overlay. Whoever waits may change what it says. */
export class ZVWait {
  text: string
  /** From 0 to 1; absent while there is no known end. */
  progress: number | undefined

  constructor(text: string) {
    this.text = text
    makeAutoObservable(this, {}, { autoBind: true })
  }

  tell(text: string, progress?: number): void {
    this.text = text
    this.progress = progress
  }
}

interface WaitOptions {
  text?: string | undefined
  /** The screen's signal: the wait ends with it, too. */
  signal?: AbortSignal | undefined
}

/**
 * The overlay that blocks all touches while a screen waits for the server. It stays while anybody
 * waits, and nobody can lift another's.
 */
class ZVLoadingOverlay {
  private waits: ZVWait[] = []

  constructor() {
    makeAutoObservable<ZVLoadingOverlay, 'waits'>(
      this,
      { waits: observableShallow },
      { autoBind: true },
    )
  }

  get visible(): boolean {
    return this.waits.length > 0
  }

  get text(): string {
    return this.waits.at(-1)?.text ?? ''
  }

  get progress(): number | undefined {
    return this.waits.at(-1)?.progress
  }

  /** Shows the overlay until the work has ended, however it ends. */
  async during<T>(
    work: Promise<T> | ((wait: ZVWait) => Promise<T>),
    { text = '', signal }: WaitOptions = {},
  ): Promise<T> {
    const wait = new ZVWait(text)
    const end = () => this.end(wait)
    if (!signal?.aborted) this.waits.push(wait)
    signal?.addEventListener('abort', end)
    try {
      return await (typeof work === 'function' ? work(wait) : work)
    } finally {
      signal?.removeEventListener('abort', end)
      end()
    }
  }

  /** For the shell alone: the session is over, and with it every wait. */
  endSession(): void {
    this.waits = []
  }

  private end(wait: ZVWait): void {
    this.waits = this.waits.filter((one) => one !== wait)
  }
}

export const ZVLoading = new ZVLoadingOverlay()
