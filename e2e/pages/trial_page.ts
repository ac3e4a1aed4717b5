import { loadImage, createCanvas } from '@napi-rs/canvas'
import type { CDPSession, Locator, Page } from '@playwright/test'
import type { HandEvent } from '../../src/testing/recorded_hands'
import { type Place, sendTouch, type TouchType } from './touch'

/** The trial page of a board, and the hands on it. */
export class TrialPage {
  readonly errors: string[] = []
  readonly page: Page
  readonly devtools: CDPSession

  constructor(page: Page, devtools: CDPSession) {
    this.page = page
    page.on('pageerror', (error) => this.errors.push(String(error)))
    this.devtools = devtools
  }

  button(name: string): Locator {
    return this.page.getByRole('button', { name, exact: true })
  }

  touch(type: TouchType, ...places: Place[]): Promise<void> {
    return sendTouch(this.devtools, type, ...places)
  }

  /** The finger on the glass goes on to a place. */
  async drag(from: Place, to: Place): Promise<void> {
    for (let step = 1; step <= 10; step++)
      await this.touch('touchMove', between(from, to, step / 10))
  }

  /** One finger from place to place. */
  async swipe(...places: Place[]): Promise<void> {
    for (const [index, place] of places.entries()) {
      const last = places[index - 1]
      await (last ? this.drag(last, place) : this.touch('touchStart', place))
    }
    await this.touch('touchEnd')
  }

  /** Fingers as they were recorded, with their own times, however busy the machine is. */
  async play(events: readonly HandEvent[]): Promise<void> {
    const began = Date.now() / 1000
    const { x = 0, y = 0 } = (await this.page.locator('.board-page__board').boundingBox()) ?? {}
    const fingers = new Map<number, { id: number; radiusX: number } & Place>()
    for (const { type, id, point, size, time } of events) {
      if (type === 'up') fingers.delete(id)
      else fingers.set(id, { id, radiusX: size / 2, x: x + point.x, y: y + point.y })
      const touchPoints = [...fingers.values()]
      await this.devtools.send('Input.dispatchTouchEvent', {
        type: touchPoints.length === 0 ? 'touchEnd' : type === 'down' ? 'touchStart' : 'touchMove',
        touchPoints,
        timestamp: began + time / 1000,
      })
    }
  }

  /** Whether the pen has left its colour at a place. */
  async isRed({ x, y }: Place): Promise<boolean> {
    const shot = await this.page.screenshot({ clip: { x: x - 1, y: y - 1, width: 3, height: 3 } })
    const context = createCanvas(3, 3).getContext('2d')
    context.drawImage(await loadImage(shot), 0, 0, 3, 3)
    const [red = 0, green = 0] = context.getImageData(1, 1, 1, 1).data
    return red > 150 && green < 100
  }
}

export function between(from: Place, to: Place, part = 0.5): Place {
  return { x: from.x + (to.x - from.x) * part, y: from.y + (to.y - from.y) * part }
}
