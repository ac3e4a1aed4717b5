import type { QorImageSize } from '../../common/media/get_image_size'
import type { Point } from '../../board/board_geometry'
import type { HolidayAIImageInfoDTO, HolidayAIMarkBoxDTO } from './ai_check_stu_info'

/** In pixels of the photo. */
export interface Rect extends QorImageSize {
  left: number
  top: number
}

const smallestMark = 18

/** Where a photo's answers are, and the square of each tick and cross. */
export function layOutPhoto({ box, markInfo }: HolidayAIImageInfoDTO, size: QorImageSize) {
  const answerBox = (box && rectOf(box)) ?? { left: 0, top: 0, ...size }
  const marks = markInfo.flatMap((mark) => {
    const rect = rectOf(mark.box)
    if (!rect) return []
    const side = Math.max(Math.min(rect.width, rect.height), smallestMark)
    const left = answerBox.left + rect.left + (rect.width - side) / 2
    const top = answerBox.top + rect.top + (rect.height - side) / 2
    return { correct: mark.correct, left, top, width: side, height: side }
  })
  return { answerBox, marks }
}

/** None without an area. */
function rectOf({ x1, y1, x2, y2 }: HolidayAIMarkBoxDTO): Rect | undefined {
  if (x1 === x2 || y1 === y2) return undefined
  const [width, height] = [Math.abs(x2 - x1), Math.abs(y2 - y1)]
  return { left: Math.min(x1, x2), top: Math.min(y1, y2), width, height }
}

/** A photo with as much black around it as shows at first, when the answer box fills the view. */
export interface PhotoScene extends Rect {
  /** Logical pixels of the view for a pixel of the photo. */
  scale: number
  /** Where the scene's corner lies in the view at first. */
  start: Point
}

export function layOutScene(answerBox: Rect, photo: QorImageSize, view: QorImageSize): PhotoScene {
  const scale = Math.min(view.width / answerBox.width, view.height / answerBox.height)
  const across = stretch(answerBox.left, answerBox.width, photo.width, view.width / scale)
  const down = stretch(answerBox.top, answerBox.height, photo.height, view.height / scale)
  return {
    scale,
    left: across.begin,
    top: down.begin,
    width: across.length,
    height: down.length,
    start: { x: across.start * scale, y: down.start * scale },
  }
}

/** One direction: the photo and what is seen, whose middle is that of the answer box. */
function stretch(boxBegin: number, boxLength: number, photoLength: number, seenLength: number) {
  const seen = boxBegin + (boxLength - seenLength) / 2
  const begin = Math.min(0, seen)
  const length = Math.max(photoLength, seen + seenLength) - begin
  return { begin, length, start: begin - seen }
}
