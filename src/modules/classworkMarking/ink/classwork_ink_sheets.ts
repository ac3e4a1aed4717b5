import { compareStructural } from 'mobx'
import { type Point, type Size, stackImages } from '../../../board/board_geometry'
import { unsignedAddress } from '../../../common/media/unsigned_address'
import type { QorJsonMap } from '../../../json/qor_json'
import { kind } from '../../../json/qor_model'
import { BoardUtils } from '../../../noteboard/strokes/board_utils'
import { PathConverterUtils } from '../../../noteboard/strokes/path_converter_utils'
import type {
  QNSBPathRecord,
  QorSNBPainterType,
  QorSNBSharpType,
} from '../../../noteboard/strokes/qnsb_path_model'
import { ClassworkInkDocument, imageIndexOf, pointsOf, strokeKey } from './classwork_ink_document'

const typeTexts: Record<QorSNBPainterType, string> = {
  pen: 'LINE',
  onceSharp: 'onceSharp',
  eraser: 'eraser',
  circle: 'circle',
  image: 'image',
}
const sharpTexts = { sharpLine: 'SHARPLINE', sharpDottedLine: 'SHARPDOTTEDLINE' }

const tools = new Map<unknown, QorSNBPainterType>([
  ['onceSharp', 'onceSharp'],
  ['onceSharpLine', 'onceSharp'],
  ['onceSharpDotLine', 'onceSharp'],
  ['eraser', 'eraser'],
  ['circle', 'circle'],
])
/** By a stroke's "sharpType", or else by its "type". */
const lineStyles = new Map<unknown, QorSNBSharpType>([
  ['SHARPLINE', 'sharpLine'],
  ['SHARPDOTTEDLINE', 'sharpDottedLine'],
  ['onceSharpLine', 'sharpLine'],
  ['onceSharpDotLine', 'sharpDottedLine'],
])

/** An answer's pictures as they lie on the board, and the way between its strokes and a document. */
export class ClassworkInkSheets {
  /** Of all pictures together. A unit of the board is a pixel of a picture. */
  readonly size: Size
  private readonly imageUrls: readonly string[]
  private readonly sheets: (Point & Size)[]
  /** A finished stroke is written once. */
  private written = new WeakMap<QNSBPathRecord, QorJsonMap[]>()
  /** The addresses of the ink that the server has, and its strokes. */
  private inkUrls: readonly string[] = []
  private submitted: ReadonlySet<string> = new Set()

  constructor(imageUrls: readonly string[], sizes: readonly Size[], isHorizontal: boolean) {
    const { corners, ...size } = stackImages(sizes, isHorizontal ? 'horizontal' : 'vertical')
    this.size = size
    this.imageUrls = imageUrls
    this.sheets = sizes.map((one, index) => ({ x: 0, y: 0, ...corners[index], ...one }))
  }

  capture(strokes: readonly QNSBPathRecord[]): ClassworkInkDocument {
    return new ClassworkInkDocument({
      imageUrls: this.imageUrls,
      sizes: this.sheets.map(({ width: w, height: h }) => ({ w, h, inkUrls: [...this.inkUrls] })),
      histories: strokes.flatMap((stroke) => {
        const records = this.written.get(stroke) ?? this.write(stroke)
        this.written.set(stroke, records)
        return records
      }),
    })
  }

  /** From now on strokes are drawn over this ink, which the server has at these addresses. */
  drawOver(inkUrls: readonly string[], ink: ClassworkInkDocument | undefined): void {
    const strokes = ink?.histories.filter(({ isSubmitted }) => isSubmitted) ?? []
    this.inkUrls = inkUrls.map(unsignedAddress)
    this.submitted = new Set(strokes.map(strokeKey))
    this.written = new WeakMap()
  }

  /** The strokes that lie on these pictures and can be read. */
  restorePaths({ identities, histories }: ClassworkInkDocument): QNSBPathRecord[] {
    const own = this.imageUrls.map(ClassworkInkDocument.imageIdentity)
    // by their place in an equal list, since one picture may be there twice
    const corners = compareStructural(own, identities)
      ? this.sheets
      : identities.map((identity) => this.sheets[own.indexOf(identity)])
    return histories.flatMap((record) => {
      const corner = corners[imageIndexOf(record)]
      return (corner && read(record, corner)) ?? []
    })
  }

  /** Nothing for a stroke that begins on no picture. */
  private write({ type, paint, sharpType, penPoints }: QNSBPathRecord): QorJsonMap[] {
    const [first] = penPoints
    const imageIndex = this.sheets.findIndex((sheet) => first && contains(sheet, first))
    const corner = this.sheets[imageIndex]
    if (!corner) return []
    const record: QorJsonMap = {
      imageIndex,
      type: typeTexts[type],
      color: BoardUtils.colorToHex(paint.color),
      width: paint.strokeWidth,
      ...(sharpType && { sharpType: sharpTexts[sharpType] }),
      points: penPoints.map(({ x, y }) => [short(x - corner.x), short(y - corner.y)]),
    }
    return [this.submitted.has(strokeKey(record)) ? { ...record, isSubmitted: true } : record]
  }
}

function contains(sheet: Point & Size, { x, y }: Point): boolean {
  return x >= sheet.x && y >= sheet.y && x < sheet.x + sheet.width && y < sheet.y + sheet.height
}

/** Hundredths of a pixel are enough. Cut, not rounded: a point stays on its picture. */
function short(coordinate: number): number {
  return Math.trunc(coordinate * 100 + 1e-6) / 100
}

function read(record: QorJsonMap, corner: Point): QNSBPathRecord | undefined {
  const penPoints = pointsOf(record)?.map(([x, y]) => ({ x: corner.x + x, y: corner.y + y }))
  const color = colorOf(kind.lenient.text(record.color ?? 'FFCB1A1A'))
  if (!penPoints?.length || color === undefined) return undefined
  return {
    type: tools.get(record.type) ?? 'pen',
    sharpType: lineStyles.get(record.sharpType) ?? lineStyles.get(record.type),
    paint: { color, strokeWidth: kind.lenient.number(record.width) ?? 2 },
    penPoints,
  }
}

function colorOf(text: string): number | undefined {
  try {
    return PathConverterUtils.hexToColor(text)
  } catch {
    return undefined
  }
}
