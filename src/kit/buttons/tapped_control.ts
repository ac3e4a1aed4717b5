/** A hand that taps twice in a hurry does so in this time, and hardly moves. */
export const doubleTapTime = 600
const doubleTapWidth = 30

export type Tap = Pick<PointerEvent, 'clientX' | 'clientY' | 'timeStamp' | 'detail' | 'pointerType'>

interface Tapped {
  /** It may have gone since, with its screen. */
  readonly control: WeakRef<Element>
  readonly layer: WeakRef<Element> | undefined
  readonly x: number
  readonly y: number
  readonly time: number
}

/** The control that has acted last. */
let last: Tapped | undefined

const layerOf = (control: Element) => control.closest('.zv-layer') ?? undefined

/** Of every control that acts. */
export function noteTap(control: Element, { clientX: x, clientY: y, timeStamp: time }: Tap): void {
  const layer = layerOf(control)
  last = { control: new WeakRef(control), layer: layer && new WeakRef(layer), x, y, time }
}

/** A mouse taps twice only when the browser says so, and a key never does. */
export function canBeSecondTap({ detail, pointerType }: Tap): boolean {
  return detail > (pointerType === 'mouse' ? 1 : 0)
}

/**
 * Whether a tap is the second half of a double tap whose first half has moved this control under the
 * finger, such as the 删除 of the next row. It was not meant for it.
 */
export function isStrayTap(control: Element, tap: Tap): boolean {
  const former = last?.control.deref()
  if (!last || former === control || last.layer?.deref() !== layerOf(control)) return false
  if (!canBeSecondTap(tap)) return false
  const { x, y, time } = last
  const isNear = Math.hypot(tap.clientX - x, tap.clientY - y) < doubleTapWidth
  return isNear && tap.timeStamp - time < doubleTapTime && !(former && liesAt(former, x, y))
}

function liesAt(control: Element, x: number, y: number): boolean {
  const { left, right, top, bottom } = control.getBoundingClientRect()
  return control.isConnected && x >= left && x <= right && y >= top && y <= bottom
}
