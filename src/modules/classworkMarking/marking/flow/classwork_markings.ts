import { decimalText, sumScores } from '../../../../common/format/exact_numbers'
import type { QorId } from '../../../../json/qor_json'
import { isSameScore } from '../../../../marking/controls/scores/score_text'
import type { ClassworkMarkingRecord } from '../../../../net/qor_classworkcenter_net'
import type { ClassworkCorrectFlag } from '../../models/classwork_kinds'
import type { ClassworkMarkingAnswer } from '../../models/classwork_marking_answer'
import type { ClassworkMarkingItemRef } from './classwork_marking_item'

/** What an item without points is given. */
export const verdicts = { right: '1', half: '2', wrong: '0' } as const

/** What is saved for one question, and whose result it is: two answers may share a mission. */
export interface SubmittedQuestionMarking {
  readonly answer: ClassworkMarkingAnswer
  readonly record: ClassworkMarkingRecord
}

/** One for each question that has an answer. `scores`: one for each item. */
export function markingsOf(
  items: readonly ClassworkMarkingItemRef[],
  scores: readonly string[],
  inkUrls: ReadonlyMap<QorId, string>,
): SubmittedQuestionMarking[] {
  return items.flatMap(({ answer, itemIndex, itemCount }, at) => {
    if (itemIndex > 0 || !answer) return []
    const itemScores = scores.slice(at, at + itemCount)
    const own = items.slice(at, at + itemCount)
    const correctFlag = flagOf(own, itemScores)
    const hasPoints = own.some(({ fullScore }) => fullScore !== undefined)
    // a question without any points is worth its verdicts
    const score = sumScores(hasPoints ? pointsOf(own, itemScores) : itemScores)
    const record = {
      needEmend: correctFlag !== 'CORRECT',
      missionId: answer.missionId,
      rotate: 0,
      markingDataUrl: inkUrls.get(answer.missionId) ?? '',
      correctFlag,
      stuScore: decimalText(score, { decimalLength: 1, keepZeros: true }),
      itemScores,
    }
    return [{ answer, record }]
  })
}

/** An item without points only has to be right. */
export function flagOf(
  items: readonly ClassworkMarkingItemRef[],
  given: readonly string[],
): ClassworkCorrectFlag {
  if (given.every((one) => Number(one) === 0)) return 'ERROR'
  const isRight = items.every(({ fullScore = verdicts.right }, at) =>
    isSameScore(given[at] ?? '', fullScore),
  )
  return isRight ? 'CORRECT' : 'HALF_CORRECT'
}

/** What the points so far add up to. None while there are none, or where a question has none. */
export function classworkMarkingDraftTotalScore(
  items: readonly ClassworkMarkingItemRef[],
  drafts: readonly string[],
): string | undefined {
  const given = pointsOf(items, drafts)
  const isCounted = items.every(({ question }) => question.hasScore) && given.every(Number.isFinite)
  return isCounted && given.length > 0 ? sumScores(given) : undefined
}

/** A verdict among points counts nothing. */
function pointsOf(items: readonly ClassworkMarkingItemRef[], given: readonly string[]): number[] {
  return given
    .filter((one, at) => one.trim() !== '' && items[at]?.fullScore !== undefined)
    .map(Number)
}
