import type { Ledger } from './ledger'
import type { Box, Touch } from './witness'

// All in milliseconds, on the page's clock.

/** An answer that has not been in sight for so long takes nothing. */
const timeToSee = 400
/** The second half of a double tap comes sooner, from finger to finger, and is no second score. */
const doubleTap = 260
/** After such a rest a number that did not count may begin anew. */
const rest = 1000
/** … or when the same key comes for the third time, each time after as long as this. */
const calmly = 500
/** The page and the witness don't see an answer at quite the same moment. */
const slack = 50

/** Whether something counts. A touch in between can't be judged. */
type Ruling = 'yes' | 'no' | 'unclear'

interface Typed {
  box: Box | undefined
  digits: string
  /** Of several items, each with a score of its own. */
  isPart: boolean
  ruling: Ruling
  /** What began it may not have counted, on this answer or another. */
  isTail: boolean
}

/** Of each touch it knows what stood on the screen when the finger came, and notes what it gave. */
export class Judge {
  private readonly ledger: Ledger
  /** The most that an item is worth. */
  private readonly full: number
  /** A complete score hands itself in. */
  private readonly submitsItself: boolean
  /** The last touch that could score, or choose what is scored. */
  private last: Touch | undefined
  /** The one before. */
  private lastButOne: Touch | undefined
  private number: Typed | undefined

  constructor(ledger: Ledger, full: number, submitsItself: boolean) {
    this.ledger = ledger
    this.full = full
    this.submitsItself = submitsItself
  }

  /** What was typed here may not have counted, and then the keys wait for a rest. */
  isDeafAt(box: Box | undefined): boolean {
    const { number } = this
    return box !== undefined && number?.ruling !== 'yes' && isSameBox(number?.box, box)
  }

  /** `meaning`: the score of a touch that says none by itself. */
  hear(touches: readonly Touch[], meaning?: number): void {
    for (const touch of touches) {
      // the app was reloaded
      if (this.last && touch.time < this.last.time) this.last = this.number = undefined
      this.ledger.note(touch)
      const { control, group, isStroke } = touch
      const score = meaning ?? this.scoreOn(control)
      if (isStroke) this.draw(touch)
      else if (control.includes('提交')) this.handIn(touch)
      else if (control === '清空') this.number = undefined
      else if (group === '打分板') this.type(touch)
      else if (score !== undefined) this.score(touch, score)
      else if (control) this.choose(touch)
    }
  }

  /** What comes next is meant for that student or item, however soon. */
  private choose(touch: Touch): void {
    this.follow(touch)
    if (this.number?.ruling !== 'yes') this.number = undefined
  }

  private follow(touch: Touch): void {
    this.lastButOne = this.last
    this.last = touch
  }

  private scoreOn(control: string): number | undefined {
    if (control === '全对') return this.full
    if (control === '全错') return 0
    return /^[\d.]+$/.test(control) ? Number(control) : undefined
  }

  private draw(touch: Touch): void {
    const [picture] = touch.pictures
    if (!picture) return
    const entry = this.ledger.of(picture.address)
    const ruling = inSight(touch, picture.address)
    if (ruling !== 'no') entry.strokes.most++
    // after its score an answer may already be on its way
    if (ruling === 'yes' && entry.handIns === 0) entry.strokes.least++
  }

  private handIn(touch: Touch): void {
    for (const { address } of touch.pictures)
      if (inSight(touch, address) !== 'no') this.ledger.of(address).handIns++
  }

  private score(touch: Touch, score: number): void {
    const { last } = this
    this.follow(touch)
    const { box, group, isWhole } = touch
    if (!box?.picture) return
    const isAgain = last && isSameSpot(last, touch) && !isSameBox(last.box, box)
    // beside the answers of a list, another button may have slid under the finger
    const again = isAgain ? after(touch.time - last.time, group ? doubleTap : timeToSee) : 'yes'
    const sight = inSight(touch, box.picture)
    // what was scrolled into view just now may keep the score that it had
    if (!isWhole && box.score) this.ledger.of(box.picture).scoresOf(box.item).add(Number(box.score))
    this.give(touch, box, score, again === 'yes' ? sight : again)
  }

  private type(touch: Touch): void {
    const { number, last } = this
    const insists = this.insists(touch)
    this.follow(touch)
    const { box, control: digit } = touch
    const isPart = box?.isPart === true
    const isAgain =
      last && isSameSpot(last, touch) && after(touch.time - last.time, doubleTap) !== 'yes'
    const hasRested = !last || touch.time - last.time >= rest - slack
    const isOver = hasRested || insists !== 'no' || (number !== undefined && this.isScore(number))
    const isTail = number !== undefined && number.ruling !== 'yes' && !isOver
    if (!box?.picture || (isAgain && !isSameBox(last.box, box))) {
      // what follows belongs to it, unless it was the second half of a double tap
      this.number = { box: undefined, digits: digit, isPart, ruling: 'unclear', isTail }
      return
    }
    if (insists === 'unclear' && number && number.ruling !== 'yes' && !hasRested)
      this.ledger.of(box.picture).isBlurred = true
    const isHere = number && isSameBox(number.box, box)
    if (!isHere || (number.ruling !== 'yes' && isOver)) {
      const sight = inSight(touch, box.picture)
      const ruling = isTail && sight !== 'no' ? number.ruling : sight
      this.number = { box, digits: digit, isPart, ruling, isTail }
      // whether this begins one depends on the digits before it, here or on the answer before
      const mayBegin = isHere ? !(hasRested && this.isComplete(number.digits)) : isTail
      if (number?.box && number.ruling === 'unclear' && mayBegin)
        this.ledger.of(box.picture).isBlurred = true
    } else {
      const longer = number.digits + digit
      if (this.isComplete(number.digits) || Number(longer) > this.full) {
        // the answer is still in sight, but on its way: a number begins that is meant for the next one
        if (this.submitsItself && this.isComplete(number.digits) && !isAgain) {
          const ruling = this.ledger.of(box.picture).isBlurred ? 'unclear' : 'no'
          this.number = { box, digits: digit, isPart, ruling, isTail: false }
        }
        return
      }
      this.ledger.of(box.picture).scoresOf(box.item).delete(Number(number.digits))
      number.digits = longer
    }
    const { digits, ruling } = this.number ?? { digits: digit, ruling: 'no' }
    this.give(touch, box, Number(digits), ruling, this.isComplete(digits))
  }

  /** Whoever comes back to the same key for the third time, each time calmly, begins anew. */
  private insists(touch: Touch): Ruling {
    const { last, lastButOne } = this
    if (!last || !lastButOne || !isSameSpot(last, touch) || !isSameSpot(lastButOne, last))
      return 'no'
    return after(Math.min(touch.time - last.time, last.time - lastButOne.time), calmly)
  }

  /** Its one digit says it all, so that the next one is another score even if this did not count. */
  private isScore({ digits, isPart, isTail }: Typed): boolean {
    return !isPart && !isTail && digits.length === 1 && this.isComplete(digits)
  }

  /** No further digit can follow. */
  private isComplete(digits: string): boolean {
    return Number(digits) === 0 || Number(digits) * 10 > this.full
  }

  private give(touch: Touch, box: Box, score: number, ruling: Ruling, isWhole = true): void {
    if (ruling === 'no' || !box.picture) return
    this.ledger.of(box.picture).scoresOf(box.item).add(score)
    // a list goes out as one
    if (this.submitsItself && isWhole) this.handIn(touch)
  }
}

function inSight({ pictures }: Touch, address: string): Ruling {
  const [least, most] = pictures.find((one) => one.address === address)?.shownFor ?? [0, 0]
  const [atLeast, atMost] = [after(least, timeToSee), after(most, timeToSee)]
  return atLeast === atMost ? atLeast : 'unclear'
}

function after(passed: number, limit: number): Ruling {
  if (passed < limit - slack) return 'no'
  return passed >= limit + slack ? 'yes' : 'unclear'
}

function isSameSpot(one: Touch, other: Touch): boolean {
  return Math.hypot(one.x - other.x, one.y - other.y) < 20
}

function isSameBox(one: Box | undefined, other: Box | undefined): boolean {
  return one?.picture === other?.picture && one?.item === other?.item
}
