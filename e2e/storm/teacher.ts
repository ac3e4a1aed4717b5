import type { CDPSession, Locator, Page } from '@playwright/test'
import { Chance } from '../../sandbox/sheets/chance'
import type { App } from '../pages/app'
import { type Place, sendTouch, swipe } from '../pages/touch'
import { appFrame, type Rig } from '../rig'
import { Judge } from './judge'
import { Ledger } from './ledger'
import type { Box, Touch, View, WitnessWindow } from './witness'

declare const window: WitnessWindow

/** The screen is not what the teacher took it for, who stops and looks again. */
export class Surprise extends Error {}

/** Taps the first of these buttons that is there, after which the teacher has to look again. */
export async function takeOffer(app: App, offers: readonly Locator[]): Promise<void> {
  const alert = app.screen.getByRole('dialog')
  for (const offer of offers) {
    if (!(await offer.isVisible())) continue
    await offer.tap({ timeout: 1000 }).catch(() => {})
    await alert.waitFor({ state: 'hidden', timeout: 1000 }).catch(() => {})
    throw new Surprise()
  }
}

// All in milliseconds.

/** Between the digits of a number, or two scores. */
const rhythm = [60, 900] as const
/** Between two taps on one spot that are meant as two. */
const again = [450, 900] as const
/** From the moment at which an answer comes to the first tap. */
const toBegin = [0, 900] as const
/** Between the halves of a double tap. */
const tremble = [130, 200] as const
/** From the last tap to the stroke that many teachers put below their score. */
const toStroke = [60, 500] as const
/** A number that did not count begins anew after this. */
const rest = 1100

// In logical pixels.

/** So far a finger slides during a tap, at most. */
const slide = 8
/** … and during a swipe that moves the answer. */
const swipeLength = 200

/** What the teacher has to know of a screen. */
export interface Task {
  /** The most that an item is worth. */
  full: number
  /** A complete score hands itself in. */
  submitsItself?: boolean
  /** A list that scrolls has each student in sight by the time of his turn. */
  bringsNext?: boolean
}

export interface Ink {
  pen: Locator
  paper: Locator
  /** It is kept on the device until it is handed in. */
  isKept?: boolean
}

export interface Tap {
  control: Locator
  /** The second half of a double tap. */
  isAgain?: boolean
}

/** Hasty: taps without waiting for a control to be ready. The judge notes what each tap gave. */
export class Teacher {
  readonly ledger = new Ledger()
  readonly chance: Chance
  /** What the teacher saw at the last look. */
  view: View = { pictures: [], boxes: [], shownFor: 0, isWhole: true, restedFor: 0 }
  private readonly judge: Judge
  protected readonly page: Page
  protected readonly devtools: CDPSession
  private readonly seed: string
  protected readonly full: number
  private readonly submitsItself: boolean
  /** Under a pen that is still in the hand. */
  private paper: Place | undefined

  constructor({ page, devtools }: Rig, seed: string, { full, submitsItself = false }: Task) {
    this.page = page
    this.devtools = devtools
    this.seed = seed
    this.full = full
    this.submitsItself = submitsItself
    this.chance = new Chance(seed)
    this.judge = new Judge(this.ledger, full, submitsItself)
  }

  get pictures(): readonly string[] {
    return this.view.pictures
  }

  /** Nothing has been done to these pictures yet. */
  get isFresh(): boolean {
    return this.pictures.every((picture) => this.ledger.isFresh(picture))
  }

  /** An answer, or each of several in a list. */
  get seesAll(): boolean {
    const { pictures, boxes } = this.view
    return pictures.length > 0 && boxes.every(({ picture }) => picture)
  }

  /** Every score that stands there is what its answer deserves, or what was given to it. */
  get agrees(): boolean {
    const { boxes } = this.view
    return boxes.length > 0 && boxes.every((box) => this.agreesWith(box))
  }

  /** A score that stood there before is the teacher's own from now on. */
  agreesWith(box: Box): boolean {
    if (!box.picture || !box.score) return false
    const score = Number(box.score)
    const scores = this.ledger.of(box.picture).scoresOf(box.item)
    if (score === this.deserved(box)) scores.add(score)
    return scores.has(score)
  }

  /** From 0 to `full`: the same whenever the answer is seen. Unseen, anything. */
  deserved({ picture, item } = this.view.boxes[0] ?? { picture: undefined, item: 0 }): number {
    const seed = `${this.seed}${picture?.replace(/^.*?\/\/[^/]*/, '')}${item || ''}`
    const chance = picture ? new Chance(seed) : this.chance
    return Math.floor(chance.between(0, this.full + 1))
  }

  /** Whether the hand does now what it does so often for want of care. */
  slips(share: number): boolean {
    return this.chance.next() < share
  }

  async look(): Promise<void> {
    this.view = await appFrame(this.page).evaluate(() => window.witness.look())
  }

  /** A tap that is no score in itself. */
  async tap(control: Locator): Promise<void> {
    this.hear(await this.play([{ control }]))
  }

  /**
   * In one go: digits, or scores. Some fingers tremble, and some tick the paper at once. Where many
   * answers are alike, the hand goes on without a look. `meaning`: the score of a tap on the paper.
   */
  async give(controls: readonly Locator[], meaning?: number): Promise<void> {
    const { shownFor, boxes } = this.view
    const begin = this.chance.between(...toBegin) - shownFor
    // keys that did not count are faint until the hand has rested
    await this.page.waitForTimeout(this.judge.isDeafAt(boxes[0]) ? rest : Math.max(0, begin))
    const answers = this.submitsItself && this.slips(0.3) ? 3 : 1
    const taps = Array.from({ length: answers }, () => controls)
      .flat()
      .flatMap((control) => this.tapsOn(control, 0.2))
    this.hear(await this.play(taps), meaning)
    if (!this.paper || this.chance.next() < 0.5) return
    await this.page.waitForTimeout(this.chance.between(...toStroke))
    await this.stroke(this.paper)
  }

  /** Hands in what stands there and was agreed to, often with a double tap. */
  async handIn(control: Locator): Promise<void> {
    this.hear(await this.play(this.tapsOn(control, 0.3)))
  }

  /** From the middle of the paper, a stroke or two. The pen may stay in the hand for the score. */
  async draw({ pen, paper }: Ink): Promise<void> {
    if (this.pictures.length === 0 || !(await pen.isVisible())) return
    const place = await this.aim(paper)
    await this.switchPen(pen, true)
    for (let left = this.chance.pick(1, 2); left > 0; left--) await this.stroke(place, left)
    if (this.chance.next() < 0.5) this.paper = place
    else await this.switchPen(pen, false)
  }

  async layPenDown({ pen }: Ink): Promise<void> {
    if (this.paper) await this.switchPen(pen, false)
  }

  /** To see another part of it. The pen is not in the hand. */
  async moveAnswer({ paper }: Ink): Promise<void> {
    const { x, y } = await this.aim(paper)
    await swipe(this.devtools, { x, y }, { x: x + this.chance.pick(-1, 1) * swipeLength, y })
  }

  private async stroke({ x, y }: Place, slope = 0): Promise<void> {
    const { mouse } = this.page
    await mouse.move(x, y)
    const touches = await this.touchesDuring(() => mouse.down())
    await mouse.move(x + 60, y + slope * 15, { steps: 3 })
    await mouse.up()
    this.hear(touches)
  }

  private async switchPen(pen: Locator, isOn: boolean): Promise<void> {
    this.paper = undefined
    const soon = { timeout: 1000 }
    try {
      if ((await pen.getAttribute('aria-pressed', soon)) !== String(isOn)) await pen.tap(soon)
    } catch {
      // an alert may have come up
      throw new Surprise()
    }
  }

  /** `trembles`: how often it becomes a double tap. */
  private tapsOn(control: Locator, trembles: number): Tap[] {
    return this.slips(trembles) ? [{ control }, { control, isAgain: true }] : [{ control }]
  }

  protected hear(touches: readonly Touch[], meaning?: number): void {
    this.judge.hear(touches, meaning)
  }

  /** One tap after the other without a look up. */
  protected async play(taps: readonly Tap[]): Promise<Touch[]> {
    const places = await Promise.all(taps.map(({ control }) => this.aim(control)))
    return this.touchesDuring(async () => {
      const all: Promise<void>[] = []
      for (const [at, { x, y }] of places.entries()) {
        const last = places[at - 1]
        const isSameSpot = x === last?.x && y === last.y
        const pause: readonly [number, number] = taps[at]?.isAgain
          ? tremble
          : isSameSpot
            ? again
            : rhythm
        if (last) await this.page.waitForTimeout(this.chance.between(...pause))
        all.push(this.touch({ x, y }))
      }
      await Promise.all(all)
    })
  }

  /** A finger comes, slides a little and leaves. A busy page hears of it later. */
  private async touch(place: Place): Promise<void> {
    await Promise.all([
      sendTouch(this.devtools, 'touchStart', place),
      sendTouch(this.devtools, 'touchMove', this.slidFrom(place)),
      sendTouch(this.devtools, 'touchEnd'),
    ])
  }

  protected slidFrom({ x, y }: Place): Place {
    const [way, angle] = [this.chance.between(0, slide), this.chance.between(0, 2 * Math.PI)]
    return { x: x + way * Math.cos(angle), y: y + way * Math.sin(angle) }
  }

  protected async touchesDuring(act: () => Promise<void>): Promise<Touch[]> {
    const frame = appFrame(this.page)
    const before = await frame.evaluate(() => window.witness.touches.length)
    await act()
    return frame.evaluate((from) => window.witness.touches.slice(from), before)
  }

  protected async aim(control: Locator): Promise<Place> {
    const box = await control.boundingBox({ timeout: 1000 }).catch(() => null)
    if (!box) throw new Surprise()
    return { x: box.x + box.width / 2, y: box.y + box.height / 2 }
  }
}
