import type { Point } from '../../board/board_geometry'
import type { BoardStrokes, BoardTouch } from '../../board/board_hands'
import type { ZVBoardImageModel } from '../zv_board_image_model'

/** Where a stroke lies: its image, and the way from a point of the view to the image's pixels. */
export interface PenPaper {
  readonly image: ZVBoardImageModel
  readonly toImage: (point: Point) => Point
}

interface PenHandlers {
  paperAt: (point: Point) => PenPaper | undefined
  onUpdate: () => void
  /** The stroke is over. What is left of it has to be kept. */
  onEnd: (image: ZVBoardImageModel) => void
  /** With a pointer that does not draw. */
  onTap: (point: Point) => void
}

/** Puts the way of a pointer on the image on which it began. */
export class ZVBoardPen implements BoardStrokes {
  private readonly handlers: PenHandlers
  private paper: PenPaper | undefined

  constructor(handlers: PenHandlers) {
    this.handlers = handlers
  }

  begin({ start, after }: BoardTouch): boolean {
    const paper = this.handlers.paperAt(start)
    if (!paper || (after === 'stroke' && paper.image !== this.paper?.image)) return false
    this.paper = paper
    paper.image.penDown(paper.toImage(start))
    return true
  }

  draw(points: readonly Point[]): void {
    if (!this.paper) return
    const { image, toImage } = this.paper
    for (const point of points) image.penMove(toImage(point))
    this.handlers.onUpdate()
  }

  end(): void {
    if (this.paper) this.handlers.onEnd(this.paper.image)
  }

  withdraw(): void {
    this.paper?.image.penCancel()
    this.end()
  }

  tap({ start }: BoardTouch, draws: boolean): void {
    if (!draws) this.handlers.onTap(start)
  }
}
