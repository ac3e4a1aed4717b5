import type { Locator, Page } from '@playwright/test'
import { Chance } from '../../sandbox/sheets/chance'
import type { App } from '../pages/app'
import { appFrame } from '../rig'
import { Ledger } from './ledger'
import type { Sight, WitnessWindow } from './witness'

declare const window: WitnessWindow

/** The screen is not what the teacher took it for, who stops and looks again. */
export class Surprise extends Error {}

/** Taps the first of these buttons that is there, after which the teacher has to look again. */
export async function takeOffer(app: App, names: readonly string[]): Promise<void> {
  const alert = app.screen.getByRole('dialog')
  for (const offer of names.map((name) => app.button(name))) {
    if (!(await offer.isVisible())) continue
    await offer.tap({ timeout: 1000 }).catch(() => {})
    await alert.waitFor({ state: 'hidden', timeout: 1000 }).catch(() => {})
    throw new Surprise()
  }
}

/** In milliseconds: a second tap that a busy machine delivers later than this is one of its own. */
const longestDoubleTap = 900

interface Place {
  x: number
  y: number
}

/** Taps without waiting for a control to be ready, and notes what was to be seen at each tap. */
export class Teacher {
  readonly ledger = new Ledger()
  readonly chance: Chance
  /** What the teacher saw at the last look. */
  pictures: readonly string[] = []
  /** Nothing has been done to these pictures yet. Otherwise a half-given score may stand there. */
  isFresh = false
  private readonly page: Page
  private readonly seed: string

  constructor(page: Page, seed: string) {
    this.page = page
    this.seed = seed
    this.chance = new Chance(seed)
  }

  async look(): Promise<void> {
    this.pictures = await appFrame(this.page).evaluate(() => window.witness.pictures())
    this.isFresh = !this.pictures.some((picture) => this.ledger.has(picture))
  }

  async pictureIn(place: Locator): Promise<string | undefined> {
    return (await place.evaluateAll((all) => all.flatMap((one) => window.witness.pictures(one))))[0]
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
    this.expect(await this.touch(await this.aim(control)))
  }

  /** A tap that gives a score, to one picture among several if it is named. */
  async give(
    control: Locator,
    score: number,
    to: readonly string[] = this.pictures,
  ): Promise<void> {
    const sight = await this.touch(await this.aim(control))
    const meant = sight.pictures.filter((one) => to.includes(one) || !this.pictures.includes(one))
    for (const picture of meant) this.ledger.of(picture).scores.add(score)
    this.expect(sight)
  }

  /**
   * The tap that submits, often a double one. `gives`: the score that this very tap gives.
   * `standing`: the score that the screen shows for an answer that was given none.
   */
  async handIn(control: Locator, { gives, standing }: { gives?: number; standing?: number } = {}) {
    const note = ({ pictures }: Sight) => {
      for (const entry of pictures.map((picture) => this.ledger.of(picture))) {
        const score = gives ?? (entry.scores.size === 0 ? standing : undefined)
        if (score !== undefined) entry.scores.add(score)
        if (entry.scores.size > 0) entry.handIns++
      }
    }
    const place = await this.aim(control)
    const first = await this.touch(place)
    note(first)
    if (this.chance.next() < 0.3) {
      await this.page.waitForTimeout(this.chance.between(60, 550))
      const second = await this.touch(place)
      const isSame = first.pictures.join() === second.pictures.join()
      if (second.time - first.time > longestDoubleTap) note(second)
      else if (!isSame) for (const one of second.pictures) this.ledger.of(one).isEchoed = true
    }
    this.expect(first)
  }

  /** On some answers that are new, a stroke or two from the middle of `paper`. `pen` switches the pen. */
  async scribble(pen: Locator, paper: Locator, share = 0.3): Promise<void> {
    const [picture] = this.pictures
    if (!picture || !this.isFresh || this.chance.next() > share) return
    const { x, y } = await this.aim(paper)
    const { mouse } = this.page
    await pen.tap()
    for (let left = this.chance.pick(1, 2); left > 0; left--) {
      await mouse.move(x, y)
      await mouse.down()
      await mouse.move(x + 60, y + left * 15, { steps: 3 })
      await mouse.up()
      this.ledger.of(picture).strokes++
    }
    await pen.tap()
  }

  private async aim(control: Locator): Promise<Place> {
    const box = await control.boundingBox({ timeout: 1000 }).catch(() => null)
    if (!box) throw new Surprise()
    return { x: box.x + box.width / 2, y: box.y + box.height / 2 }
  }

  private async touch({ x, y }: Place): Promise<Sight> {
    await this.page.touchscreen.tap(x, y)
    return appFrame(this.page).evaluate(() => window.witness.lastTouch)
  }

  private expect({ pictures }: Sight): void {
    for (const picture of pictures) this.ledger.of(picture)
    if (pictures.join() !== this.pictures.join()) throw new Surprise()
  }
}
