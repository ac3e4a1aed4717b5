import { Decimal } from 'decimal.js'
import type { QorJsonValue } from '../../json/qor_json'

/** A score as the server sends it, as decimal text. Empty: there is none. */
export function readScore(value: QorJsonValue | undefined): string {
  return value === undefined || typeof value === 'object' ? '' : String(value)
}

/** "3" and "3.0" are the same score. */
export function isSameScore(one: string, other: string): boolean {
  return one === other || (one !== '' && other !== '' && Number(one) === Number(other))
}

/** Without needless zeros. Texts without a score count nothing. */
export function sumScores(scores: readonly string[]): string {
  return scores
    .filter(Boolean)
    .reduce((sum, score) => sum.plus(score), new Decimal(0))
    .toFixed()
}
