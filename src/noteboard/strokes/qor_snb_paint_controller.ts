import { createAtom } from 'mobx'
import {
  type Bounds,
  boundsOf,
  overlap,
  type Point,
  pointToLineSegmentDistance,
} from '../../board/board_geometry'
import { NoteBoardAction } from './note_board_action'
import { QNSBPathModel, type QNSBPathRecord } from './qnsb_path_model'

/** In board units, whatever the zoom: the eraser takes a stroke that it comes so near. */
const eraserReach = 10

/** The finished strokes of a board. They are plain data, and observers follow them as a whole. */
export class QorSNBPaintController {
  readonly actions: NoteBoardAction[] = []
  private readonly list: QNSBPathModel[] = []
  /** Nothing empties it: redo also brings back what was undone before the board was cleared. */
  private readonly revokedTraces: QNSBPathModel[] = []
  private pending = 0
  private readonly changes = createAtom('finished strokes')

  /** Oldest first. Always the same list. */
  get traces(): readonly QNSBPathModel[] {
    this.changes.reportObserved()
    return this.list
  }

  /** The strokes in the history image, and the newest ones above it, which are as sharp as drawn. */
  get layers(): { history: QNSBPathModel[]; pending: QNSBPathModel[] } {
    const border = this.traces.length - this.pending
    return { history: this.list.slice(0, border), pending: this.list.slice(border) }
  }

  addAfterEndPath(stroke: QNSBPathModel): void {
    this.list.push(stroke)
    this.actions.push(new NoteBoardAction(stroke))
    // a lasso clears only what lies in one layer with it
    this.pending = stroke.isClearing ? 0 : this.pending + 1
    this.changes.reportChanged()
  }

  /** Removes, as a whole, every stroke that the pass came near where its ink is still to be seen. */
  calculateAfterEndDeletePath(pass: QNSBPathModel): void {
    const clearing = this.list.filter(({ isClearing }) => isClearing)
    const candidates = this.list.filter(
      ({ path, isClearing }) => !isClearing && overlap(path.bounds, pass.path.bounds),
    )
    if (candidates.length === 0) return
    const eraser = inParts(pass.penPoints)
    const isHit = (stroke: QNSBPathModel) => {
      const later = clearing.filter((one) => this.isAbove(one, stroke))
      return isEraseIntersectingWithPath(eraser, stroke, later)
    }
    const hit = new Set(candidates.filter(isHit))
    this.actions.push(new NoteBoardAction([...hit].toReversed()))
    const kept = this.list.filter((stroke) => !hit.has(stroke))
    this.list.length = 0
    for (const stroke of kept) this.list.push(stroke)
    this.refreshTraces()
  }

  /** False when there was no stroke. An erasure is not taken back. */
  revokeLastPath(): boolean {
    return this.moveLast(this.list, this.revokedTraces)
  }

  resumeLastPath(): void {
    this.moveLast(this.revokedTraces, this.list)
  }

  loadTraces(records: readonly QNSBPathRecord[]): void {
    const strokes = records.flatMap((record) => QNSBPathModel.load(record) ?? [])
    for (const stroke of strokes) this.list.push(stroke)
    this.refreshTraces()
  }

  clear(): void {
    this.list.length = 0
    this.actions.length = 0
    this.refreshTraces()
  }

  /** All strokes go into the history image. */
  refreshTraces(): void {
    this.pending = 0
    this.changes.reportChanged()
  }

  private isAbove(one: QNSBPathModel, other: QNSBPathModel): boolean {
    const areNear = overlap(one.path.bounds, other.path.bounds)
    return areNear && this.list.indexOf(one) > this.list.indexOf(other)
  }

  private moveLast(from: QNSBPathModel[], to: QNSBPathModel[]): boolean {
    const stroke = from.pop()
    if (!stroke) return false
    to.push(stroke)
    this.refreshTraces()
    return true
  }
}

interface EraserPart {
  readonly points: readonly Point[]
  readonly box: Bounds
}

/** Most strokes lie far from most parts of a long pass. */
function inParts(points: readonly Point[]): EraserPart[] {
  const size = 32
  return Array.from({ length: Math.ceil(points.length / size) }, (_, index) => {
    const part = points.slice(index * size, (index + 1) * size)
    return { points: part, box: boundsOf(part) }
  })
}

/** Where one of the later strokes has cleared the line, there is nothing to hit. */
function isEraseIntersectingWithPath(
  eraser: readonly EraserPart[],
  { penPoints }: QNSBPathModel,
  later: readonly QNSBPathModel[],
): boolean {
  const { left, top, right, bottom } = boundsOf(penPoints)
  const isNearBox = (one: Bounds) =>
    Math.max(left - one.right, one.left - right, top - one.bottom, one.top - bottom) <= eraserReach
  const isInk = (point: Point) => !later.some((one) => one.clears(point))
  const isNearLine = (point: Point) =>
    penPoints.some((end, index) => {
      const start = penPoints[index - 1]
      if (!start || pointToLineSegmentDistance(point, start, end) > eraserReach) return false
      return later.length === 0 || within(eraserReach, point, start, end).some(isInk)
    })
  const isNear = (point: Point) => isNearBox(boundsOf([point])) && isNearLine(point)
  return eraser.some(({ points, box }) => isNearBox(box) && points.some(isNear))
}

/** The part of a segment that comes so near to a point, as points close together. */
function within(reach: number, point: Point, start: Point, end: Point): Point[] {
  const steps = Math.max(1, Math.ceil(Math.hypot(end.x - start.x, end.y - start.y)))
  const at = (step: number) => ({
    x: start.x + ((end.x - start.x) * step) / steps,
    y: start.y + ((end.y - start.y) * step) / steps,
  })
  return Array.from({ length: steps + 1 }, (_, step) => at(step)).filter(
    ({ x, y }) => Math.hypot(x - point.x, y - point.y) <= reach,
  )
}
