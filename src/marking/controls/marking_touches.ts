/** A finger on the screen: where and when it came, and the button that it has hit. */
export interface MarkingTouch {
  readonly id: number | undefined
  readonly x: number
  readonly y: number
  /** A busy device handles touches late. What counts is when the finger came. */
  readonly time: number
  readonly button: Element | null
}

/** As many fingers may be on the screen at once. */
const mostFingers = 10
/** In logical pixels: a finger that comes back hardly moves. */
const spotWidth = 20
/** In milliseconds: a hand that taps no faster looks what its taps do. */
const calmly = 500

/** Knows of each finger when it came, since a button only hears when it is lifted. */
export class MarkingTouches {
  private all: readonly MarkingTouch[] = []

  listen(signal: AbortSignal): void {
    const note = (event: PointerEvent) => void this.note(event)
    globalThis.addEventListener?.('pointerdown', note, { capture: true, signal })
  }

  /** The one that is being handled. Without a finger: a key was pressed, now. */
  current(): MarkingTouch {
    const event = globalThis.event as PointerEvent | undefined
    const known = event && event.pointerId > 0 && this.all.findLast(isOf(event))
    return known || this.note(event)
  }

  /** When the screen was touched last, wherever. */
  get lastTime(): number {
    return this.all.at(-1)?.time ?? -Infinity
  }

  /** Whether the last touch has hit a button in this view. */
  wasIn(view: Element): boolean {
    return view.contains(this.all.at(-1)?.button ?? null)
  }

  /** It has come to the same key for the third time, each time calmly: it means that one. */
  isInsistent(touch: MarkingTouch): boolean {
    const before = this.all.slice(0, this.all.indexOf(touch)).slice(-2)
    const isAgain = (one: MarkingTouch, at: number) => {
      const next = before[at + 1] ?? touch
      return isSameSpot(one, next) && next.time - one.time >= calmly
    }
    return before.length === 2 && before.every(isAgain)
  }

  private note(event: PointerEvent | undefined): MarkingTouch {
    const touch = touchOf(event)
    this.all = [...this.all.slice(1 - mostFingers), touch]
    return touch
  }
}

function isOf({ pointerId }: PointerEvent) {
  return ({ id }: MarkingTouch) => id === pointerId
}

export function isSameSpot(one: MarkingTouch, other: MarkingTouch): boolean {
  const isSameButton = one.button !== null && one.button === other.button
  return isSameButton || Math.hypot(one.x - other.x, one.y - other.y) < spotWidth
}

function touchOf(event: PointerEvent | undefined): MarkingTouch {
  const { pointerId: id, clientX: x = NaN, clientY: y = NaN, target } = event ?? {}
  const time = event?.timeStamp ?? performance.now()
  const button = globalThis.Element && target instanceof Element ? target.closest('button') : null
  return { id, x, y, time, button }
}
