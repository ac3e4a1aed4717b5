import { setTimeout } from 'node:timers/promises'
import type { Locator } from '@playwright/test'
import { type Place, sendTouch } from '../pages/touch'
import type { Rig } from '../rig'
import { type Ink, type Task, Teacher, type Tap } from './teacher'
import type { Box, Touch } from './witness'

// All in milliseconds.

/** From the moment at which an answer comes to the first tap. */
const toLook = [600, 1200] as const
/** Between two students of a list, when nobody has to scroll it. */
const toNextStudent = 450
/** Between the digits of a number, or the items of one answer. */
const toNextPart = 350
/** After a tap that has done nothing. */
const toWonder = 700
/** So long a finger stays. */
const touching = [60, 200] as const

/** Looks at every answer, and means every tap. What is stored has to be what the answers deserve. */
export class SteadyTeacher extends Teacher {
  /** What has been looked at. */
  private known = ''
  private last: Place | undefined
  private readonly bringsNext: boolean

  constructor(rig: Rig, seed: string, task: Task) {
    super(rig, seed, task)
    this.bringsNext = task.bringsNext === true
  }

  override slips(): boolean {
    return false
  }

  /** Most answers are all wrong or all right, so that many scores are alike. */
  override deserved(box?: Box): number {
    const score = super.deserved(box)
    if (score < this.full * 0.5) return 0
    return score > this.full * 0.7 ? this.full : score
  }

  /** All that is to be seen now is to be stored. */
  decide(): void {
    for (const box of this.view.boxes) {
      if (!box.picture) continue
      const entry = this.ledger.of(box.picture)
      entry.handIns = 1
      entry.scoresOf(box.item).add(this.deserved(box))
    }
  }

  override async give(controls: readonly Locator[]): Promise<void> {
    this.hear(await this.play(controls.map((control) => ({ control }))))
  }

  override async draw(ink: Ink): Promise<void> {
    await until(await this.nextTap())
    await super.draw(ink)
  }

  /** Nothing has come of the last tap: the same once more. */
  async insist(): Promise<void> {
    await this.look()
    const time = Date.now() + toWonder - this.view.restedFor
    if (this.last) this.hear(await this.touchAt(time, this.last))
  }

  protected override hear(touches: readonly Touch[]): void {
    for (const touch of touches) {
      this.ledger.note(touch)
      const [picture] = touch.pictures
      if (!touch.isStroke || !picture) continue
      const { strokes } = this.ledger.of(picture.address)
      strokes.least = ++strokes.most
    }
  }

  protected override async play(taps: readonly Tap[]): Promise<Touch[]> {
    const touches: Touch[] = []
    for (const { control } of taps) {
      const time = await this.nextTap()
      // a list that scrolls has moved by then
      if (!this.view.isWhole) await until(time)
      touches.push(...(await this.touchAt(time, await this.aim(control))))
    }
    return touches
  }

  private touchAt(time: number, place: Place): Promise<Touch[]> {
    this.last = place
    return this.touchesDuring(async () => {
      await until(time)
      await sendTouch(this.devtools, 'touchStart', place)
      await setTimeout(this.chance.between(...touching))
      await sendTouch(this.devtools, 'touchMove', this.slidFrom(place))
      await sendTouch(this.devtools, 'touchEnd')
    })
  }

  private async nextTap(): Promise<number> {
    await this.look()
    const { pictures, boxes, shownFor, isWhole, restedFor } = this.view
    const isNew = pictures.join() !== this.known
    this.known = pictures.join()
    const looking = this.chance.between(...toLook)
    if (isNew) return Date.now() + looking - shownFor
    if (!isWhole && !this.bringsNext) return Date.now() + looking
    const isList = boxes.length > 1 && !boxes.some(({ isPart }) => isPart)
    return Date.now() + (isList ? toNextStudent : toNextPart) - restedFor
  }
}

function until(time: number): Promise<void> {
  return setTimeout(Math.max(0, time - Date.now()))
}
