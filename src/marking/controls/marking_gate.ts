import { makeAutoObservable, observable, reaction, runInAction } from 'mobx'
import type { QorId } from '../../json/qor_json'
import { after } from '../../kit/life/lifetime'
import { Newest } from '../../kit/life/newest'

const restAfterTap = 1000
const restAfterAnswer = 300

const unobserved = {
  lastTapped: false,
  pictures: false,
  rests: false,
  earlyRests: false,
  isAnswerShown: false,
  submitsByItself: false,
} as const

/**
 * No score for an answer that nobody saw. Every tap that scores or submits goes through here: none
 * counts while the answer is not on the screen, and the control that has submitted rests, so that
 * the second half of a double tap does not mark the next student. So does one that would have
 * submitted had it not come too early: its second half would fall on an answer that has just appeared.
 */
export class MarkingGate {
  private resting: string | undefined = undefined
  private early: string | undefined = undefined
  private lastTapped: string | undefined = undefined
  private readonly pictures = observable.set<QorId>()
  private readonly rests = new Newest()
  private readonly earlyRests = new Newest()
  private readonly isAnswerShown: () => boolean
  private readonly submitsByItself: () => boolean

  /**
   * `isAnswerShown`: with its pictures, and no request is under way. It reads observable values.
   * `submitsByItself`: a score may go out without a tap on the control "submit".
   */
  constructor(isAnswerShown: () => boolean, submitsByItself: () => boolean = () => true) {
    this.submitsByItself = submitsByItself
    this.isAnswerShown = isAnswerShown
    makeAutoObservable<MarkingGate, keyof typeof unobserved>(this, unobserved, { autoBind: true })
  }

  endWith(signal: AbortSignal): void {
    this.rests.endWith(signal)
    this.earlyRests.endWith(signal)
  }

  get isOpen(): boolean {
    return this.isAnswerShown()
  }

  isResting(control: string): boolean {
    return this.resting === control || this.early === control
  }

  /** Acts if the tap counts. That ends the rest of another control. */
  tap(control: string, act: () => void): void {
    if (!this.isOpen) this.cameTooEarly(control)
    if (!this.isOpen || this.isResting(control)) return
    this.wake()
    this.lastTapped = control
    act()
  }

  /** The tap has done nothing, since a picture or a score was missing. Unless named, the last one. */
  cameTooEarly(control = this.lastTapped): void {
    if (control !== 'submit' && !this.submitsByItself()) return
    this.early = control
    after(restAfterTap, () => runInAction(() => (this.early = undefined)), this.earlyRests.begin())
  }

  /** The screen says so when results go out: a control begins its rest, unless named the last tapped. */
  submitted(control = this.lastTapped): void {
    const signal = this.rests.begin()
    const earliest = performance.now() + restAfterTap
    const showings = new Newest()
    showings.endWith(signal)
    this.resting = control
    reaction(
      () => this.isOpen,
      (isOpen) => {
        const showing = showings.begin()
        const rest = Math.max(restAfterAnswer, earliest - performance.now())
        if (isOpen) after(rest, () => this.endRest(), showing)
      },
      { signal, fireImmediately: true },
    )
  }

  /** Of several answers in a list, each tells whether its picture is to be seen. */
  setPicture(answerId: QorId, isShown: boolean): void {
    if (isShown) this.pictures.add(answerId)
    else this.pictures.delete(answerId)
  }

  hasPicture(answerId: QorId): boolean {
    return this.pictures.has(answerId)
  }

  /** Ends the rest: the teacher has scored in some other way. */
  wake(): void {
    this.endRest()
    this.early = undefined
  }

  private endRest(): void {
    this.rests.cancel()
    this.resting = undefined
  }
}
