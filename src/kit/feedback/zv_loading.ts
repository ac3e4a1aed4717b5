import { makeAutoObservable, observableShallow } from 'mobx'

/** One wait behind the overlay. Whoever waits may change what it says. */
export class ZVWait {
  text: string
  /** From 0 to 1; absent while there is no known end. */
  progress: number | undefined
  /** Something is being changed, so nobody may leave before its end. */
  readonly holdsBack: boolean

  constructor(text: string, holdsBack: boolean) {
    this.text = text
    this.holdsBack = holdsBack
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

type Work<T> = Promise<T> | ((wait: ZVWait) => Promise<T>)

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

  /** Whether the back key does nothing: only what changes something may hold it. */
  get holdsBack(): boolean {
    return this.waits.some((wait) => wait.holdsBack)
  }

  /** For a change: shows the overlay until the work has ended, however it ends. */
  during<T>(work: Work<T>, options?: WaitOptions): Promise<T> {
    return this.cover(work, true, options)
  }

  /** The same while something is only read or prepared: the user may leave with the back key. */
  whileReading<T>(work: Work<T>, options?: WaitOptions): Promise<T> {
    return this.cover(work, false, options)
  }

  /** For the shell alone: the session is over, and with it every wait. */
  endSession(): void {
    this.waits = []
  }

  private async cover<T>(
    work: Work<T>,
    holdsBack: boolean,
    { text = '', signal }: WaitOptions = {},
  ): Promise<T> {
    const wait = new ZVWait(text, holdsBack)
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

  private end(wait: ZVWait): void {
    this.waits = this.waits.filter((one) => one !== wait)
  }
}

export const ZVLoading = new ZVLoadingOverlay()
