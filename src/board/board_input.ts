import type { Point } from './board_geometry'
import type { BoardHands } from './board_hands'

interface BoardInput {
  /** What a pointer that goes down counts as. Undefined: the board does not take it. */
  readonly kindOf: (event: PointerEvent) => string | undefined
  /** What lies on the board and keeps its touches, beside the buttons: a selector. */
  readonly things?: string
}

/** Hands a board its pointers and the wheel, with their places in its view, until the signal ends. */
export function listenToBoard(
  view: HTMLElement,
  hands: BoardHands,
  { kindOf, things }: BoardInput,
  signal: AbortSignal,
): void {
  const on = <Type extends keyof HTMLElementEventMap>(
    type: Type,
    listener: (event: HTMLElementEventMap[Type], place: (event: MouseEvent) => Point) => void,
  ) =>
    view.addEventListener(type, (event) => listener(event, placeIn(view)), {
      signal,
      passive: false,
    })
  const others = things ? `button, ${things}` : 'button'
  const isOnBoard = ({ target }: Event) => !(target instanceof Element && target.closest(others))
  on('pointerdown', (event, place) => {
    const kind = isEraser(event) ? 'eraser' : kindOf(event)
    if (!kind || !isOnBoard(event)) return
    const { pointerId: id, timeStamp: time } = event
    hands.down({ id, kind, point: place(event), size: sizeOf(event), time })
    view.setPointerCapture(id)
  })
  on('pointermove', (event, place) => {
    const events = event.getCoalescedEvents()
    const points = (events.length > 0 ? events : [event]).map(place)
    // a mouse that only passes, or whose button was released where nobody could see it
    if (event.buttons === 0) hands.cancel(event.pointerId)
    else hands.move(event.pointerId, points, event.timeStamp, sizeOf(event))
  })
  on('pointerup', (event, place) => hands.up(event.pointerId, place(event), event.timeStamp))
  on('pointercancel', ({ pointerId }) => hands.cancel(pointerId))
  on('wheel', (event, place) => {
    // the browser would magnify the whole app
    event.preventDefault()
    if (event.ctrlKey) hands.zoomBy(Math.exp(-event.deltaY / 100), place(event))
    else if (isMouseWheel(event)) hands.zoomBy(Math.exp(-event.deltaY / 200), place(event))
    else hands.panBy(-event.deltaX, -event.deltaY)
  })
  // otherwise the browser keeps the first few pixels of a finger's way to itself
  on('touchstart', (event) => {
    if (hands.isDrawing && isOnBoard(event)) event.preventDefault()
  })
  // a finger that rests on a picture would open the browser's menu, and end its stroke
  on('contextmenu', (event) => event.preventDefault())
}

function placeIn(view: HTMLElement): (event: MouseEvent) => Point {
  const { left, top } = view.getBoundingClientRect()
  return ({ clientX, clientY }) => ({ x: clientX - left, y: clientY - top })
}

export function sizeOf({ width, height }: PointerEvent): number {
  return Math.max(width, height)
}

/** A stylus that is turned round reports a button of its own. */
function isEraser({ pointerType, button }: PointerEvent): boolean {
  return pointerType === 'pen' && button === 5
}

/** A wheel turns in large whole steps, straight up or down; two fingers on a pad glide. */
function isMouseWheel({ deltaX, deltaY, deltaMode }: WheelEvent): boolean {
  const isStep = Number.isInteger(deltaY) && Math.abs(deltaY) >= 50
  return deltaX === 0 && (isStep || deltaMode !== WheelEvent.DOM_DELTA_PIXEL)
}
