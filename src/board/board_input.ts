import type { Point } from './board_geometry'

export interface BoardInputHandlers {
  /** Whether a finger would draw now. */
  isDrawing(): boolean
  /** Whether the board takes this pointer. Those on its buttons never come to it. */
  takes(event: PointerEvent): boolean
  down(event: PointerEvent, point: Point): void
  /** All positions since the last call, in their order. */
  move(event: PointerEvent, points: readonly Point[]): void
  up(event: PointerEvent, point: Point): void
  /** The system has taken the pointer away. */
  cancel(event: PointerEvent): void
  /** A step of the wheel, or a pinch on a trackpad. */
  zoomBy(factor: number, focal: Point): void
  /** Two fingers on a trackpad. */
  panBy(x: number, y: number): void
}

/** Hands a board its pointers and the wheel, with their places in its view, until the signal ends. */
export function listenToBoard(
  view: HTMLElement,
  signal: AbortSignal,
  to: BoardInputHandlers,
): void {
  const on = <Type extends keyof HTMLElementEventMap>(
    type: Type,
    listener: (event: HTMLElementEventMap[Type], place: (event: MouseEvent) => Point) => void,
  ) =>
    view.addEventListener(type, (event) => listener(event, placeIn(view)), {
      signal,
      passive: false,
    })
  on('pointerdown', (event, place) => {
    if (isOnButton(event) || !to.takes(event)) return
    view.setPointerCapture(event.pointerId)
    to.down(event, place(event))
  })
  on('pointermove', (event, place) => {
    const events = event.getCoalescedEvents()
    // a mouse that only passes, or whose button was released where nobody could see it
    if (event.buttons === 0) to.cancel(event)
    else to.move(event, (events.length > 0 ? events : [event]).map(place))
  })
  on('pointerup', (event, place) => to.up(event, place(event)))
  on('pointercancel', (event) => to.cancel(event))
  on('wheel', (event, place) => {
    // the browser would magnify the whole app
    event.preventDefault()
    if (event.ctrlKey) to.zoomBy(Math.exp(-event.deltaY / 100), place(event))
    else if (isMouseWheel(event)) to.zoomBy(Math.exp(-event.deltaY / 200), place(event))
    else to.panBy(-event.deltaX, -event.deltaY)
  })
  // otherwise the browser keeps the first few pixels of a finger's way to itself
  on('touchstart', (event) => {
    if (to.isDrawing() && !isOnButton(event)) event.preventDefault()
  })
  // a finger that rests on a picture would open the browser's menu, and end its stroke
  on('contextmenu', (event) => event.preventDefault())
}

function placeIn(view: HTMLElement): (event: MouseEvent) => Point {
  const { left, top } = view.getBoundingClientRect()
  return ({ clientX, clientY }) => ({ x: clientX - left, y: clientY - top })
}

function isOnButton({ target }: Event): boolean {
  return target instanceof Element && target.closest('button') !== null
}

/** A wheel turns in large whole steps, straight up or down; two fingers on a pad glide. */
function isMouseWheel({ deltaX, deltaY, deltaMode }: WheelEvent): boolean {
  const isStep = Number.isInteger(deltaY) && Math.abs(deltaY) >= 50
  return deltaX === 0 && (isStep || deltaMode !== WheelEvent.DOM_DELTA_PIXEL)
}
