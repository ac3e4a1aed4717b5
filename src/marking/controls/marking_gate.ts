import { makeAutoObservable, observable, reaction } from 'mobx'
import type { QorId } from '../../json/qor_json'
import { after } from '../../kit/life/lifetime'
import { Newest } from '../../kit/life/newest'

const restAfterTap = 1000
const restAfterAnswer = 300

/**
 * No score for an answer that nobody saw. Every tap that scores or submits goes through here: none
 * counts while the answer is not on the screen, and the control that has submitted rests, so that
 * the second half of a double tap does not mark the next student.
 */
export class MarkingGate {
  private resting: string | undefined = undefined
  private lastTapped: string | undefined = undefined
  private readonly pictures = observable.set<QorId>()
  private readonly rests = new Newest()
  private readonly isAnswerShown: () => boolean

  /** `isAnswerShown`: with its pictures, and no request is under way. It reads observable values. */
  constructor(isAnswerShown: () => boolean) {
    this.isAnswerShown = isAnswerShown
    makeAutoObservable<MarkingGate, 'lastTapped' | 'pictures' | 'rests' | 'isAnswerShown'>(
      this,
      { lastTapped: false, pictures: false, rests: false, isAnswerShown: false },
      { autoBind: true },
    )
  }

  endWith(signal: AbortSignal): void {
    this.rests.endWith(signal)
  }

  get isOpen(): boolean {
    return this.isAnswerShown()
  }

  isResting(control: string): boolean {
    return this.resting === control
  }

  /** Acts if the tap counts. That ends the rest of another control. */
  tap(control: string, act: () => void): void {
    if (!this.isOpen || this.isResting(control)) return
    this.wake()
    this.lastTapped = control
    act()
  }

  /** The screen says so when results go out: the control that was tapped last begins its rest. */
  submitted(): void {
    const signal = this.rests.begin()
    const earliest = performance.now() + restAfterTap
    const showings = new Newest()
    showings.endWith(signal)
    this.resting = this.lastTapped
    reaction(
      () => this.isOpen,
      (isOpen) => {
        const showing = showings.begin()
        const rest = Math.max(restAfterAnswer, earliest - performance.now())
        if (isOpen) after(rest, () => this.wake(), showing)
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
    this.rests.cancel()
    this.resting = undefined
  }
}
