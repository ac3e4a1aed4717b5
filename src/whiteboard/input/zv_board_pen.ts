import type { Point } from '../../board/board_geometry'
import type { ZVBoardImageModel } from '../zv_board_image_model'

export type PointerKind = 'pen' | 'touch' | 'mouse'

/** Where a stroke lies: its image, and the way from a point of the view to the image's pixels. */
export interface PenPaper {
  readonly image: ZVBoardImageModel
  readonly toImage: (point: Point) => Point
}

export interface PenHandlers {
  paperAt: (point: Point) => PenPaper | undefined
  onUpdate: () => void
  /** The stroke is over. What is left of it has to be kept. */
  onEnd: (image: ZVBoardImageModel) => void
}

interface Pointer {
  readonly id: number
  readonly kind: PointerKind
  /** Where it touched. Absent: its next position begins a stroke. */
  readonly point?: Point
  /** The only image that it may draw on. */
  readonly image?: ZVBoardImageModel
}

/** In milliseconds: fingers that land so close together are a pinch or a palm. */
const together = 150

/**
 * One pointer draws at a time: the first that moves. A hand that lies on the glass draws nothing
 * while a stylus is there, never keeps the stylus from drawing, and leaves no line when it comes.
 */
export class ZVBoardPen {
  private readonly handlers: PenHandlers
  /** They touch and have not moved. */
  private waiting: Pointer[] = []
  /** When each finger on the glass has landed. */
  private readonly landed = new Map<number, number>()
  private drawing: (Pointer & { readonly paper: PenPaper }) | undefined

  constructor(handlers: PenHandlers) {
    this.handlers = handlers
  }

  down(pointer: Pointer, time: number): void {
    if (pointer.kind === 'touch' && this.landsWithOthers(pointer.id, time)) return
    if (pointer.kind === 'pen' && this.drawing?.kind !== 'pen') {
      if (this.drawing?.kind === 'touch') this.withdraw()
      else this.end()
      this.waiting = []
    }
    const isFree = !this.drawing && this.waiting.every(({ kind }) => kind !== 'pen')
    if (isFree) this.waiting.push(pointer)
  }

  /** All positions since the last call, in their order. */
  move(id: number, points: readonly Point[]): void {
    if (!this.drawing) this.begin(id, points)
    if (this.drawing?.id !== id) return
    const { image, toImage } = this.drawing.paper
    for (const point of points) image.penMove(toImage(point))
    this.handlers.onUpdate()
  }

  /** The pointer was lifted, or taken away by the system: what it has drawn stays. */
  up(id: number): void {
    if (this.drawing?.id === id) this.end()
    this.landed.delete(id)
    this.waiting = this.waiting.filter((pointer) => pointer.id !== id)
  }

  /** The images have moved under the pen: it goes on with a new stroke. */
  interrupt(): void {
    if (!this.drawing) return
    const { id, kind, paper } = this.drawing
    this.end()
    this.waiting = [{ id, kind, image: paper.image }]
  }

  /** Then none of them draws. A finger that comes later takes nothing away. */
  private landsWithOthers(id: number, time: number): boolean {
    const others = [...this.landed].filter(([, at]) => time - at <= together).map(([one]) => one)
    this.landed.set(id, time)
    if (this.drawing && others.includes(this.drawing.id)) this.withdraw()
    this.waiting = this.waiting.filter((pointer) => !others.includes(pointer.id))
    return others.length > 0
  }

  private withdraw(): void {
    this.drawing?.paper.image.penCancel()
    this.end()
  }

  private begin(id: number, points: readonly Point[]): void {
    const pointer = this.waiting.find((one) => one.id === id)
    const start = pointer?.point ?? points[0]
    if (!pointer || !start || (pointer.point && !hasMoved(points, pointer.point))) return
    const paper = this.handlers.paperAt(start)
    if (!paper || (pointer.image ?? paper.image) !== paper.image) return
    this.drawing = { ...pointer, paper }
    this.waiting = []
    paper.image.penDown(paper.toImage(start))
  }

  private end(): void {
    const image = this.drawing?.paper.image
    this.drawing = undefined
    if (image) this.handlers.onEnd(image)
  }
}

/** A browser also reports that a finger lies flatter than before. */
function hasMoved(points: readonly Point[], { x, y }: Point): boolean {
  return points.some((point) => point.x !== x || point.y !== y)
}
