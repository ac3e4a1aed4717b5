import { isWithin, type Point, pointToLineSegmentDistance } from '../../board/board_geometry'
import { withFraction } from '../../common/format/with_fraction'
import { BoardUtils } from './board_utils'
import { clearingPaint, linePaint, type QorSNBPaint } from './qor_snb_paint'
import { QorSNBPath } from './qor_snb_path'

/**
 * The tool. `eraser` removes whole strokes, `circle` is a lasso that clears the ink inside it,
 * `onceSharp` draws one straight line, and with `image` touches act on the inserted pictures.
 */
export type QorSNBPainterType = 'pen' | 'eraser' | 'circle' | 'onceSharp' | 'image'

export type QorSNBSharpType = 'sharpLine' | 'sharpDottedLine'

/** What a stroke can be made again from. Every stroke is one. */
export interface QNSBPathRecord {
  readonly type: QorSNBPainterType
  readonly paint: Pick<QorSNBPaint, 'color' | 'strokeWidth'>
  /** In board coordinates. */
  readonly penPoints: readonly Point[]
  readonly sharpType?: QorSNBSharpType | undefined
}

type Fields = Pick<QNSBPathModel, 'path' | 'paint' | 'type'> &
  Partial<Pick<QNSBPathModel, 'sharpType' | 'circlePath' | 'currentPage' | 'id'>> & {
    penPoints?: readonly Point[]
  }

/** A loaded dashed line has dashes of this length, whatever its width. */
const loadedDash = 4

/** One stroke. Once finished it does not change. */
export class QNSBPathModel implements QNSBPathRecord {
  path: QorSNBPath
  paint: QorSNBPaint
  readonly type: QorSNBPainterType
  readonly sharpType: QorSNBSharpType | undefined
  /** The outline of a lasso. */
  readonly circlePath: QorSNBPath | undefined
  penPoints: Point[]
  /** When it was finished. */
  timestampInMilliseconds = 0
  /** The background image on which it began; −1 on a board without an image layout. */
  readonly currentPage: number
  /** Its number on the board; −1 when it was loaded. */
  readonly id: number

  constructor(fields: Fields) {
    this.path = fields.path
    this.paint = fields.paint
    this.type = fields.type
    this.sharpType = fields.sharpType
    this.circlePath = fields.circlePath
    this.penPoints = [...(fields.penPoints ?? [])]
    this.currentPage = fields.currentPage ?? 0
    this.id = fields.id ?? -1
  }

  /** Undefined for a record without points, or of a tool that leaves no stroke. */
  static load({ type, paint, penPoints, sharpType }: QNSBPathRecord): QNSBPathModel | undefined {
    const path = QorSNBPath.through(penPoints)
    const last = penPoints.at(-1)
    if (!path || !last) return undefined
    const ink = linePaint(paint.color, paint.strokeWidth)
    switch (type) {
      case 'pen':
        return new QNSBPathModel({ path, paint: ink, type, penPoints })
      case 'eraser':
        return new QNSBPathModel({ path, paint: clearingPaint('stroke', 20), type, penPoints })
      case 'circle':
        if (penPoints.length > 1) path.curveTowards(last, path.start)
        path.close()
        return new QNSBPathModel({ path, paint: clearingPaint('fill', 1.5), type, penPoints })
      case 'onceSharp': {
        const line = new QorSNBPath(path.start, sharpType === 'sharpDottedLine' ? loadedDash : 0)
        if (sharpType) line.lineTo(last)
        const ends = [line.start, last]
        return new QNSBPathModel({ path: line, paint: ink, type, sharpType, penPoints: ends })
      }
      default:
        return undefined
    }
  }

  /** It only takes ink away. */
  get isClearing(): boolean {
    return this.paint.blendMode === 'clear'
  }

  /** Whether it has taken away the earlier ink at a point. */
  clears(point: Point): boolean {
    if (!this.isClearing) return false
    if (this.paint.style === 'fill') return isWithin(point, this.penPoints)
    return this.isNear(point, this.paint.strokeWidth / 2)
  }

  /** Whether the line between its points comes so near. */
  isNear(point: Point, reach: number): boolean {
    return this.penPoints.some((end, index) => {
      const start = this.penPoints[index - 1]
      return start && pointToLineSegmentDistance(point, start, end) <= reach
    })
  }

  toJson() {
    return {
      id: this.id,
      path: QNSBPathModel.pathToString(this.path),
      paint: QNSBPathModel.paintToString(this.paint),
      type: this.type,
      sharpType: this.sharpType ?? 'sharpDottedLine',
      circlePath: QNSBPathModel.pathToString(this.circlePath),
      penPoints: this.penPoints.map(({ x, y }) => ({ dx: x, dy: y })),
      timestampInMilliseconds: this.timestampInMilliseconds,
    }
  }

  /** The compact form, on a board of this size. It says "pen" for every tool. */
  penToJson(width: number, height: number) {
    return {
      type: 'pen',
      path: BoardUtils.savePositionDataToString(this.penPoints, width, height),
      color: BoardUtils.colorToHex(this.paint.color),
      size: this.paint.strokeWidth,
      id: this.id,
    }
  }

  static pathToString(path: QorSNBPath | undefined): string {
    const contours = path?.contours()
    return (
      contours
        ?.map(([start, end]) => `Start Point: ${pointText(start)}, End Point: ${pointText(end)}, `)
        .join('') ?? 'null'
    )
  }

  static paintToString({ color, strokeWidth }: QorSNBPaint): string {
    return `Paint(color: ${BoardUtils.colorToHex(color)}, strokeWidth: ${withFraction(strokeWidth)})`
  }
}

function pointText({ x, y }: Point): string {
  return `(${withFraction(x)}, ${withFraction(y)})`
}
