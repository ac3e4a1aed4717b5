import { AnswerRoom } from '../board/answer_room'
import type { Point, Size } from '../board/board_geometry'
import { pageLimits, type ViewerBounds } from '../board/qor_interactive_viewer'

/** What a board on the screen measures, in logical pixels, and how far it may be zoomed. */
export interface QorStuNoteBoardFrame {
  readonly board: Size
  readonly view: Size
  /** Pixels of the screen for each logical pixel. */
  readonly pixelRatio: number
  readonly minScale: number
  readonly maxScale: number
  readonly allowScaleBelowViewport: boolean
  /** Given for an answer's pictures: what floats over the lower right corner of the view. */
  readonly floating?: Size | undefined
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

/** The zoom at which the whole board is seen, and never enlarged. */
export function containScale({ board, view }: QorStuNoteBoardFrame): number {
  return Math.min(view.width / board.width, view.height / board.height, 1)
}

export function viewerBounds(frame: QorStuNoteBoardFrame): ViewerBounds {
  const { board, view, minScale, maxScale } = frame
  if (frame.floating) return answerBounds(frame, frame.floating)
  const width = Math.max(board.width, view.width)
  const height = Math.max(board.height, view.height)
  const below = view.height - board.height < bottomMargin ? bottomMargin : 0
  const covering = Math.max(view.width / width, view.height / (height + below))
  return {
    limits: pageLimits(view, { width, height }, below),
    minScale: frame.allowScaleBelowViewport ? minScale : Math.max(minScale, covering),
    maxScale,
  }
}

function answerBounds(frame: QorStuNoteBoardFrame, floating: Size): ViewerBounds {
  const { board, view, minScale, maxScale } = frame
  const [whole, corner] = [containScale(frame), boardCorner(frame)]
  const answer = { width: board.width * whole, height: board.height * whole }
  const room = new AnswerRoom(view, answer, floating)
  return {
    limits: (scale) => {
      const [one, other] = room.limits(scale / whole)
      const toContent = ({ x, y }: Point) => ({ x: x - corner.x * scale, y: y - corner.y * scale })
      return [toContent(one), toContent(other)]
    },
    minScale: Math.min(minScale, whole),
    maxScale,
  }
}
