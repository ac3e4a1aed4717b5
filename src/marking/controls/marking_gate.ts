import { makeAutoObservable, observable, reaction, runInAction } from 'mobx'
import type { QorId } from '../../json/qor_json'
import { after } from '../../kit/life/lifetime'
import { Newest } from '../../kit/life/newest'

/** Nobody sees a new answer and means it with a tap sooner. */
const timeToLook = 400
const restOfSubmit = 1000

/**
 * No score for an answer that nobody looked at. Every tap that scores or submits goes through here.
 * After results have gone out nothing counts until the next answer has been in sight for a moment.
 * A tap in that time begins the moment anew, so that of a burst nothing counts, never its tail.
 */
export class MarkingGate {
  /** Taps on answers of a list ask this before they select one. */
  isResting = false
  /** A control that can submit without a score being entered, and was tapped lately. */
  private spent: string | undefined = undefined
  private openSince = 0
  private readonly pictures = observable.set<QorId>()
  private readonly rests = new Newest()
  private readonly spentRests = new Newest()
  private readonly isShown: () => boolean

  /** `isShown`: with its pictures, and no request is under way. It reads observable values. */
  constructor(isShown: () => boolean) {
    this.isShown = isShown
    makeAutoObservable<
      MarkingGate,
      'openSince' | 'pictures' | 'rests' | 'spentRests' | 'isShown' | 'takesTap'
    >(
      this,
      {
        openSince: false,
        pictures: false,
        rests: false,
        spentRests: false,
        isShown: false,
        takesTap: false,
      },
      { autoBind: true },
    )
  }

  endWith(signal: AbortSignal): void {
    this.rests.endWith(signal)
    this.spentRests.endWith(signal)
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
    return this.isOpen && this.spent !== control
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
    this.spent = undefined
    return true
  }

  /** A control was touched: its tap comes later, and the gate may have opened by then. */
  touch(): void {
    if (!this.takesTap()) this.rest()
  }

  /** Submits what is there, if the tap counts. The control then rests, for its second half. */
  tapSubmit(control: string, act: () => void): void {
    if (!this.accepts(control) || !this.takesTap()) this.refuse(control)
    else {
      this.spend(control)
      act()
    }
  }

  /** A control that submits was touched and does nothing, or not yet. */
  refuse(control: string): void {
    // the second half of the touch would fall on what has just appeared
    if (!this.isAnswerShown || this.spent !== control) this.spend(control)
    if (!this.takesTap()) this.rest()
  }

  /** The screen says so when results go out. `control`: what lies under the finger by then. */
  submitted(control?: string): void {
    if (control) this.spend(control)
    this.rest()
  }

  /** Begins the moment that an answer has to be in sight. */
  rest(): void {
    const signal = this.rests.begin()
    const showings = new Newest()
    showings.endWith(signal)
    this.isResting = !signal.aborted
    reaction(
      () => this.isAnswerShown,
      (isShown) => {
        const showing = showings.begin()
        if (isShown) after(timeToLook, () => this.endRest(), showing)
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

  /** A busy device handles a tap late. What counts is when the finger came. */
  private takesTap(): boolean {
    const tap: { timeStamp: number } | undefined = globalThis.event
    return this.isOpen && (tap?.timeStamp ?? Infinity) >= this.openSince
  }

  private endRest(): void {
    this.rests.cancel()
    this.isResting = false
    this.openSince = performance.now()
  }

  private spend(control: string): void {
    this.spent = control
    const signal = this.spentRests.begin()
    after(restOfSubmit, () => runInAction(() => (this.spent = undefined)), signal)
  }
}
