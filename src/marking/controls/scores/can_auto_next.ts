import { shortScore } from './score_values'

export const halfStepTip = '步长.5的试题，0分和满分外的整数分值打分板不支持自动提交'

/** Whether a typed score is complete: no further key could make another valid score of it. */
export function canAutoNext(
  typed: string,
  step: string,
  fullScore: string,
  appointScores: readonly string[] = [],
): boolean {
  const text = shortScore(typed)
  if (text === '') return false
  if (appointScores.length > 0) {
    return !appointScores.map(shortScore).some((one) => one !== text && one.startsWith(text))
  }
  const [score, full] = [Number(text), Number(fullScore)]
  if (score === 0 || score >= full || text.includes('.')) return true
  const canTakeHalf = step.endsWith('.5')
  const canTakeDigit = score * 10 <= full
  return !canTakeHalf && !canTakeDigit
}
