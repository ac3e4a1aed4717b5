/*
 * Drives the answer board's trial page: opens it, chooses an answer, draws with a simulated pen
 * and reads back the outcome. `open` comes first, as it creates the DevTools session and waits for
 * one loaded picture. `at` turns pixels of a picture into the places that `write` takes; `strokes`
 * then gives the result as stored points, `picture` as an image.
 */
import { expect, type Page } from '@playwright/test'
import type { BoardWindow } from '../../sandbox/board/board_page'
import type { Place } from '../pages/touch'
import { TrialPage } from '../pages/trial_page'

declare const window: Window & BoardWindow

/** The trial page of the answer board. */
export class Board extends TrialPage {
  static async open(page: Page, address: string): Promise<Board> {
    const board = new Board(page, await page.context().newCDPSession(page))
    await page.goto(`${address}/board/index.html`)
    await board.isReady(1)
    return board
  }

  async isReady(pages: number): Promise<void> {
    // State and count are read in one evaluation, so both belong to the same moment.
    const state = () =>
      this.page.evaluate(() => [window.board.loadState, window.board.images.length])
    await expect.poll(state).toEqual(['ready', pages])
  }

  async show(answer: string, pages: number): Promise<void> {
    await this.page.getByLabel('answer').selectOption(answer)
    await this.isReady(pages)
  }

  /** Where a pixel of a picture is on the screen. */
  async at(x: number, y: number, picture = 0): Promise<Place> {
    return this.page.evaluate(
      ([x, y, picture]) => {
        const image = document.querySelectorAll<HTMLImageElement>('.zv-white-board img')[picture]
        const box = image?.getBoundingClientRect()
        if (!image || !box) throw new Error('no such picture')
        // One scale serves both axes. A picture 1000 pixels wide and shown at 500 has scale 0.5,
        // so its pixel 200 lies 100 to the right of its left edge.
        const scale = box.width / image.naturalWidth
        return { x: box.x + x * scale, y: box.y + y * scale }
      },
      [x, y, picture] as const,
    )
  }

  /** A straight line with the stylus. */
  async write(from: Place, to: Place): Promise<void> {
    // `buttons` tells what is held down after the event, so it is 1 during the stroke and 0 at its
    // end.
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
      // Without a file the empty list stands in, and each picture still gets its own, empty,
      // entry.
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
}
