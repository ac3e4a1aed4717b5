/*
 * Works the board inside the app's frame through its buttons and through touches, and reads back
 * what it made. `start` opens the app, begins to collect the messages to the host, and only then
 * opens the board through `open`. Most actions wait for `isReady` first, so that no tap meets a
 * layer still in motion. `filmed` and `redPixels` judge pictures by counting coloured pixels,
 * which tolerates the blur of video and scaling.
 */
import { createCanvas, loadImage } from '@napi-rs/canvas'
import { expect, type Locator } from '@playwright/test'
import { hostAppChannel } from '../../src/host/browser/browser_host_app'
import type { App } from '../pages/app'
import type { Place } from '../pages/touch'
import { tapUntil } from '../pages/touch'
import { TrialPage } from '../pages/trial_page'

declare const window: Window & { told: { method: string; argument?: { filePath?: string } }[] }

/** Either board page, as the host app opens it. */
export class BoardScreen {
  readonly clock: Locator
  readonly hand: TrialPage
  private readonly app: App

  private constructor(app: App, hand: TrialPage) {
    this.app = app
    this.hand = hand
    this.clock = app.screen.getByRole('timer')
  }

  /** `button`: of the host page. */
  static async start(app: App, button: string): Promise<BoardScreen> {
    await app.start()
    // Has to run before the board opens, since a BroadcastChannel delivers only what is posted
    // after the listener is there. The list lives on the top window, so a reload of the page would
    // lose it.
    await app.page.evaluate((name) => {
      window.told = []
      new BroadcastChannel(name).addEventListener('message', ({ data }) =>
        window.told.push(JSON.parse(data as string)),
      )
    }, hostAppChannel)
    const board = new BoardScreen(
      app,
      new TrialPage(app.page, await app.page.context().newCDPSession(app.page)),
    )
    await board.open(button)
    return board
  }

  async open(button: string): Promise<void> {
    await this.app.hostOpens(button)
    await this.app.button('画笔').waitFor()
    await this.isReady()
  }

  /** Nothing moves or waits. */
  async isReady(): Promise<void> {
    await expect(
      this.app.frame.locator('.zv-layer--opening, .zv-layer--closing, .zv-loading-view'),
    ).toHaveCount(0)
  }

  async choose(tool: string, entry: string): Promise<void> {
    await this.openMenu(tool, this.app.button(entry))
    await this.app.button(entry).click()
  }

  async openMenu(tool: string, content: Locator): Promise<void> {
    await this.isReady()
    await tapUntil(this.app.button(tool), content)
  }

  async draw(...places: Place[]): Promise<void> {
    await this.isReady()
    await this.hand.swipe(...places)
  }

  async startRecording(): Promise<void> {
    await this.isReady()
    await this.app.button('开始录屏').click()
    await this.clock.waitFor()
  }

  async stopAt(seconds: number): Promise<void> {
    await this.reaches(seconds)
    await this.app.button('结束录屏').click()
  }

  /** The clock does. */
  async reaches(seconds: number): Promise<void> {
    // Only the last two characters of the clock count: one ending in 06 gives 6. After a full
    // minute the number starts again at 0, so `seconds` must stay below 60.
    await expect
      .poll(async () => Number((await this.clock.innerText()).slice(-2)), { timeout: 20_000 })
      .toBeGreaterThanOrEqual(seconds)
  }

  /** How many pixels of a film's picture, a second before its end, have the colours of pen, picture and print. */
  async filmed(): Promise<{ red: number; blue: number; dark: number }> {
    // Runs inside the app, where the host's files can be reached. A canvas cannot be passed out to
    // the test, so the picture travels as a data URL.
    const picture = await (
      await this.app.inside()
    ).evaluate(async ({ host }) => {
      const { files } = host()
      const film = (await files.list('/storage')).find(({ path }) => path.endsWith('.mp4'))
      const address = await files.address(film?.path ?? '', new AbortController().signal)
      const video = document.createElement('video')
      // after `seeked` the picture may still be missing
      const showsPicture = () => new Promise((go) => video.requestVideoFrameCallback(go))
      // Asked for before the source is set, and again before the jump, so that the frame cannot
      // come before anyone waits for it. The length is read after the first frame, when it is
      // known.
      const first = showsPicture()
      video.src = address
      await first
      const last = showsPicture()
      // the sound may outlast the pictures, and there the browser shows none
      video.currentTime = video.duration - 1
      await last
      const canvas = document.createElement('canvas')
      Object.assign(canvas, { width: video.videoWidth, height: video.videoHeight })
      canvas.getContext('2d')?.drawImage(video, 0, 0)
      return canvas.toDataURL()
    })
    const image = await loadImage(picture)
    const pen = createCanvas(image.width, image.height).getContext('2d')
    pen.drawImage(image, 0, 0)
    const { data } = pen.getImageData(0, 0, image.width, image.height)
    const count = { red: 0, blue: 0, dark: 0 }
    // Four bytes make a pixel, the last of them opacity. Each pixel counts once at most, and
    // colour goes before darkness: 150, 20, 20 is red by its difference of 130, though its sum of
    // 190 would also make it dark.
    for (let at = 0; at < data.length; at += 4) {
      const [red = 0, green = 0, blue = 0] = data.subarray(at, at + 3)
      if (red - green > 90) count.red++
      else if (blue - red > 90) count.blue++
      else if (red + green + blue < 300) count.dark++
    }
    return count
  }

  /** The arguments of these messages to the host. */
  told(method: string) {
    // Nothing is removed from the list, so the result covers everything since `start`, in the
    // order of arrival.
    return this.app.page.evaluate(
      (name) => window.told.filter((one) => one.method === name).map(({ argument }) => argument),
      method,
    )
  }
}

/** How much red a picture or a film shows, in pixels of 640 × 400. */
export async function redPixels(shown: Locator): Promise<number> {
  const pen = createCanvas(640, 400).getContext('2d')
  // Scaled to one size, so that a threshold means the same for a small picture and a large film.
  pen.drawImage(await loadImage(await shown.screenshot()), 0, 0, 640, 400)
  // below the bars, where the clock is red too
  const { data } = pen.getImageData(0, 80, 640, 320)
  // Every fourth byte is a red one, with green right behind it. Red 220 beside green 60 counts,
  // 200 beside 120 does not.
  return data.filter((red, at) => at % 4 === 0 && red - (data[at + 1] ?? 0) > 90).length
}
