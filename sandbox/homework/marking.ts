import type { QorId } from '../../src/json/qor_json'
import { refuseUnless } from '../exams/marking_refusal'
import type { ExerciseQuestion } from './exercise'

/** 0 wrong, 1 right, 2 half right. */
export type Verdict = 0 | 1 | 2

export interface Result {
  /** None on a right-or-wrong question. */
  score: number | undefined
  verdict: Verdict
}

/** A teacher's result for one answer, as the client sends it. */
export interface MarkingEntry {
  missionDetailId: QorId
  markingDataUrl: string
  correctFlag: number
  stuScore: string | number
  itemScores: (string | number)[]
  rotates?: number[] | undefined
}

export function verdictOf(score: number, fullScore: number): Verdict {
  return score === fullScore ? 1 : score === 0 ? 0 : 2
}

/** Refuses an entry that is not possible for the question, for so many pictures, or in itself. */
export function checkedResult(
  entry: MarkingEntry,
  { fullScore }: ExerciseQuestion,
  pictures: number,
): Result {
  const { correctFlag, stuScore, itemScores, rotates } = entry
  refuseUnless([0, 1, 2].includes(correctFlag), '对错标记应为0、1或2')
  refuseUnless(itemScores.length === 1 && itemScores[0] === stuScore, '唯一的小题分应与总分一致')
  refuseUnless((rotates?.length ?? pictures) === pictures, `应有${pictures}个旋转角度`)
  refuseUnless(rotates?.every((one) => [0, 90, 180, 270].includes(one)) ?? true, '旋转角度有误')
  if (fullScore === undefined) {
    refuseUnless(stuScore === correctFlag, '判断对错的题目没有分数')
    return { score: undefined, verdict: correctFlag as Verdict }
  }
  const score = Number(stuScore)
  refuseUnless(typeof stuScore === 'string' && /^\d+\.\d$/.test(stuScore), '分数应有一位小数')
  refuseUnless(score <= fullScore, `得分“${stuScore}”，满分${fullScore}`)
  const verdict = verdictOf(score, fullScore)
  refuseUnless(correctFlag === verdict, `对错标记应为${verdict}`)
  return { score, verdict }
}

/** Of the points among these results; verdicts add nothing. */
export function totalOf(results: readonly (Result | undefined)[]): number {
  return results.reduce((tenths, one) => tenths + Math.round((one?.score ?? 0) * 10), 0) / 10
}
