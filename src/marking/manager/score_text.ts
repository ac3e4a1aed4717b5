import type { QorJsonValue } from '../../json/qor_json'

/** A score as the server sends it, as decimal text. Empty: there is none. */
export function readScore(value: QorJsonValue | undefined): string {
  return value === undefined || typeof value === 'object' ? '' : String(value)
}

/** "3" and "3.0" are the same score. */
export function isSameScore(one: string, other: string): boolean {
  return one === other || (one !== '' && other !== '' && Number(one) === Number(other))
}

export { sumScores } from '../../common/format/exact_numbers'
