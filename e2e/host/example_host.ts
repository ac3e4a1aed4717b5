/*
 * Plays the native side for a page under test. Text from the page is parsed, looked up by channel
 * and method, run against maps in memory and answered under the same id; events go to the page
 * without an id. Files that the calls leave on the disk map are read by the page through a routed
 * address, in parts if it wishes. `openApp` has to run first, because it installs the binding, the
 * init script and the route before it loads the page.
 */
import { posix } from 'node:path'
import type { Page, Route } from '@playwright/test'
import { byteRange } from '../../sandbox/storage/byte_range'
import type { NativePort } from '../../src/host/native/native_link'
import { QorJson } from '../../src/json/qor_json'

declare const window: Window & { qorHost?: NativePort; postToHost: (text: string) => void }

type Call = { id: number; channel: string; method: string; argument?: unknown }
type Key = { key: string }
type Path = { path: string }

interface Surroundings {
  /** The user's pictures, by their names. */
  album: Record<string, Buffer>
  /** What the microphone hears, as MP3. */
  voice: Buffer
}

const roots = { storage: '/storage', temporary: '/cache' }

/** Files come from outside: all others are `application/octet-stream`. */
const types: Record<string, string> = {
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.mp3': 'audio/mpeg',
  '.mp4': 'video/mp4',
}

/**
 * A small native host that keeps to src/host/native/PROTOCOL.md. Its web view is a page of the test's
 * browser, and its disk a map. What it lacks, such as packages, downloads and the screen recorder, is
 * an unknown method, and so an error.
 */
export class ExampleHost {
  private readonly webView: Page
  private readonly appOrigin: string
  private readonly surroundings: Surroundings
  private readonly preferences = new Map<string, unknown>()
  private readonly secrets = new Map<string, string>()
  private readonly disk = new Map<string, Buffer>()
  /**
   * Turns true with the first message and stays so, also when the page is reloaded.
   */
  private isHeard = false
  /**
   * Where the running recording will be written; undefined while none runs.
   */
  private recording: string | undefined

  constructor(webView: Page, appOrigin: string, surroundings: Surroundings) {
    this.webView = webView
    this.appOrigin = appOrigin
    this.surroundings = surroundings
  }

  async openApp(): Promise<void> {
    const { webView, appOrigin } = this
    await webView.exposeBinding('postToHost', async ({ frame }, text: string) => {
      // A binding is exposed in every frame of the page. Messages from a child frame or from
      // another origin are dropped without an answer.
      const isMainFrame = frame === webView.mainFrame()
      if (isMainFrame && new URL(frame.url()).origin === appOrigin) await this.receive(text)
    })
    await webView.addInitScript((appOrigin) => {
      // Init scripts run in each frame and after each navigation, so the port is given only to the
      // top window at the app's origin.
      if (window !== window.top || window.origin !== appOrigin) return
      // The page puts its own listener into `onmessage`; while it is null, `send` reaches nobody
      // and does not fail.
      window.qorHost = { postMessage: (text) => window.postToHost(text), onmessage: null }
    }, appOrigin)
    await webView.route(`${appOrigin}/local-files/**`, (route) => this.serveFile(route))
    await webView.goto(`${appOrigin}/app.html`)
  }

  /** Until the page's first message nobody listens there. */
  async pressBackKey(): Promise<void> {
    if (this.isHeard) await this.tell('device', 'backKey')
    else await this.webView.close()
  }

  /** An event. */
  tell(channel: string, method: string, argument?: unknown): Promise<void> {
    return this.send({ channel, method, argument })
  }

  /** Every call gets exactly one answer or error. */
  private async receive(text: string): Promise<void> {
    this.isHeard = true
    const { id, channel, method, argument } = QorJson.parse(text) as Call
    try {
      // An unknown channel and an unknown method both end as undefined here, and so in the same
      // error.
      const call = this.channels[channel]?.[method]
      if (!call) throw new Error(`This host has no ${method}.`)
      // The await takes plain values and promises alike, and it keeps a rejected call inside the
      // try, where it becomes an error message for the same id.
      await this.send({ id, answer: await call(argument as never) })
    } catch (error) {
      await this.send({ id, error: String(error) })
    }
  }

  private async send(message: object): Promise<void> {
    const text = QorJson.stringify(message)
    await this.webView
      .evaluate((data) => window.qorHost?.onmessage?.({ data }), text)
      // after "leaveApp" there is no page to hear it
      .catch(() => {})
  }

  private readonly channels: Record<string, Record<string, (argument: never) => unknown>> = {
    device: {
      appInfo: () => ({ version: '2.3.1' }),
      deviceInfo: () => ({ model: 'Example', release: '13', supported64BitAbis: ['arm64-v8a'] }),
      // The header goes with every later request of the page, until another call replaces it.
      setReferer: ({ address }: { address: string }) =>
        this.webView.setExtraHTTPHeaders({ Referer: address }),
      leaveApp: () => this.webView.close(),
      'preferences.get': ({ key }: Key) => this.preferences.get(key),
      'preferences.set': ({ key, value }: Key & { value: unknown }) =>
        void this.preferences.set(key, value),
      'preferences.remove': ({ key }: Key) => void this.preferences.delete(key),
      'secureStorage.get': ({ key }: Key) => this.secrets.get(key),
      'secureStorage.set': ({ key, value }: Key & { value: string }) =>
        void this.secrets.set(key, value),
      'secureStorage.remove': ({ key }: Key) => void this.secrets.delete(key),
      'permissions.status': () => 'granted',
      'permissions.request': () => 'granted',
      'display.setOrientation': ({ orientation }: { orientation: string }) =>
        this.turn(orientation),
      'display.setSystemBars': () => {},
      'display.setStatusBarIcons': () => {},
    },
    files: {
      roots: () => roots,
      // The map knows files only, so there is nothing to create; the call merely refuses a path
      // outside the roots.
      makeDirectory: ({ path }: Path) => void resolved(path),
      exists: ({ path }: Path) => this.disk.has(resolved(path)),
      // The content is a data URL. All up to the first comma is cut off and the rest decoded:
      // "data:image/png;base64,AAEC" is stored as the bytes 0, 1, 2.
      write: ({ path, content }: Path & { content: string }) =>
        void this.disk.set(resolved(path), Buffer.from(content.replace(/^.*?,/, ''), 'base64')),
      remove: ({ path }: Path) => void this.disk.delete(resolved(path)),
    },
    album: {
      // The name of a picture serves as its id, which `copy` then takes. The order is that of the
      // album's keys, cut after `maxCount`.
      pick: ({ maxCount }: { maxCount: number }) =>
        Object.entries(this.surroundings.album)
          .map(([id, { length }]) => ({ id, kind: 'image', size: length }))
          .slice(0, maxCount),
      copy: ({ id }: { id: string }) => {
        const picture = this.surroundings.album[id]
        if (!picture) throw new Error(`The album has no ${id}.`)
        // The random folder keeps two copies of one picture apart, while the file keeps its name
        // and so its extension, from which `serveFile` tells the type.
        const path = `${roots.temporary}/${crypto.randomUUID()}/${id}`
        this.disk.set(path, picture)
        return path
      },
    },
    playback: {
      keepAwake: () => {},
    },
    qor_audio_record: {
      // The arguments come as a list. The format is ignored, since the voice is given beforehand.
      startRecord: ([, path]: [format: unknown, path: string]) => {
        // A second start changes nothing: the running recording keeps its path.
        if (this.recording !== undefined) return false
        this.recording = resolved(path)
        return true
      },
      // The file appears on the disk only now, not at the start. Without a running recording
      // nothing is written and the answer is undefined.
      stopRecord: () => {
        const path = this.recording
        if (path !== undefined) this.disk.set(path, this.surroundings.voice)
        this.recording = undefined
        return path
      },
    },
    QorCommonMethodChannel: {
      deviceID: () => 'example',
      openScreenResult: () => {},
    },
    androidRouteChannel: {
      androidPermission: () => {},
      androidPermissionResult: () => {},
    },
  }

  /**
   * Turns the device by swapping the sides of the viewport: 390 × 844 becomes 844 × 390. A square
   * counts as portrait, and a wish that is already met changes nothing.
   */
  private async turn(orientation: string): Promise<void> {
    const { width, height } = this.webView.viewportSize() ?? { width: 0, height: 0 }
    const shape = width > height ? 'landscape' : 'portrait'
    if (orientation === 'any' || orientation === shape) return
    await this.webView.setViewportSize({ width: height, height: width })
    // The call is answered only after the page has come to its next frame, so the app does not go
    // on before it could draw at the new size.
    await this.webView.evaluate(() => new Promise((drawn) => requestAnimationFrame(drawn)))
  }

  private read(path: string): Buffer {
    const content = this.disk.get(resolved(path))
    if (!content) throw new Error(`There is no file ${path}.`)
    return content
  }

  private async serveFile(route: Route): Promise<void> {
    const request = route.request()
    const headers = { 'Cache-Control': 'no-store', 'X-Content-Type-Options': 'nosniff' }
    try {
      // "/local-files/storage/a%20b.mp3" becomes "/storage/a b.mp3", the form in which the calls
      // name a file.
      const path = decodeURIComponent(new URL(request.url()).pathname).replace('/local-files', '')
      const contentType = types[posix.extname(path)] ?? 'application/octet-stream'
      // `range` is set apart because it belongs among the headers; the status and the body pass on
      // as they are.
      const { range, ...part } = partOf(this.read(path), request.headers()['range'])
      await route.fulfill({ ...part, contentType, headers: { ...headers, ...range } })
    } catch {
      // A malformed address, a path outside the roots and a missing file all look the same to the
      // page.
      await route.fulfill({ status: 404, headers })
    }
  }
}

/** A player asks for parts of a sound. */
function partOf(file: Buffer, wish = '') {
  const found = byteRange(wish, file.length)
  if (found === undefined) return { status: 200, body: file }
  if (found === 'outside') return { status: 416 }
  // Both ends are inclusive, hence the + 1 below. For a file of 1000 bytes, 0 and 99 give "bytes
  // 0-99/1000" and a body of 100 bytes.
  const [first, last] = found
  const range = { 'Content-Range': `bytes ${first}-${last}/${file.length}` }
  return { status: 206, body: file.subarray(first, last + 1), range }
}

/** A path that leads out of the two roots is an error. */
function resolved(path: string): string {
  // Resolving first removes the dots: "/storage/../etc/x" becomes "/etc/x" and is refused. The
  // slash after the root also keeps out "/storage2/x" and the bare root. The result is the key in
  // the disk map, so different spellings of a path meet in one file.
  const full = posix.resolve(path)
  if (Object.values(roots).some((root) => full.startsWith(`${root}/`))) return full
  throw new Error(`${path} lies outside the app's folders.`)
}
