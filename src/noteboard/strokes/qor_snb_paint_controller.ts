import { createAtom } from 'mobx'
import {
  type Bounds,
  boundsOf,
  overlap,
  type Point,
  pointToLineSegmentDistance,
  stepsTo,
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
    const candidates = this.list.filter(({ isClearing }) => !isClearing)
    const eraser = inParts(pass.penPoints)
    const isHit = (stroke: QNSBPathModel) => {
      const near = pointsNear(eraser, boundsOf(stroke.penPoints))
      if (near.length === 0) return false
      const later = clearing.filter((one) => this.isAbove(one, stroke))
      return isEraseIntersectingWithPath(near, inkOf(stroke, later))
    }
    const hit = new Set(candidates.filter(isHit))
    const isMet = ({ path }: QNSBPathModel) => overlap(path.bounds, pass.path.bounds)
    if (hit.size === 0 && !candidates.some(isMet)) return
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

function pointsNear(eraser: readonly EraserPart[], { left, top, right, bottom }: Bounds): Point[] {
  const isNear = (one: Bounds) =>
    Math.max(left - one.right, one.left - right, top - one.bottom, one.top - bottom) <= eraserReach
  return eraser
    .filter(({ box }) => isNear(box))
    .flatMap(({ points }) => points.filter((point) => isNear(boundsOf([point]))))
}

type Line = readonly [start: Point, end: Point]

/** What is to be seen of a stroke after later ones have cleared parts of it. */
function inkOf({ penPoints }: QNSBPathModel, later: readonly QNSBPathModel[]): Line[] {
  if (later.length === 0) {
    return penPoints.slice(1).map((end, index) => [penPoints[index] ?? end, end])
  }
  return pointsAlong(penPoints)
    .filter((point) => !later.some((one) => one.clears(point)))
    .map((point) => [point, point])
}

/** About as far apart as a line is wide, however close its own points lie. */
function pointsAlong([first, ...others]: readonly Point[]): Point[] {
  if (!first || others.length === 0) return []
  const spacing = 2
  const points = [first]
  let last = first
  for (const end of others) {
    if (Math.hypot(end.x - last.x, end.y - last.y) < spacing) continue
    for (const point of stepsTo(end, last, spacing)) points.push(point)
    last = end
  }
  return points
}

function isEraseIntersectingWithPath(eraser: readonly Point[], ink: readonly Line[]): boolean {
  return eraser.some((point) =>
    ink.some(([start, end]) => pointToLineSegmentDistance(point, start, end) <= eraserReach),
  )
}
