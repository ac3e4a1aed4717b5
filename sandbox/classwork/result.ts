import { ClassworkRefusal } from './classwork_refusal'
import { isScored, pointsOf, total, type WorksheetQuestion } from './worksheet'

export type CorrectFlag = 'CORRECT' | 'HALF_CORRECT' | 'ERROR'

/** A teacher's result for one question, as the client sends it. */
export interface ClassworkEntry {
  needEmend: boolean
  markingDataUrl: string
  correctFlag: CorrectFlag
  stuScore: string
  /** Points, or for each item "1" right, "2" half right, "0" wrong. */
  itemScores: string[]
}

export function flagOf(
  { fullScores }: WorksheetQuestion,
  itemScores: readonly string[],
): CorrectFlag {
  if (total(itemScores) === 0) return 'ERROR'
  const isRight = fullScores.every((full, at) => Number(itemScores[at]) === (full ?? 1))
  return isRight ? 'CORRECT' : 'HALF_CORRECT'
}

/** Refuses an entry that is not possible for the question, or in itself. */
export function checkEntry(entry: ClassworkEntry, question: WorksheetQuestion): void {
  const { itemScores, stuScore, correctFlag, needEmend } = entry
  const { fullScores } = question
  refuseUnless(itemScores.length === fullScores.length, `应有${fullScores.length}个小题分`)
  for (const [at, full] of fullScores.entries()) {
    const score = itemScores[at] ?? ''
    if (full === null) refuseUnless(/^[012]$/.test(score), '对错标记应为0、1或2')
    else refuseUnless(/^\d+(\.\d)?$/.test(score) && +score <= full, `得分“${score}”，满分${full}`)
  }
  // without any points, the verdicts are added up
  const given = isScored(question) ? pointsOf(question, itemScores) : total(itemScores)
  const [sum, flag] = [given.toFixed(1), flagOf(question, itemScores)]
  refuseUnless(stuScore === sum, `总分应为${sum}`)
  refuseUnless(correctFlag === flag && needEmend === (flag !== 'CORRECT'), `对错标记应为${flag}`)
}

export function refuseUnless(holds: boolean, details: string): void {
  if (!holds) throw new ClassworkRefusal('MARKING_SCORE_INVALID', details)
}
