import type { Locator, Page } from '@playwright/test'
import { Chance } from '../../sandbox/sheets/chance'
import type { App } from '../pages/app'
import { appFrame } from '../rig'
import { Ledger } from './ledger'
import type { Sight, View, WitnessWindow } from './witness'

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

/** Between two taps of one hand that doesn't look up. */
const handSpeed = [120, 340] as const
/** A new answer has to be there for so long before a person can have looked at it. */
const timeToSee = 300
/** A pause of this length is no burst any more, and the new answer may have been read in it. */
const longestGap = 390

interface Place {
  x: number
  y: number
}

/** Taps without waiting for a control to be ready, and notes what was to be seen at each tap. */
export class Teacher {
  readonly ledger = new Ledger()
  readonly chance: Chance
  /** What the teacher saw at the last look. */
  view: View = { pictures: [], scores: [], time: 0 }
  private readonly page: Page
  private readonly seed: string

  constructor(page: Page, seed: string) {
    this.page = page
    this.seed = seed
    this.chance = new Chance(seed)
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
    const { pictures, scores } = this.view
    return pictures.length > 0 && (scores.length < 2 || pictures.length === scores.length)
  }

  /** Every score that stands there is what its answer deserves, or what was given to it. */
  agrees(full: number): boolean {
    const { scores } = this.view
    return scores.length > 0 && scores.every((_, at) => this.agreesAt(at, full))
  }

  /** The same for one score box. A score that stood there before is the teacher's own from now on. */
  agreesAt(at: number, full: number): boolean {
    const picture = this.pictures[at]
    const text = this.view.scores[at]
    if (!picture || !text) return false
    const score = Number(text)
    const { scores } = this.ledger.of(picture)
    if (score === this.judge(full, picture)) scores.add(score)
    return scores.has(score)
  }

  async look(): Promise<void> {
    this.view = await appFrame(this.page).evaluate(() => window.witness.look())
  }

  /** What an answer deserves, from 0 to `full`: the same whenever it is seen. Unseen, anything. */
  judge(full: number, picture = this.pictures[0]): number {
    const chance = picture
      ? new Chance(this.seed + picture.replace(/^.*?\/\/[^/]*/, ''))
      : this.chance
    return Math.floor(chance.between(0, full + 1))
  }

  /** A tap that is no score in itself. */
  async tap(control: Locator): Promise<void> {
    await this.play([control])
  }

  /**
   * One tap after the other without a look up, each of which may submit. `means`: the scores that they
   * come to, of which any may be stored; for a list of answers one row each.
   */
  async give(controls: readonly Locator[], means: readonly (readonly number[])[]): Promise<void> {
    const sights = await this.play(controls)
    const seen = sights[0]?.pictures.map((one) => one.shownFor >= timeToSee && one.address) ?? []
    for (const [at, address] of seen.entries()) {
      if (!address) continue
      const entry = this.ledger.of(address)
      for (const score of means[at] ?? means[0] ?? []) entry.scores.add(score)
      entry.handIns += sights.length
    }
    this.excuse(sights, seen)
  }

  /** Hands in what stands there and was agreed to, often with a double tap. */
  async handIn(control: Locator): Promise<void> {
    const sights = await this.play(this.chance.next() < 0.3 ? [control, control] : [control])
    for (const { address, shownFor } of sights[0]?.pictures ?? [])
      if (shownFor >= timeToSee) this.ledger.of(address).handIns++
    this.excuse(sights, this.pictures, this.view.time)
  }

  /** On some answers that are new, a stroke or two. `pen` switches the pen. */
  async scribble(pen: Locator, paper: Locator): Promise<void> {
    if (this.isFresh && this.chance.next() < 0.3) await this.draw(pen, paper)
  }

  /** From the middle of `paper`. */
  async draw(pen: Locator, paper: Locator): Promise<void> {
    if (this.pictures.length === 0 || !(await pen.isVisible())) return
    const { x, y } = await this.aim(paper)
    const { mouse } = this.page
    await this.switchPen(pen, true)
    for (let left = this.chance.pick(1, 2); left > 0; left--) {
      await mouse.move(x, y)
      await mouse.down()
      await mouse.move(x + 60, y + left * 15, { steps: 3 })
      await mouse.up()
      // another answer may have come since the teacher looked
      const touched = await appFrame(this.page).evaluate(() => window.witness.touches.at(-1))
      const picture = touched?.pictures[0]
      if (picture) this.ledger.of(picture.address).strokes++
    }
    await this.switchPen(pen, false)
  }

  private async switchPen(pen: Locator, isOn: boolean): Promise<void> {
    if ((await pen.getAttribute('aria-pressed')) === String(isOn)) return
    // an alert may have come up
    await pen.tap({ timeout: 1000 }).catch(() => {
      throw new Surprise()
    })
  }

  /** Answers what was to be seen at each tap. */
  private async play(controls: readonly Locator[]): Promise<Sight[]> {
    const places = await Promise.all(controls.map((control) => this.aim(control)))
    const frame = appFrame(this.page)
    const before = await frame.evaluate(() => window.witness.touches.length)
    const taps: Promise<void>[] = []
    for (const { x, y } of places) {
      if (taps.length > 0) await this.page.waitForTimeout(this.chance.between(...handSpeed))
      taps.push(this.page.touchscreen.tap(x, y))
    }
    await Promise.all(taps)
    const sights = await frame.evaluate((from) => window.witness.touches.slice(from), before)
    for (const { address, shownFor } of sights.flatMap(({ pictures }) => pictures))
      this.ledger.of(address).touches.push(Math.round(shownFor))
    return sights
  }

  /** A person would have seen the answers beside `known`, if the machine was so late with a tap. */
  private excuse(
    sights: readonly Sight[],
    known: readonly (string | false)[],
    begin = sights[0]?.time ?? 0,
  ): void {
    const late = sights.findIndex(
      ({ time }, at) => time - (sights[at - 1]?.time ?? begin) > longestGap,
    )
    const pictures = late < 0 ? [] : sights.slice(late).flatMap((sight) => sight.pictures)
    for (const { address } of pictures)
      if (!known.includes(address)) this.ledger.of(address).isBlurred = true
  }

  private async aim(control: Locator): Promise<Place> {
    const box = await control.boundingBox({ timeout: 1000 }).catch(() => null)
    if (!box) throw new Surprise()
    return { x: box.x + box.width / 2, y: box.y + box.height / 2 }
  }
}
