import { QorEnvironment } from '../../global/qor_environment'
import { host } from '../../host/current_host'
import { QorJson, type QorJsonValue } from '../../json/qor_json'
import { kind, type QorKind, qorModel } from '../../json/qor_model'
import { bridgeScript } from './bridge_script'
import pageSource from './js_bridge_page.js?raw'

/** The page's callback, if it gave one, gets the value's JSON text. */
export type Respond = (value: QorJsonValue) => void

type Page = Pick<Window, 'postMessage'>

const JsMsg = qorModel({
  callbackId: kind.text,
  handlerName: kind.text,
  data: kind.orElse(kind.any, ''),
})

/**
 * Carries calls between the app and the platform's web page in one frame. Whatever other site a
 * link leads that frame to is told nothing, and is not listened to.
 */
export class JsBridge {
  private readonly origin = new URL(QorEnvironment.instance.h5Url).origin
  private readonly handlers = new Map<string, (data: QorJsonValue, respond: Respond) => void>()
  private page: Page | undefined
  private counter = 0

  /** Listens while `signal` lives. Completes when pages may be loaded. */
  async open(signal: AbortSignal): Promise<void> {
    window.addEventListener('message', (event) => this.receive(event), { signal })
    const script = bridgeScript(pageSource, [location.origin])
    // without its bridge a page can still be read
    await host()
      .setPageScript(this.origin, script)
      .catch(() => {})
  }

  /** After every load of a page: only now does the page get its side of the bridge. */
  loadJs(page: Page): void {
    this.page = page
    page.postMessage({ bridge: 'init' }, { targetOrigin: this.origin })
  }

  /** A message whose data `read` refuses is dropped. */
  registerHandler<T>(
    name: string,
    read: QorKind<T>,
    handler: (data: T, respond: Respond) => unknown,
  ): void {
    this.handlers.set(name, (sent, respond) => {
      const data = attempt(() => read(sent))
      if (data) handler(data.value, respond)
    })
  }

  /** Asks the page to stop its media. */
  callHandler(): void {
    this.send({ callbackId: `app_cb_${this.counter++}`, data: '', handlerName: 'stopMediaPlay' })
  }

  /** Loads the page again that the frame shows now. */
  reload(): void {
    this.page?.postMessage({ bridge: 'reload' }, { targetOrigin: this.origin })
  }

  private receive({
    source,
    origin,
    data,
  }: MessageEvent<{ bridge?: string; json: string } | null>) {
    if (source !== this.page || origin !== this.origin || data?.bridge !== 'message') return
    const message = attempt(() => JsMsg(QorJson.parse(data.json)))?.value
    if (!message) return
    const { callbackId: responseId, handlerName } = message
    this.handlers.get(handlerName)?.(message.data ?? '', (value) => {
      if (responseId) this.send({ responseId, responseData: QorJson.stringify(value) })
    })
  }

  private send(message: Record<string, string>): void {
    const json = JSON.stringify(message)
    this.page?.postMessage({ bridge: 'message', json }, { targetOrigin: this.origin })
  }
}

function attempt<T>(read: () => T): { value: T } | undefined {
  try {
    return { value: read() }
  } catch {
    return undefined
  }
}
