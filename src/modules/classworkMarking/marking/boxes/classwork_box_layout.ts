import { clamp } from '../../../../common/format/clamp'
import type { BoxRect } from '../../../../marking/controls/boxes/marking_box_places'
import { shortScore } from '../../../../marking/controls/scores/score_values'
import { isFillBlank } from '../../../../marking/models/question_type'
import type { ClassworkMarkingItemRef } from '../flow/classwork_marking_item'
import type { verdicts } from '../flow/classwork_markings'

const boxHeight = 34
const frame = 4
const verdictWidth = 30
export const boxGap = 12

export type MeasureText = (text: string) => number

export function markingBoxName(item: ClassworkMarkingItemRef): string {
  const { question, itemIndex, itemCount } = item
  if (itemCount < 2) return question.name
  if (!isFillBlank(question.questionType)) return `(${itemIndex + 1}).`
  return fillBlankItemName(question.name.trim(), itemIndex)
}

/** The blanks of "3.1~3.4" are 3.1, 3.2 and so on; those of "填空" are 填空-1 and 填空-2. */
function fillBlankItemName(name: string, itemIndex: number): string {
  const [start = '', end] = name.split('~').map((part) => part.trim())
  if (end === undefined) return `${name}-${itemIndex + 1}`
  return start.replace(/(?<=^|\.)\d+$/, (first) => String(Number(first) + itemIndex))
}

/** What the box of an item without a full score offers. */
export function verdictsOf({ question }: ClassworkMarkingItemRef): (keyof typeof verdicts)[] {
  return isFillBlank(question.questionType) ? ['right', 'wrong'] : ['right', 'half', 'wrong']
}

/** It has room for every score, and so never changes. */
export function markingBoxWidth(item: ClassworkMarkingItemRef, measure: MeasureText): number {
  const { fullScore } = item
  const name = measure(markingBoxName(item))
  if (fullScore === undefined) return name + verdictWidth * verdictsOf(item).length + 22 + frame
  const widest = `${Math.trunc(Number(fullScore))}.99`
  const score = Math.max(measure(shortScore(fullScore)), measure(widest))
  return Math.max(90, name + score + 40) + frame
}

/** In rows from the top, as many as are needed. The first one ends before the corner. */
export function layoutClassworkMarkingBoxes(
  room: number,
  widths: readonly number[],
  corner = 0,
): BoxRect[] {
  const margin = clamp(room / 4, 0, boxGap)
  let [x, y, end] = [margin, boxGap, room - Math.max(margin, corner)]
  return widths.map((wanted) => {
    if (x > margin && x + wanted > end) {
      x = margin
      y += boxHeight + boxGap
      end = room - margin
    }
    const width = clamp(wanted, 0, end - margin)
    const rect = { x, y, width, height: boxHeight }
    x += width + boxGap
    return rect
  })
}
