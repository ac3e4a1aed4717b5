import type { QorId, QorJsonMap } from '../../src/json/qor_json'
import { sum } from '../school/sum'
import { refuseUnless } from './marking_refusal'
import type { Marking } from './mission'
import type { MissionDetail } from './script'

/** A teacher's result for one answer, as the client sends it. */
export interface MarkingEntry {
  markingMissionDetailId: QorId
  markingDataUrl: string
  /** "0" wrong, "1" right, "2" partly right. */
  correctFlag: string
  stuScore: string
  itemScores: string[]
  stuQuestionTag?: { stuQuestionId: QorId; answerFlag: string } | undefined
  clickInfo?: ClickInfo | undefined
}

/** The marks that were placed on each picture of an answer. */
export interface ClickInfo {
  sections: {
    imgIndex: number
    scores: { sub: number; text: string; x: number; y: number }[]
  }[]
}

const decimal = /^\d+(\.\d+)?$/

/** What is to be stored. Refuses a result that is not possible for the question or in itself. */
export function checkedMarking(entry: MarkingEntry, { answer }: MissionDetail): Marking {
  const { itemScores, stuScore, clickInfo, markingDataUrl } = entry
  const { itemScores: fullScores } = answer.question.onSheet
  refuseUnless(itemScores.length === fullScores.length, `应有${fullScores.length}个小题分`)
  for (const [at, text] of itemScores.entries()) {
    const full = fullScores[at] ?? 0
    const appointed = answer.question.appointedScores[at]
    refuseUnless(decimal.test(text) && Number(text) <= full, `小题分“${text}”，满分${full}`)
    refuseUnless(appointed?.includes(Number(text)) ?? true, `不能给${text}分`)
  }
  const total = sum(itemScores.map(Number))
  const full = sum(fullScores)
  refuseUnless(stuScore === total.toFixed(1), `总分“${stuScore}”，小题分之和${total.toFixed(1)}`)
  refuseUnless(itemScores.length > 1 || itemScores[0] === stuScore, '唯一的小题分应与总分一致')
  const flag = total === full ? '1' : total === 0 ? '0' : '2'
  refuseUnless(entry.correctFlag === flag, `对错标记应为${flag}`)
  refuseUnless(!clickInfo || isSumOfClicks(clickInfo, total, full), '点击打分与总分不一致')
  const tagged = entry.stuQuestionTag?.stuQuestionId ?? answer.id
  refuseUnless(tagged === answer.id, '标签属于另一份作答')
  return {
    itemScores,
    total: stuScore,
    markingDataUrl,
    clickInfo: clickInfo as QorJsonMap | undefined,
  }
}

/** Marks add up from nothing or take away from the full marks. */
function isSumOfClicks({ sections }: ClickInfo, total: number, full: number): boolean {
  const clicked = sum(sections.flatMap(({ scores }) => scores.map(({ text }) => Number(text))))
  return total === clicked || total === full + clicked
}
