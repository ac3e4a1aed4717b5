import type { Request } from '@playwright/test'
import type { Rig } from '../rig'
import type { Fault, StoredAnswer } from './ledger'
import type { StormDriver } from './storm'
import { Surprise, Teacher } from './teacher'
import { Troubles } from './troubles'
import { installWitness } from './witness'

/** In milliseconds: a teacher who gets no further for so long is stuck. */
const patience = 20_000
const mostStuck = 2
/** Of a class, which has a few more: some are refused, or a colleague takes them. */
const mostWithTroubles = 24
/** After so many tries the teacher goes on without what does not come. */
const mostRetries = 4

export interface Tally {
  answers: number
  /** Of which the machine was too slow for the hand. */
  blurred: number
  faults: Fault[]
}

/**
 * A hasty teacher marks some answers in a school of their own, on a bad network, and the app is reloaded
 * once on the way.
 */
export class Sitting {
  protected readonly rig: Rig
  protected readonly driver: StormDriver
  protected readonly teacher: Teacher
  protected readonly underWay = new Set<Request>()
  /** Of all replies and pictures, so many meet with something. */
  protected readonly badShare: number = 0.1
  /** What shows before the end. */
  protected readonly faults: Fault[] = []
  private readonly seed: string
  private troubles: Troubles | undefined
  private retries = 0
  /** When the teacher last got further, or came in: a reload is the machine's time. */
  private movedOn = 0

  constructor(
    rig: Rig,
    driver: StormDriver,
    seed: string,
    teacher = new Teacher(rig, seed, driver),
  ) {
    this.rig = rig
    this.driver = driver
    this.seed = seed
    this.teacher = teacher
    rig.page.on('request', (request) => this.underWay.add(request))
    rig.page.on('requestfinished', (request) => this.underWay.delete(request))
    rig.page.on('requestfailed', (request) => this.underWay.delete(request))
  }

  async run(answers: number): Promise<Tally> {
    const { rig, teacher } = this
    await rig.page.addInitScript(installWitness)
    await rig.app.start()
    await this.enter(true)
    const earlier = new Set((await this.marked()).map(({ picture }) => picture))
    await this.work(answers)
    await teacher.look()
    const stored = (await this.marked()).filter(({ picture }) => !earlier.has(picture))
    const results = await Promise.all(
      stored.map(async (result) => ({ ...result, strokes: await strokesIn(result.strokeFile) })),
    )
    const faults = [...teacher.ledger.compare(results, teacher.pictures), ...this.faults]
    return { answers: stored.length, blurred: teacher.ledger.blurred, faults }
  }

  protected async work(answers: number): Promise<void> {
    const { rig, driver, teacher } = this
    await rig.school.storm(this.badShare, this.seed)
    if (driver.troubles) this.troubles = new Troubles(rig.school, teacher.ledger, driver.troubles)
    const most = this.troubles ? Math.min(answers, mostWithTroubles) : answers
    await this.markUpTo(Math.floor(most * teacher.chance.between(0.2, 0.8)))
    // in the middle of an answer, or of its submit
    await this.round()
    const drafted = await this.leaveDraft()
    await this.reload()
    // at least the answer that has the draft
    await this.markUpTo(Math.max(most, teacher.ledger.finished([]).length + 1))
    await rig.school.storm(0)
    await this.calm()
    await this.retry()
    if (driver.ink?.isKept && !(await this.marked()).some(({ picture }) => picture === drafted))
      this.faults.push({ kind: 'stuck', text: `no draft was tried over the reload: ${drafted}` })
  }

  private async marked(): Promise<StoredAnswer[]> {
    return (await this.driver.stored()).filter(({ scores }) => scores)
  }

  /** Marks on until there is ink on an answer that waits. Gives that answer's picture. */
  private async leaveDraft(): Promise<string | undefined> {
    const { teacher } = this
    const { ink } = this.driver
    if (!ink?.isKept) return undefined
    const end = Date.now() + patience
    while (Date.now() < end) {
      // a stroke that comes too early is none
      await this.rig.page.waitForTimeout(500)
      await teacher.look()
      const [picture] = teacher.pictures
      // an answer that has not been handed in stays, whatever else was done to it
      if (picture && teacher.ledger.of(picture).handIns === 0) {
        await teacher.draw(ink).catch(allowSurprise)
        if (teacher.ledger.of(picture).strokes.least > 0) return picture
      }
      await this.round()
    }
    return undefined
  }

  protected async markUpTo(answers: number): Promise<void> {
    const { teacher } = this
    let most = 0
    this.movedOn = Date.now()
    while (this.faults.filter(({ kind }) => kind === 'stuck').length < mostStuck) {
      await teacher.look()
      const finished = teacher.ledger.finished(teacher.pictures).length
      if (finished >= answers && teacher.pictures.length > 0) return
      if (finished > most) {
        most = finished
        this.movedOn = Date.now()
      }
      await this.troubles?.come(finished, this.driver.stored)
      if (Date.now() - this.movedOn > patience) await this.giveUp(finished)
      await this.round()
    }
  }

  /** One look at the screen, and what the teacher does then. */
  protected async round(): Promise<void> {
    const { teacher, driver } = this
    await teacher.look()
    const seen = teacher.pictures.join()
    try {
      await driver.goOn?.()
      // mostly the teacher waits for the pictures, but the hand is sometimes faster
      if (teacher.seesAll) this.retries = 0
      else if (teacher.chance.next() > 0.1) {
        await (this.troubles && this.retries >= mostRetries ? this.goWithout() : this.retry())
        return
      }
      if (teacher.agrees) await driver.handIn(teacher)
      else await this.mark()
      await this.untilOtherThan(seen)
    } catch (error) {
      allowSurprise(error)
      await this.calm()
    }
    if (teacher.pictures.join() === seen) await this.retry()
  }

  private async mark(): Promise<void> {
    const { teacher, driver } = this
    const { submitsItself } = driver
    const isDrawn = await this.draw()
    // what is on the paper waits, and a score only where it doesn't hand itself in
    const isLeft = submitsItself
      ? isDrawn && teacher.chance.next() < 0.2
      : teacher.chance.next() < 0.05
    if (!isLeft || !submitsItself) await driver.score(teacher)
    if (isLeft) await this.leave()
  }

  /** Now and then, on an answer that has just come. Another is moved, to see more of it. */
  protected async draw(): Promise<boolean> {
    const { teacher, driver } = this
    const { ink } = driver
    if (!ink) return false
    const isDrawn = teacher.isFresh && teacher.chance.next() < 0.3
    await (isDrawn ? teacher.draw(ink) : teacher.layPenDown(ink))
    if (!isDrawn && teacher.chance.next() < 0.3) await teacher.moveAnswer(ink)
    return isDrawn
  }

  /** Goes out while something is not handed in, and comes again. */
  private async leave(): Promise<void> {
    const { teacher, rig } = this
    this.forgetInk()
    await this.take('返回')
    const [no, yes] = ['不提交', /^(提交|继续批阅)$/].map((name) =>
      rig.app.alert('尚未提交').getByRole('button', { name, exact: true }),
    )
    await no?.waitFor({ timeout: 1000 }).catch(() => {})
    // without a question the teacher is out already
    if (yes && teacher.chance.next() < 0.5) await teacher.handIn(yes).catch(allowSurprise)
    else await no?.tap({ timeout: 1000 }).catch(() => {})
    await this.calm()
    await this.reload()
  }

  private async untilOtherThan(seen: string): Promise<void> {
    const end = Date.now() + this.teacher.chance.between(200, 1200)
    do await this.teacher.look()
    while (this.teacher.pictures.join() === seen && Date.now() < end)
  }

  /** Takes up the app's offer to ask again, if there is one. */
  private async retry(): Promise<void> {
    if (await this.take(/重试|重新加载/)) this.retries++
    await this.rig.page.waitForTimeout(40)
  }

  /** Scores an answer whose picture is gone, or else passes it over. */
  private async goWithout(): Promise<void> {
    const { teacher, driver } = this
    this.retries = 0
    if (await this.take('仍要打分')) {
      await this.rig.page.waitForTimeout(300)
      await this.take('打分')
      await this.rig.page.waitForTimeout(500)
      await driver.score(teacher).catch(() => {})
      await driver.handIn(teacher).catch(() => {})
    } else if (!(await this.take('下一学生'))) {
      await this.take('下一份')
      // a score that was given there does not stay behind
      const kept = this.rig.app.alert('当前批改尚未提交').getByRole('button').last()
      await kept.tap({ timeout: 1000 }).catch(() => {})
    }
  }

  /** Whether the button was there. */
  private async take(name: string | RegExp): Promise<boolean> {
    const offer = this.rig.app.screen.getByRole('button', { name, exact: true }).first()
    if (!(await offer.isVisible())) return false
    return offer.tap({ timeout: 1000 }).then(
      () => true,
      () => false,
    )
  }

  /** Until no request is under way. */
  protected async calm(): Promise<void> {
    const end = Date.now() + 5000
    do await this.rig.page.waitForTimeout(100)
    while (this.underWay.size > 0 && Date.now() < end)
  }

  private async giveUp(finished: number): Promise<void> {
    const path = `test-results/storm/${this.seed.replace(/\W+/g, '-')}-${this.faults.length}.png`
    await this.rig.page.screenshot({ path })
    this.faults.push({ kind: 'stuck', text: `after ${finished} answers: ${path}` })
    await this.reload()
  }

  /** Once more when the machine was too slow for it. */
  private async enter(isFirst: boolean): Promise<void> {
    await this.driver.enter(isFirst).catch(async () => {
      await this.rig.app.reload()
      await this.driver.enter(isFirst)
    })
    // whoever has just come in has a look first
    await this.rig.page.waitForTimeout(500)
  }

  /** Where it is not kept, ink that nobody has seen leave may go with the screen. */
  private forgetInk(): void {
    const { ledger, pictures } = this.teacher
    if (this.driver.ink?.isKept) return
    for (const picture of pictures) ledger.of(picture).strokes.least = 0
  }

  /** The way back to the answers is not what is tried here, and has a good network. */
  private async reload(): Promise<void> {
    const { rig, teacher } = this
    await teacher.look()
    this.forgetInk()
    await rig.school.storm(0)
    await rig.app.reload()
    this.underWay.clear()
    await this.enter(false)
    await rig.school.storm(this.badShare, `${this.seed} ${teacher.chance.next()}`)
    this.movedOn = Date.now()
  }
}

export function allowSurprise(error: unknown): void {
  if (!(error instanceof Surprise)) throw error
}

async function strokesIn(strokeFile: string): Promise<number> {
  if (strokeFile === '') return 0
  const { histories } = (await (await fetch(strokeFile)).json()) as { histories: unknown[] }
  return histories.length
}
