import { createAtom } from 'mobx'
import type { Point } from '../../board/board_geometry'
import { QNSBPathModel, type QorSNBSharpType } from './qnsb_path_model'
import { clearingPaint } from './qor_snb_paint'
import { QorSNBPath } from './qor_snb_path'

type StrokeStart = Pick<QNSBPathModel, 'paint' | 'type' | 'id' | 'currentPage'> & {
  sharpType: QorSNBSharpType
}

/** The stroke or eraser pass under the pen. It ends with the tool that it began with. */
export class QorRTPaintController {
  private model: QNSBPathModel | undefined
  private lastPoint: Point = { x: 0, y: 0 }
  private readonly changes = createAtom('live stroke')

  /** Observers follow it as it grows. */
  get currentPathModel(): QNSBPathModel | undefined {
    this.changes.reportObserved()
    return this.model
  }

  initPathModel(start: Point, fields: StrokeStart): void {
    const { type, sharpType, paint } = fields
    const isDashed = type === 'onceSharp' ? sharpType === 'sharpDottedLine' : type !== 'pen'
    this.model = new QNSBPathModel({
      ...fields,
      path: new QorSNBPath(start, isDashed ? 3 + paint.strokeWidth : 0),
      circlePath: type === 'circle' ? new QorSNBPath(start) : undefined,
      penPoints: [start],
    })
    this.lastPoint = start
    this.changes.reportChanged()
  }

  /** A straight line follows the pen as a curve until it is released. */
  updateCurrentPath(point: Point): void {
    if (!this.model) return
    const { path, circlePath, type, penPoints } = this.model
    path.curveTowards(this.lastPoint, point)
    circlePath?.curveTowards(this.lastPoint, point)
    if (type !== 'onceSharp') penPoints.push(type === 'eraser' ? toFixed(point) : point)
    this.lastPoint = point
    this.changes.reportChanged()
  }

  /** Gives the stroke its final shape and hands it over. */
  endCurrentPath(point = this.lastPoint): QNSBPathModel | undefined {
    const { model } = this
    if (!model) return undefined
    if (model.circlePath) {
      model.path = model.circlePath.lineTo(point).close()
      model.paint = clearingPaint('fill', 0)
    } else {
      if (model.type === 'onceSharp') model.path = new QorSNBPath(model.path.start, model.path.dash)
      model.path.lineTo(point)
      // stored twice, the last point is where the curves of the loaded stroke end too
      model.penPoints.push(point)
    }
    model.timestampInMilliseconds = Date.now()
    this.clear()
    return model
  }

  clear(): void {
    this.model = undefined
    this.changes.reportChanged()
  }
}

function toFixed({ x, y }: Point): Point {
  return { x: Number(x.toFixed(2)), y: Number(y.toFixed(2)) }
}
