import type { Point } from '../../board/board_geometry'
import { listenToBoard } from '../../board/board_input'
import { host } from '../../host/current_host'
import type { QorSNBInteractiveView } from './qor_snb_interactive_view'

/** Hands the pointers on a board's element to its zoom view, until the signal ends. */
export function attachGester(
  element: HTMLElement,
  view: QorSNBInteractiveView,
  isDrawing: () => boolean,
  signal: AbortSignal,
): void {
  listenToBoard(element, signal, {
    isDrawing,
    // an inserted picture that can be touched keeps its pointer
    takes: ({ target }) => !(target instanceof Element && target.closest('.qor-snb-image')),
    down: (event, point) =>
      view.down({ ...pointerOf(event, point), kind: host().pointerKind(event) }),
    move: (event, points) => {
      for (const point of points) view.move(pointerOf(event, point))
    },
    up: ({ pointerId, timeStamp }) => view.up(pointerId, timeStamp),
    cancel: ({ pointerId }) => view.up(pointerId),
    zoomBy: (factor, focal) => view.zoomBy(factor, focal),
    panBy: (x, y) => view.panBy(x, y),
  })
}

function pointerOf({ pointerId, timeStamp, width, height }: PointerEvent, point: Point) {
  return { id: pointerId, point, time: timeStamp, size: Math.max(width, height) }
}
