import { makeAutoObservable } from 'mobx'

const shownFor = 2000

/**
 * The short messages in the middle of the screen. Each stays two seconds. Requests that fail together
 * say the same: a message that shows already is not stacked on itself, but begins anew.
 */
class ZVToastLayer {
  messages: { id: number; text: string }[] = []
  private lastId = 0

  constructor() {
    makeAutoObservable(this, {}, { autoBind: true })
  }

  show(text: string): void {
    if (text === '') return
    const id = ++this.lastId
    this.messages = [...this.messages.filter((message) => message.text !== text), { id, text }]
    setTimeout(() => this.remove(id), shownFor)
  }

  private remove(id: number): void {
    this.messages = this.messages.filter((message) => message.id !== id)
  }
}

export const ZVToast = new ZVToastLayer()
