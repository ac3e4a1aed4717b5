import { createAtom } from 'mobx'
import {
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
    this.pending = stroke.paint.blendMode === 'clear' ? 0 : this.pending + 1
    this.changes.reportChanged()
  }

  /** Removes, as a whole, every stroke that the pass came near. */
  calculateAfterEndDeletePath(pass: QNSBPathModel): void {
    const candidates = this.list.filter(({ path }) => overlap(path.bounds, pass.path.bounds))
    if (candidates.length === 0) return
    const hit = new Set(
      candidates.filter((one) => isEraseIntersectingWithPath(pass.penPoints, one)),
    )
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

  private moveLast(from: QNSBPathModel[], to: QNSBPathModel[]): boolean {
    const stroke = from.pop()
    if (!stroke) return false
    to.push(stroke)
    this.refreshTraces()
    return true
  }
}

function isEraseIntersectingWithPath(eraser: readonly Point[], stroke: QNSBPathModel): boolean {
  const { left, top, right, bottom } = boundsOf(stroke.penPoints)
  const isNearBox = ({ x, y }: Point) =>
    Math.max(left - x, x - right, top - y, y - bottom) <= eraserReach
  const isNearLine = (point: Point) =>
    stroke.penPoints.some((end, index) => {
      const start = stroke.penPoints[index - 1]
      return start && pointToLineSegmentDistance(point, start, end) <= eraserReach
    })
  return eraser.some((point) => isNearBox(point) && isNearLine(point))
}
