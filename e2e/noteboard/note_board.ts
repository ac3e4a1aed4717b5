/*
 * Drives the note board's trial page: a test opens it, picks a scene, draws with a finger, then
 * reads back the strokes, the view's place or the ink on the screen. Points are given in the
 * board's own layout pixels, and `at` turns them into screen places for both drawing and the ink
 * check. `open` comes first, as it hands over the CDP session and waits until the pen button is
 * there.
 */
import { expect, type Page } from '@playwright/test'
import type { NoteWindow } from '../../sandbox/board/note_page'
import type { Place } from '../pages/touch'
import { TrialPage } from '../pages/trial_page'

declare const window: Window & NoteWindow

/** The trial page of the note board. */
export class NoteBoard extends TrialPage {
  static async open(page: Page, address: string): Promise<NoteBoard> {
    const board = new NoteBoard(page, await page.context().newCDPSession(page))
    await page.goto(`${address}/board/note.html`)
    await board.button('pen').waitFor()
    return board
  }

  async show(scene: string): Promise<void> {
    await this.page.evaluate((name) => window.trial.show(name), scene)
  }

  async choose(label: 'draws' | 'paper', value: string): Promise<void> {
    await this.page.getByLabel(label).selectOption(value)
  }

  /** Where a point of the board is on the screen. */
  at(x: number, y: number): Promise<Place> {
    return this.page
      .locator('.qor-stu-note-board__board')
      .first()
      .evaluate(
        (board: HTMLElement, point) => {
          const box = board.getBoundingClientRect()
          // `offsetWidth` leaves CSS transforms out while the box includes them: a board 800 wide
          // that shows 400 wide gives 0.5, so x = 100 lies 50 right of its left edge.
          const scale = box.width / board.offsetWidth
          return { x: box.x + point.x * scale, y: box.y + point.y * scale }
        },
        { x, y },
      )
  }

  /** One finger through points of the board. */
  async draw(...points: [x: number, y: number][]): Promise<void> {
    const places = await Promise.all(points.map(([x, y]) => this.at(x, y)))
    await this.swipe(...places)
  }

  /** The points of each stroke. */
  strokes(): Promise<Place[][]> {
    return this.page.evaluate(() => window.note.getTracesData().map(({ penPoints }) => penPoints))
  }

  place() {
    return this.page.evaluate(() => window.note.transformationController.place)
  }

  async expectInk({ x, y }: Place, isThere = true): Promise<void> {
    // The place is measured anew on every try, so a board that still moves is followed.
    await expect.poll(async () => this.isRed(await this.at(x, y))).toBe(isThere)
  }
}
