import type { QorImageSize } from '../../common/media/get_image_size'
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
