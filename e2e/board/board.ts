/*
 * Drives the board's trial page with touch and pen input, and reads back what the board has stored
 * and what it shows. `open` comes first: it makes the devtools session that input needs and waits
 * for one loaded picture. Input is sent at places in the window, which `at` works out from the
 * pixels of a picture. Results come as stroke data from the page's globals or as screenshots.
 * Failures in the page gather in `errors`, for the caller to look at.
 */
import { loadImage, createCanvas } from '@napi-rs/canvas'
import { type CDPSession, expect, type Locator, type Page } from '@playwright/test'
import type { BoardWindow } from '../../sandbox/board/board_page'

declare const window: Window & BoardWindow

export interface Place {
  x: number
  y: number
}

type TouchType = 'touchStart' | 'touchMove' | 'touchEnd' | 'touchCancel'

/** The trial page of the answer board, and the hands on it. */
export class Board {
  readonly errors: string[] = []
  readonly page: Page
  private readonly devtools: CDPSession

  constructor(page: Page, devtools: CDPSession) {
    this.page = page
    // Listens from the constructor, so errors thrown while the page loads are gathered too.
    page.on('pageerror', (error) => this.errors.push(String(error)))
    this.devtools = devtools
  }

  static async open(page: Page, address: string): Promise<Board> {
    const board = new Board(page, await page.context().newCDPSession(page))
    await page.goto(`${address}/board/index.html`)
    await board.isReady(1)
    return board
  }

  /**
   * State and number of pictures are read in one go, so a "ready" with a different number of
   * pictures does not end the wait.
   */
  async isReady(pages: number): Promise<void> {
    const state = () =>
      this.page.evaluate(() => [window.board.loadState, window.board.images.length])
    await expect.poll(state).toEqual(['ready', pages])
  }

  async show(answer: string, pages: number): Promise<void> {
    await this.page.getByLabel('answer').selectOption(answer)
    await this.isReady(pages)
  }

  button(name: string): Locator {
    return this.page.getByRole('button', { name, exact: true })
  }

  /** Where a pixel of a picture is on the screen. */
  async at(x: number, y: number, picture = 0): Promise<Place> {
    return this.page.evaluate(
      ([x, y, picture]) => {
        const image = document.querySelectorAll<HTMLImageElement>('.zv-white-board img')[picture]
        const box = image?.getBoundingClientRect()
        if (!image || !box) throw new Error('no such picture')
        // A picture 1000 pixels wide and shown 500 wide has the scale 0.5, so its pixel x = 200
        // lies 100 to the right of the box's left edge. The one scale serves both directions,
        // which needs a picture shown in its own proportions.
        const scale = box.width / image.naturalWidth
        return { x: box.x + x * scale, y: box.y + y * scale }
      },
      [x, y, picture] as const,
    )
  }

  async touch(type: TouchType, ...places: Place[]): Promise<void> {
    // A finger's id is its index in the list, so several fingers must come in the same order in
    // every event. An end takes no places: an empty list lifts them all.
    const touchPoints = places.map((place, id) => ({ ...place, id }))
    await this.devtools.send('Input.dispatchTouchEvent', { type, touchPoints })
  }

  /** The finger on the glass goes on to a place. */
  async drag(from: Place, to: Place): Promise<void> {
    // Neither puts the finger down nor lifts it; `swipe` does both. From x = 0 to x = 100 the
    // moves go to 10, 20 and so on, the last exactly to the end.
    for (let step = 1; step <= 10; step++)
      await this.touch('touchMove', between(from, to, step / 10))
  }

  /** One finger from place to place. */
  async swipe(...places: Place[]): Promise<void> {
    for (const [index, place] of places.entries()) {
      // Missing for the first place, which therefore starts the touch instead of moving it.
      const last = places[index - 1]
      await (last ? this.drag(last, place) : this.touch('touchStart', place))
    }
    await this.touch('touchEnd')
  }

  /** A straight line with the stylus. */
  async write(from: Place, to: Place): Promise<void> {
    // The number tells which buttons are down during the event: 1 is the left one, 0 none, as on
    // release.
    const steps = [
      ['mousePressed', from, 1],
      ['mouseMoved', to, 1],
      ['mouseReleased', to, 0],
    ] as const
    for (const [type, place, buttons] of steps) {
      await this.devtools.send('Input.dispatchMouseEvent', {
        type,
        ...place,
        buttons,
        button: 'left',
        pointerType: 'pen',
      })
    }
  }

  /** The strokes of each picture, as they are stored. */
  strokes(): Promise<number[][][][]> {
    return this.page.evaluate(() => {
      // When there is nothing to write, an empty list of histories stands in, so every picture
      // still gets an array.
      const file = window.strokeFile.write(window.board.images, [], 'whole') ?? '{"histories":[]}'
      const { histories } = JSON.parse(file)
      return window.board.images.map((_, index) =>
        histories
          .filter((entry: { imageIndex: number }) => entry.imageIndex === index)
          .map((entry: { points: number[][] }) => entry.points),
      )
    })
  }

  /** What is to be seen of the board, when nothing on it moves any more. */
  async picture(): Promise<Buffer> {
    await this.page.waitForTimeout(250)
    return this.page.locator('.zv-white-board').screenshot()
  }

  /** Whether the pen has left its colour at a place. */
  async isRed({ x, y }: Place): Promise<boolean> {
    // Cuts out 3×3 around the place, and the middle pixel is judged. Drawing into 3×3 also shrinks
    // a shot from a screen with a higher pixel density.
    const shot = await this.page.screenshot({ clip: { x: x - 1, y: y - 1, width: 3, height: 3 } })
    const context = createCanvas(3, 3).getContext('2d')
    context.drawImage(await loadImage(shot), 0, 0, 3, 3)
    const [red = 0, green = 0] = context.getImageData(1, 1, 1, 1).data
    // White fails by its green, black by its red.
    return red > 150 && green < 100
  }
}

export function between(from: Place, to: Place, part = 0.5): Place {
  // From x = 10 to x = 30 the default gives 20; 0 gives the start and 1 the end.
  return { x: from.x + (to.x - from.x) * part, y: from.y + (to.y - from.y) * part }
}
