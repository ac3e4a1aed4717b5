import type { Rig } from '../rig'
import { allowSurprise, Sitting } from './sitting'
import { SteadyTeacher } from './steady_teacher'
import type { StormDriver } from './storm'

// In milliseconds: whoever sees no effect for so long taps again.

/** Of a score. */
const timeToShow = 600
/** Of a submit, on a busy machine. */
const timeToSave = 4000

/** The same tap is heard now at the latest. */
const mostTaps = 3

/** A steady teacher marks on a good network, where every tap counts at once. */
export class SteadySitting extends Sitting {
  declare protected readonly teacher: SteadyTeacher
  protected override readonly badShare = 0

  constructor(rig: Rig, driver: StormDriver, seed: string) {
    super(rig, driver, seed, new SteadyTeacher(rig, seed, driver))
  }

  protected override async work(answers: number): Promise<void> {
    await this.markUpTo(answers)
    await this.calm()
  }

  protected override async round(): Promise<void> {
    const { teacher, driver, rig } = this
    await teacher.look()
    try {
      await driver.goOn?.()
      await (teacher.seesAll ? this.act() : rig.page.waitForTimeout(40))
    } catch (error) {
      allowSurprise(error)
    }
  }

  private async act(): Promise<void> {
    const { teacher, driver } = this
    const seen = teacher.pictures.join()
    const isScored = teacher.agrees
    if (!isScored) await this.draw()
    teacher.decide()
    await (isScored ? driver.handIn(teacher) : driver.score(teacher))
    for (let taps = 1; !(await this.hasEffect(seen, isScored)); taps++) {
      this.blame(taps < mostTaps ? 'swallowed' : 'stuck')
      if (taps === mostTaps) return
      await teacher.insist()
    }
  }

  /**
   * The answers have gone, or, where that takes a tap of its own, have got what they deserve. At an end
   * an alert covers them.
   */
  private async hasEffect(seen: string, wasScored: boolean): Promise<boolean> {
    const { teacher, driver } = this
    const mayStay = !wasScored && !driver.submitsItself
    const isCovered = () => teacher.view.shownFor < teacher.view.restedFor
    const hasGone = () => teacher.pictures.join() !== seen || isCovered()
    const isDone = () => hasGone() || (mayStay && teacher.agrees)
    const isOver = () => teacher.view.restedFor > (teacher.agrees ? timeToSave : timeToShow)
    do await teacher.look()
    while (!isDone() && !isOver())
    return isDone()
  }

  private blame(kind: 'swallowed' | 'stuck'): void {
    const { ledger, pictures } = this.teacher
    const text = pictures.map((picture) => picture + ledger.of(picture).touches).join('\n  ')
    this.faults.push({ kind, text })
  }
}
