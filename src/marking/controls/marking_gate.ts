import { makeAutoObservable, observable, reaction, runInAction } from 'mobx'
import type { QorId } from '../../json/qor_json'
import { after } from '../../kit/life/lifetime'
import { Newest } from '../../kit/life/newest'

/** Nobody sees a new answer and means it with a tap sooner. */
const timeToLook = 400
const restOfSubmit = 1000

/**
 * No score for an answer that nobody looked at. Every tap that scores or submits goes through here.
 * Nothing counts until a new answer has been in sight for a moment, however it has come.
 * A tap in that time begins the moment anew, so that of a burst nothing counts, never its tail.
 */
export class MarkingGate {
  isResting = false
  /** When controls that can submit without a score being entered were tapped, if lately. */
  private readonly spent = observable.map<string, number>()
  private openFrom = 0
  /** Each answer of a list that is to be seen, and since when. */
  private readonly pictures = observable.map<QorId, number>()
  private readonly rests = new Newest()
  private life = new AbortController().signal
  private readonly isShown: () => boolean

  /** `isShown`: with its pictures, and no request is under way. It reads observable values. */
  constructor(isShown: () => boolean) {
    this.isShown = isShown
    makeAutoObservable<
      MarkingGate,
      'openFrom' | 'spent' | 'pictures' | 'rests' | 'life' | 'isShown' | 'takesTap'
    >(
      this,
      {
        openFrom: false,
        spent: false,
        pictures: false,
        rests: false,
        life: false,
        isShown: false,
        takesTap: false,
      },
      { autoBind: true },
    )
  }

  endWith(signal: AbortSignal): void {
    this.life = signal
    this.rests.endWith(signal)
  }

  get isAnswerShown(): boolean {
    return this.isShown()
  }

  /** Whether a tap would count. */
  get isOpen(): boolean {
    return !this.isResting && this.isAnswerShown
  }

  /** Of a control that submits. */
  accepts(control: string): boolean {
    return this.isOpen && !this.spent.has(control)
  }

  /** Gives a score, if the tap counts. */
  tap(act: () => void): void {
    if (this.takesScore()) act()
  }

  /** For what can't hand over its act: whether a tap may score now. */
  takesScore(): boolean {
    if (!this.takesTap()) {
      this.rest()
      return false
    }
    this.spent.clear()
    this.endRest()
    return true
  }

  /** A control was touched: its tap comes later, and the gate may have opened by then. */
  touch(): void {
    if (!this.takesTap()) this.rest()
  }

  /** Submits what is there, if the tap counts. The control then rests, for its second half. */
  tapSubmit(control: string, act: () => void): void {
    if (this.spent.has(control) || !this.takesTap()) this.refuse(control)
    else {
      this.spend(control)
      this.endRest()
      act()
    }
  }

  /** A control that submits was touched and does nothing, or not yet. */
  refuse(control: string): void {
    // the second half of the touch would fall on what has just appeared
    if (!this.isAnswerShown || !this.spent.has(control)) this.spend(control)
    this.touch()
  }

  /** The screen says so when results go out. `control`: what lies under the finger by then. */
  submitted(control?: string): void {
    if (control) this.spend(control)
    this.rest()
  }

  /**
   * Begins the moment that an answer has to be in sight. Until a tap has counted, each answer that
   * comes up has a moment of its own: a question to the teacher may lie between two of them.
   */
  rest(): void {
    const signal = this.rests.begin()
    if (signal.aborted) return
    const showings = new Newest()
    showings.endWith(signal)
    const look = (isShown: boolean) => {
      const showing = showings.begin()
      this.isResting = true
      this.openFrom = performance.now() + timeToLook
      if (isShown) after(timeToLook, () => runInAction(() => (this.isResting = false)), showing)
    }
    look(this.isAnswerShown)
    reaction(() => this.isAnswerShown, look, { signal })
  }

  /** Of several answers in a list, each tells whether its picture is to be seen. */
  setPicture(answerId: QorId, isShown: boolean): void {
    if (isShown) this.pictures.set(answerId, performance.now())
    else this.pictures.delete(answerId)
  }

  hasPicture(answerId: QorId): boolean {
    return this.pictures.has(answerId)
  }

  /** A control of this answer of a list was touched too early. */
  refuseFor(answerId: QorId, select: () => void): void {
    const since = this.pictures.get(answerId) ?? Infinity
    // the picture of the selected answer may never come, and this one has been there for a while
    if (!this.isAnswerShown && performance.now() >= since + timeToLook) select()
    this.rest()
  }

  /** A busy device handles taps and timers late. What counts is when the finger came. */
  private takesTap(): boolean {
    const tap: { timeStamp: number } | undefined = globalThis.event
    return this.isAnswerShown && (tap?.timeStamp ?? performance.now()) >= this.openFrom
  }

  private endRest(): void {
    this.rests.cancel()
    this.isResting = false
  }

  private spend(control: string): void {
    const tappedAt = performance.now()
    this.spent.set(control, tappedAt)
    const end = () => this.spent.get(control) === tappedAt && this.spent.delete(control)
    after(restOfSubmit, end, this.life)
  }
}
