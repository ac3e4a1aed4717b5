import { makeAutoObservable } from 'mobx'

const shownFor = 2000
/** Nobody reads faster. */
const leastShownFor = 1200

export interface ZVToastOptions {
  /** In the middle of the screen unless given. */
  position?: 'center' | 'bottom'
  /** Makes it a hint, with a tick or a cross above the text. */
  icon?: 'success' | 'failure'
}

interface ZVMessage extends ZVToastOptions {
  id: number
  text: string
  /** When it was first seen. */
  since: number
}

/**
 * The short messages over the screen. Each stays two seconds. Requests that fail together
 * say the same: a message that shows already is not stacked on itself, but begins anew.
 */
class ZVToastLayer {
  messages: ZVMessage[] = []
  private lastId = 0

  constructor() {
    makeAutoObservable(this, {}, { autoBind: true })
  }

  show(text: string, options?: ZVToastOptions): void {
    if (text === '') return
    const id = ++this.lastId
    this.messages = [
      ...this.messages.filter((message) => message.text !== text),
      { id, text, since: performance.now(), ...options },
    ]
    setTimeout(() => this.remove(id), shownFor)
  }

  /** For a place that says the same itself. */
  withdraw(text: string): void {
    this.messages = this.messages.filter((message) => message.text !== text)
  }

  /**
   * For an action that has succeeded: what was said before it began goes as soon as it could be read.
   */
  outdate(former: readonly ZVMessage[]): void {
    const now = performance.now()
    for (const { id, since } of former)
      setTimeout(() => this.remove(id), since + leastShownFor - now)
  }

  private remove(id: number): void {
    this.messages = this.messages.filter((message) => message.id !== id)
  }
}

export const ZVToast = new ZVToastLayer()
