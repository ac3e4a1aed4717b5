import { QorJson } from '../../json/qor_json'
import { kind, qorModel } from '../../json/qor_model'

/** The name of the broadcast channel. Its messages are JSON texts: `{method, argument}`. */
export const hostAppChannel = 'host app'

const Call = qorModel({ method: kind.text, argument: kind.any })

/** In a browser there is no host app, unless a page of the app's own origin plays one. */
export class BrowserHostApp {
  private readonly channel = new BroadcastChannel(hostAppChannel)

  constructor(receive: (method: string, argument: unknown) => void) {
    this.channel.addEventListener('message', ({ data }: MessageEvent<string>) => {
      const { method, argument } = Call(QorJson.parse(data))
      receive(method, argument)
    })
  }

  tell(method: string, argument: unknown): void {
    // oxlint-disable-next-line unicorn/require-post-message-target-origin -- that is for windows
    this.channel.postMessage(QorJson.stringify({ method, argument }))
  }
}
