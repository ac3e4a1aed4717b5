import type { Point } from '../board/board_geometry'
import { withFraction } from '../common/format/with_fraction'
import type { QorJsonValue } from '../json/qor_json'
import { kind, qorModel } from '../json/qor_model'
import type { ZVBoardImageModel } from './zv_board_image_model'
import { ZVBoardLineTrace } from './zv_board_line_trace'

export interface StrokeFileImage {
  url: string
  width: number
  height: number
}

const coordinate = kind.required(kind.real)
const Line = qorModel({
  imageIndex: kind.required(kind.int),
  points: kind.required(kind.whole(pointOf)),
})
const StrokeFile = qorModel({ histories: kind.required(kind.whole(kind.required(kind.map))) })

/** The document in object storage that keeps the strokes of a marked answer. */
export class ZVStrokeFile {
  /**
   * Undefined when nothing was drawn. Exams write the sizes with a fraction (1200.0), homework as
   * whole numbers.
   */
  static write(
    images: readonly ZVBoardImageModel[],
    scans: readonly StrokeFileImage[],
    sizes: 'fraction' | 'whole',
  ): string | undefined {
    const histories = images.flatMap(historiesOf)
    if (histories.length === 0) return undefined
    const number = sizes === 'fraction' ? withFraction : Math.trunc
    const texts = scans.map(({ width, height }) => `{"w":${number(width)},"h":${number(height)}}`)
    const urls = scans.map(({ url }) => url)
    return `{"histories":${JSON.stringify(histories)},"imageUrls":${JSON.stringify(urls)},"sizes":[${texts.join()}]}`
  }

  /**
   * Puts the strokes of a document on their images and returns them in order. Entries of another
   * type are not ours. What can't be read throws; the strokes before it stay.
   */
  static read(text: string, images: readonly ZVBoardImageModel[]): ZVBoardLineTrace[] {
    return StrokeFile(JSON.parse(text) as QorJsonValue).histories.flatMap((entry) => {
      if (entry['type'] !== 'LINE') return []
      const { imageIndex, points } = Line(entry)
      const image = images[imageIndex]
      if (!image) throw new RangeError('a stroke lies on an image that is not there')
      const trace = new ZVBoardLineTrace(points)
      image.lineTraces.push(trace)
      return trace
    })
  }
}

/** The stroke under the pen counts as well: a submission must not wait for the hand to rise. */
function historiesOf(image: ZVBoardImageModel) {
  const current = image.currentTrace
  const traces = current ? [...image.lineTraces, current] : image.lineTraces
  return traces.map(({ points }) => ({
    imageIndex: image.imageIndex,
    type: 'LINE',
    points: points.map(({ x, y }) => [Math.trunc(x), Math.trunc(y)]),
  }))
}

function pointOf(value: QorJsonValue | undefined): Point {
  const [x, y] = kind.whole(kind.any)(value)
  return { x: coordinate(x), y: coordinate(y) }
}
