import type { Point, Size } from '../board/board_geometry'
import type { ViewerBounds } from '../board/qor_interactive_viewer'

/** What a board on the screen measures, in logical pixels, and how far it may be zoomed. */
export interface QorStuNoteBoardFrame {
  readonly board: Size
  readonly view: Size
  /** Pixels of the screen for each logical pixel. */
  readonly pixelRatio: number
  readonly minScale: number
  readonly maxScale: number
  readonly allowScaleBelowViewport: boolean
}

/** The room below a board that fills its view, so that its last lines can be reached. */
const bottomMargin = 30

/** Where the board lies in the zoomed content: in the middle of a larger view. */
export function boardCorner({ board, view }: QorStuNoteBoardFrame): Point {
  return {
    x: Math.max(view.width - board.width, 0) / 2,
    y: Math.max(view.height - board.height, 0) / 2,
  }
}

export function viewerBounds(frame: QorStuNoteBoardFrame): ViewerBounds {
  const { board, view, minScale, maxScale } = frame
  const width = Math.max(board.width, view.width)
  const height = Math.max(board.height, view.height)
  const below = view.height - board.height < bottomMargin ? bottomMargin : 0
  const covering = Math.max(view.width / width, view.height / (height + below))
  return {
    view,
    content: { width, height },
    margin: { x: 0, y: 0 },
    below,
    minScale: frame.allowScaleBelowViewport ? minScale : Math.max(minScale, covering),
    maxScale,
  }
}
