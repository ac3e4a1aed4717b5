/** A hand that taps twice in a hurry does so in this time, and hardly moves. */
const doubleTapTime = 600
const doubleTapWidth = 30

type Tap = Pick<PointerEvent, 'clientX' | 'clientY' | 'detail' | 'pointerType'>

/** The control that has acted last, on the layer where it lay then. */
let last: { control: Element; layer: Element | null; tap: Tap; time: number } | undefined

const layerOf = (control: Element) => control.closest('.zv-layer')

/** Of every control that acts. */
export function noteTap(control: Element, tap: Tap): void {
  last = { control, layer: layerOf(control), tap, time: performance.now() }
}

/**
 * Whether a tap is the second half of a double tap whose first half has moved this control under the
 * finger, such as the 删除 of the next row. It was not meant for it.
 */
export function isStrayTap(control: Element, tap: Tap): boolean {
  if (!last || last.control === control || last.layer !== layerOf(control)) return false
  // a mouse taps twice only when the browser says so, and a key never does
  if (tap.detail === 0 || (tap.pointerType === 'mouse' && tap.detail === 1)) return false
  const { clientX: x, clientY: y } = last.tap
  const isNear = Math.hypot(tap.clientX - x, tap.clientY - y) < doubleTapWidth
  return isNear && performance.now() - last.time < doubleTapTime && !liesAt(last.control, x, y)
}

function liesAt(control: Element, x: number, y: number): boolean {
  const { left, right, top, bottom } = control.getBoundingClientRect()
  return control.isConnected && x >= left && x <= right && y >= top && y <= bottom
}
