import { compareStructural, makeAutoObservable, observable, reaction, runInAction } from 'mobx'
import { after } from '../../kit/life/lifetime'
import { Newest } from '../../kit/life/newest'
import { zvNavigator } from '../../kit/navigation/zv_navigator'
import { isSameSpot, type MarkingTouch, MarkingTouches } from './marking_touches'

// All in milliseconds.

/** Nobody sees something new and means it with a tap sooner. */
const timeToLook = 400
/** A hand that has not scored for so long begins anew. */
const pause = 1000
/** A second "提交" half a second later is a habit. Whoever looks at the next answer first takes longer. */
const submitGap = 600
/** A finger that is back on its key sooner has tapped twice. Later, the same score is meant once more. */
const doubleTapTime = 260

/** What a score falls on. All read observable values, and what they give is compared by identity. */
export interface MarkingAim {
  /** No request is under way. */
  readonly isReady: () => boolean
  /**
   * The answer that is to be seen: something else for another one, and for the same when it was loaded
   * anew. Of several in a list, the id of the selected one. Undefined: none, or not all of it yet.
   */
  readonly answer: () => unknown
  /** The item of the answer, or the student in the list, that gets the next score. */
  readonly item?: () => unknown
  /** The answer takes several scores, which are given in one go. Those of a list are read one by one. */
  readonly hasSeveral?: () => boolean
}

interface MarkingControl {
  /**
   * `part`: more may follow until the score is complete. `whole`: it says itself what it scores,
   * whatever was given before. Otherwise it is a score, or the end of one.
   */
  act?: 'part' | 'whole' | undefined
  /** Of several answers in a list, the one that it scores. */
  answerId?: unknown
  /** What has to be in view, under the name given to `setView`. Absent: the answer. Null: nothing. */
  view?: unknown
  /** Since when it has its value. */
  since?: number | undefined
}

/**
 * What a tap hits has to have been there. Everything that scores, submits or draws asks here, and is
 * judged by the moment at which the finger came:
 * - Nothing counts until the answer has been in sight for a moment, however it has come.
 * - After a score has moved on to the next item or student, the second half of a double tap is none,
 *   nor is a tap on a button that has only just slid under the finger.
 * - The digits of a number, and the scores of several items, are given in one go: when one of them did
 *   not count, what is left would be another score. It does not count until the hand has paused, or
 *   comes back to the same key again and again.
 */
export class MarkingGate {
  /** The answer under work, and when it has come into sight. */
  private shown: unknown = undefined
  private shownAt = -Infinity
  /** Each answer of a list that is to be seen, and since when. */
  private readonly pictures = observable.map<unknown, number>()
  /** When each of them, or what scores it, has been scrolled into view. */
  private readonly views = observable.map<unknown, number>()
  /** Until then the hand may go on with something that did not count. */
  private beginsFrom = -Infinity
  /** Until then it may mean to submit that, or the answer before. */
  private submitsFrom = -Infinity
  /** Follows the clock to each of these moments. */
  private now = -Infinity
  private wasRefused = false
  private wasSubmitRefused = false
  /**
   * The last touch that counted, and, if it has moved on to something else, when its finger came. Its
   * `time` goes on with each further tap of a trembling finger.
   */
  private last: (MarkingTouch & { movedAt: number | undefined }) | undefined = undefined
  private readonly touches = new MarkingTouches()
  private readonly aim: MarkingAim

  constructor(aim: MarkingAim) {
    this.aim = aim
    makeAutoObservable<MarkingGate, 'shown' | 'last' | 'touches' | 'aim'>(this, {
      shown: false,
      last: false,
      touches: false,
      aim: false,
    })
  }

  /** Watches what is in sight, until the screen ends. */
  endWith(signal: AbortSignal): void {
    this.touches.listen(signal)
    reaction(
      () => this.aim.answer(),
      (answer) => this.notice(answer),
      { signal, fireImmediately: true },
    )
    // a sheet or an alert lay over it
    reaction(
      () => zvNavigator.top,
      () => this.appear(),
      { signal },
    )
    const timers = new Newest()
    timers.endWith(signal)
    reaction(
      () => this.moments,
      (moments) => this.follow(moments, timers.begin()),
      { signal, fireImmediately: true, equals: compareStructural },
    )
    reaction(
      () => [this.isOpen, this.takesSubmit],
      () => this.forgive(),
      { signal, equals: compareStructural },
    )
  }

  /** There is an answer with its picture, and no request is under way. */
  get isAnswerShown(): boolean {
    return this.aim.isReady() && this.aim.answer() !== undefined
  }

  /** Whether a score would count. */
  get isOpen(): boolean {
    const isSeen = this.isAnswerShown && this.now >= this.seenFrom(this.aim.answer())
    return isSeen && this.now >= this.beginsFrom
  }

  /** A touch would do nothing yet. Whoever was scrolled away is brought back by it. */
  get isResting(): boolean {
    const isAway = this.isAnswerShown && this.seenFrom(this.aim.answer()) === Infinity
    return !this.isOpen && !isAway
  }

  /** Whether a score would count for a control that scores one answer of a list, whichever is selected. */
  isOpenFor({ answerId, view }: MarkingControl): boolean {
    return this.aim.isReady() && this.now >= this.seenFrom(answerId, view)
  }

  /** Whether "提交" would. */
  get takesSubmit(): boolean {
    const seenFrom = this.seenFrom(this.aim.answer(), null)
    return this.isAnswerShown && this.now >= Math.max(seenFrom, this.submitsFrom)
  }

  /** A touch did not count. Until the next one would, everything that scores is faint. */
  get isRefusing(): boolean {
    return this.wasRefused && !this.isOpen
  }

  get isRefusingSubmit(): boolean {
    return this.isRefusing || (this.wasSubmitRefused && !this.takesSubmit)
  }

  /** Gives a score, if the tap counts. */
  tap(act: () => void, control: MarkingControl = {}): void {
    if (this.takesScore(control)) this.move(act)
  }

  /** For what can't hand over its act: whether a touch may score now. */
  takesScore({ act, answerId, view, since = -Infinity }: MarkingControl = {}): boolean {
    const touch = this.touches.current()
    const mayBeRest = act !== 'whole' && touch.time < this.beginsFrom
    const isRest = mayBeRest && !this.touches.isInsistent(touch)
    const isThere = this.hasSeen(touch, answerId, view) && touch.time >= since + timeToLook
    if (!isThere || isRest || this.isSecondTap(touch)) {
      const hasRest = act === 'part' || (!act && this.aim.hasSeveral?.() === true)
      this.refuseScore(touch, isRest || hasRest)
      return false
    }
    this.wasRefused = false
    this.beginsFrom = this.submitsFrom = -Infinity
    return true
  }

  /** Submits what is there, if the tap counts. */
  tapSubmit(act: () => void): void {
    const touch = this.touches.current()
    const isMeant = touch.time >= this.submitsFrom && !this.isSecondTap(touch)
    if (isMeant && this.hasSeen(touch, this.aim.answer(), null)) this.move(act)
    else this.miss()
  }

  /** "提交" was touched and does nothing, or not yet. */
  miss(): void {
    // handled late, it may count by now
    this.wasSubmitRefused = !this.takesSubmit
  }

  /** For strokes and tools, which change the answer and give no score. A stroke asks as it begins. */
  takesTouch(): boolean {
    const isTaken = this.hasSeen(this.touches.current())
    if (!isTaken) this.wasRefused = !this.isOpen
    return isTaken
  }

  /** The teacher chooses the item, or the student, that gets the next score. */
  choose(act: () => void): void {
    if (this.isSecondTap(this.touches.current())) return
    this.move(act)
    this.beginsFrom = -Infinity
  }

  /** Whether the teacher has just tapped something in this view. */
  wasTapped(view: Element): boolean {
    return this.touches.wasIn(view)
  }

  /** The teacher chooses what the next taps on the answer do. No answer has changed: it always holds. */
  pick(act: () => void, since = -Infinity): void {
    if (this.touches.current().time >= since + timeToLook) act()
  }

  /** Of several answers in a list, each tells whether its picture is to be seen. */
  setPicture(answerId: unknown, isShown: boolean): void {
    if (isShown) {
      this.pictures.set(answerId, performance.now())
      this.restSubmit()
    } else this.pictures.delete(answerId)
  }

  /**
   * Of what a list holds, how much is in view. What was there for a moment has been seen, until it is
   * scrolled away.
   */
  setView(view: unknown, part: number | undefined): void {
    if (part === undefined) {
      this.views.delete(view)
      return
    }
    const now = performance.now()
    const since = this.views.get(view) ?? Infinity
    const wasSeen = now >= since + timeToLook
    const isAway = part < 0.25
    // told again while it still glides into place, it is no newer
    if (!wasSeen || isAway) this.views.set(view, part > 0.5 ? Math.min(since, now) : Infinity)
    // the next touch that does not count is to bring it back again
    if (isAway && view === this.aim.answer()) this.wasRefused = false
  }

  hasPicture(answerId: unknown): boolean {
    return this.pictures.has(answerId)
  }

  /** Whether a touch that scores the whole list, in view or not, may score this one. */
  takesScoreOf(answerId: unknown): boolean {
    const since = this.pictures.get(answerId) ?? Infinity
    return this.touches.current().time >= since + timeToLook
  }

  private get moments(): number[] {
    const shown = [this.shownAt, ...this.pictures.values(), ...this.views.values()]
    return [this.beginsFrom, this.submitsFrom, ...shown.map((since) => since + timeToLook)]
  }

  private seenFrom(answer: unknown, view = answer): number {
    const [loadedAt, viewedAt] = [this.pictures.get(answer), this.views.get(view)]
    return Math.max(loadedAt ?? -Infinity, viewedAt ?? -Infinity, this.shownAt) + timeToLook
  }

  private hasSeen({ time }: MarkingTouch, answer = this.aim.answer(), view = answer): boolean {
    return this.aim.isReady() && answer !== undefined && time >= this.seenFrom(answer, view)
  }

  /** The first has moved on to something else. */
  private isSecondTap(touch: MarkingTouch): boolean {
    const { last } = this
    if (last?.movedAt === undefined || !isSameSpot(last, touch)) return false
    const hasSlid = last.button !== touch.button
    return touch.time < (hasSlid ? last.movedAt + timeToLook : last.time + doubleTapTime)
  }

  private move(act: () => void): void {
    const touch = this.touches.current()
    const before = this.aim.item?.()
    act()
    const hasMoved = this.aim.item?.() !== before
    this.last = { ...touch, movedAt: hasMoved ? touch.time : undefined }
  }

  /** `hasRest`: what the hand gives next may belong to it. */
  private refuseScore(touch: MarkingTouch, hasRest: boolean): void {
    const last = this.last && isSameSpot(this.last, touch) ? this.last : undefined
    // a tap elsewhere lay between: the next one here is no second half
    this.last = last
    if (last && touch.time - last.time < doubleTapTime) {
      // so that a third tap is none either
      this.last = { ...last, time: touch.time }
    } else {
      this.submitsFrom = touch.time + pause
      if (hasRest) this.beginsFrom = touch.time + pause
    }
    this.wasRefused = !this.isOpen
  }

  private forgive(): void {
    if (this.isOpen) this.wasRefused = false
    if (this.takesSubmit) this.wasSubmitRefused = false
  }

  private notice(answer: unknown): void {
    // an item may have a picture of its own, and those of a list have told of themselves
    const isKnown = answer === this.shown || this.pictures.has(answer)
    if (answer === undefined || isKnown) return
    this.shown = answer
    this.appear()
    this.restSubmit()
  }

  private appear(): void {
    this.shownAt = performance.now()
  }

  /** It comes after the touch that has led to the answer. */
  private restSubmit(): void {
    this.submitsFrom = this.touches.lastTime + submitGap
  }

  private follow(moments: readonly number[], signal: AbortSignal): void {
    this.now = performance.now()
    for (const moment of moments) {
      if (moment <= this.now || moment === Infinity) continue
      const pass = () => runInAction(() => (this.now = Math.max(moment, performance.now())))
      after(moment - this.now, pass, signal)
    }
  }
}
