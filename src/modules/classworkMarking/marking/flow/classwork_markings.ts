import { decimalText, sumScores } from '../../../../common/format/exact_numbers'
import type { QorId } from '../../../../json/qor_json'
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
  return items.flatMap(({ question, answer, itemIndex, itemCount }, at) => {
    if (itemIndex > 0 || !answer) return []
    const itemScores = scores.slice(at, at + itemCount)
    const score = sumOf(itemScores)
    const correctFlag = question.hasScore
      ? flagOfScore(score, sumOf(question.itemScores))
      : flagOfVerdicts(itemScores)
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

export function flagOfVerdicts(given: readonly string[]): ClassworkCorrectFlag {
  if (given.every((one) => one === verdicts.right)) return 'CORRECT'
  return given.every((one) => one === verdicts.wrong) ? 'ERROR' : 'HALF_CORRECT'
}

/** What the scores so far add up to. None while nothing has one, or where points are not all. */
export function classworkMarkingDraftTotalScore(
  items: readonly ClassworkMarkingItemRef[],
  drafts: readonly string[],
): string | undefined {
  const given = drafts.filter((draft) => draft.trim() !== '').map(Number)
  const isCounted = items.every(({ question }) => question.hasScore) && given.every(Number.isFinite)
  return isCounted && given.length > 0 ? sumScores(given) : undefined
}

function flagOfScore(score: string, fullScore: string): ClassworkCorrectFlag {
  if (score === '0') return 'ERROR'
  return score === fullScore ? 'CORRECT' : 'HALF_CORRECT'
}

/** What is no number counts nothing. */
function sumOf(scores: readonly (string | undefined)[]): string {
  return sumScores(scores.map(Number))
}
