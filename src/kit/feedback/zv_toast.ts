import { makeAutoObservable } from 'mobx'

const shownFor = 2000

export interface ZVToastOptions {
  /** In the middle of the screen unless given. */
  position?: 'center' | 'bottom'
  /** Makes it a hint, with a tick or a cross above the text. */
  icon?: 'success' | 'failure'
}

/**
 * The short messages over the screen. Each stays two seconds. Requests that fail together
 * say the same: a message that shows already is not stacked on itself, but begins anew.
 */
class ZVToastLayer {
  messages: ({ id: number; text: string } & ZVToastOptions)[] = []
  private lastId = 0

  constructor() {
    makeAutoObservable(this, {}, { autoBind: true })
  }

  show(text: string, options?: ZVToastOptions): void {
    if (text === '') return
    const id = ++this.lastId
    this.messages = [
      ...this.messages.filter((message) => message.text !== text),
      { id, text, ...options },
    ]
    setTimeout(() => this.remove(id), shownFor)
  }

  /** For a place that says the same itself. */
  withdraw(text: string): void {
    this.messages = this.messages.filter((message) => message.text !== text)
  }

  /** For the end of an action: what was said before it is out of date. */
  outdate(former: readonly { id: number }[]): void {
    const ids = new Set(former.map(({ id }) => id))
    this.messages = this.messages.filter(({ id }) => !ids.has(id))
  }

  private remove(id: number): void {
    this.messages = this.messages.filter((message) => message.id !== id)
  }
}

export const ZVToast = new ZVToastLayer()
