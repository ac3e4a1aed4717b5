/*
 * Paints a board as its view shows it into a canvas of another size, centred and clipped to the
 * view. What lies below the ink comes first, then the ink, then what lies above it.
 */
import type { Size } from '../../board/board_geometry'
import type { ViewerPlace } from '../../board/qor_interactive_viewer'
import { boardCorner, type QorStuNoteBoardFrame } from '../qor_stu_note_board_frame'
import { type BoardContent, paintAboveInk, paintBelowInk } from './qor_snb_screenshot'

interface ShownBoard {
  readonly content: BoardContent
  readonly frame: QorStuNoteBoardFrame
  readonly place: ViewerPlace
  readonly paintInk: (context: CanvasRenderingContext2D) => void
}

/** What a board shows, as large as fits into the middle of a canvas. */
export function paintView(context: CanvasRenderingContext2D, shown: ShownBoard): void {
  const { content, frame, place, paintInk } = shown
  const { board, view } = frame
  const { width, height } = context.canvas
  // The tighter side decides: a view of 1000 by 800 in a canvas of 1920 by 1080 gives 1.35, with
  // 285 pixels left free on either side.
  const fitting = Math.min(width / view.width, height / view.height)
  // ink in its own size is sharp, and copied ten times as fast
  const part = fitting > 1 && fitting < 1.05 ? 1 : fitting
  context.save()
  context.translate(
    Math.round((width - view.width * part) / 2),
    Math.round((height - view.height * part) / 2),
  )
  context.scale(part, part)
  clipInside(context, view)
  // Goes from view to board units and back for each layer. The ink is painted outside it, in view
  // units, since zoom and position are already in it.
  const onBoard = (paint: () => void) => {
    const corner = boardCorner(frame)
    context.save()
    context.translate(place.x, place.y)
    context.scale(place.scale, place.scale)
    context.translate(corner.x, corner.y)
    clipInside(context, board)
    paint()
    context.restore()
  }
  onBoard(() => paintBelowInk(context, content, frame))
  paintInk(context)
  onBoard(() => paintAboveInk(context, content))
  context.restore()
}

function clipInside(context: CanvasRenderingContext2D, { width, height }: Size): void {
  context.beginPath()
  context.rect(0, 0, width, height)
  context.clip()
}
