import { makeAutoObservable } from 'mobx'
import { done, type QorAnswer } from '../../net/ask'
import { QorLoad } from '../load/qor_load'

const patience = 15_000

/**
 * A frame does not tell a page from the browser's own error page, so the address is asked first.
 * - `asking`: whether the address answers
 * - `loading`: it does, and the frame loads it
 */
export class QorCommonWebState {
  private isFrameLoaded = false
  private readonly page = new QorLoad(askForPage)
  private readonly url: string

  constructor(url: string) {
    this.url = url
    makeAutoObservable<this, 'page' | 'url'>(this, { page: false, url: false }, { autoBind: true })
  }

  get status(): 'asking' | 'loading' | 'shown' | 'failed' {
    const { status } = this.page
    if (status === 'ready') return this.isFrameLoaded ? 'shown' : 'loading'
    return status === 'failed' ? 'failed' : 'asking'
  }

  open(signal: AbortSignal): void {
    this.page.endWith(signal)
    void this.ask()
  }

  async ask(): Promise<void> {
    await this.page.start(this.url)
  }

  onFrameLoaded(): void {
    this.isFrameLoaded = true
  }
}

async function askForPage(url: string, signal: AbortSignal): Promise<QorAnswer> {
  const answers = await hasPage(url, AbortSignal.any([signal, AbortSignal.timeout(patience)]))
  return answers ? done(undefined) : { status: 'failed', code: '', message: '' }
}

async function hasPage(url: string, signal: AbortSignal): Promise<boolean> {
  try {
    // a page of another origin says only that it is there
    const reply = await fetch(url, { mode: 'no-cors', signal })
    reply.body?.cancel().catch(() => {})
    return reply.ok || reply.type === 'opaque'
  } catch {
    return false
  }
}
