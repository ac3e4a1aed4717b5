import { QorJson } from '../../json/qor_json'
import { kind } from '../../json/qor_model'
import type { Calls, IncomingCalls } from '../host'
import { HostChannel } from '../host_channel'

/** The object that a native host gives to the pages of the app's own address. */
export interface NativePort {
  postMessage(text: string): void
  onmessage: ((event: { data: string }) => void) | null
}

interface Waiting {
  resolve(answer: unknown): void
  reject(error: Error): void
}

/** Carries the channels over the one port to the native host. PROTOCOL.md tells the messages. */
export class NativeLink {
  private readonly port: NativePort
  private readonly channels = new Map<
    string,
    { receive(method: string, argument: unknown): void }
  >()
  private readonly waiting = new Map<number, Waiting>()
  private lastId = 0

  constructor(port: NativePort) {
    this.port = port
    // oxlint-disable-next-line unicorn/prefer-add-event-listener -- all that the host promises
    port.onmessage = (event) => this.receive(event.data)
  }

  channel<Out extends Calls, In extends IncomingCalls>(name: string): HostChannel<Out, In> {
    const channel = new HostChannel<Out, In>((method, argument) =>
      this.call({ channel: name, method, argument }),
    )
    this.channels.set(name, channel)
    return channel
  }

  private call(message: { channel: string; method: string; argument: unknown }): Promise<unknown> {
    return new Promise((resolve, reject) => {
      const id = ++this.lastId
      this.waiting.set(id, { resolve, reject })
      // oxlint-disable-next-line unicorn/require-post-message-target-origin -- that is for windows
      this.port.postMessage(QorJson.stringify({ id, ...message }))
    })
  }

  private receive(text: string): void {
    const message = kind.map(QorJson.parse(text))
    // a native host may write an absent value as null
    const id = kind.optional(kind.int)(message.id)
    const error = message.error ?? undefined
    if (id !== undefined) {
      const waiting = this.waiting.get(id)
      this.waiting.delete(id)
      if (error !== undefined) waiting?.reject(new Error(kind.text(error)))
      else waiting?.resolve(message.answer ?? undefined)
    } else {
      const channel = this.channels.get(kind.text(message.channel))
      channel?.receive(kind.text(message.method), message.argument ?? undefined)
    }
  }
}
