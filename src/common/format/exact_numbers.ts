import { Decimal } from 'decimal.js'

/** A number, or its decimal text. */
export type ExactValue = number | string

export interface Rounding {
  /** The most digits after the point; 2 unless given. */
  decimalLength?: number
  /** False cuts instead. */
  roundOff?: boolean
  /** Writes all of those digits: 7.0. */
  keepZeros?: boolean
}

/**
 * The sum without needless zeros: 0.1 and 0.2 make 0.3. What has no score counts nothing; a text
 * that is no number throws.
 */
export function sumScores(scores: readonly (ExactValue | null | undefined)[]): string {
  return Decimal.sum(0, ...scores.map((score) => score || 0)).toFixed()
}

/** How many of a hundred, to sort by or to draw: 29 of 100, and a rate of 0.29, are 29. */
export function percentOf(part: ExactValue, total: ExactValue = 1): number {
  return exact(part).times(100).div(exact(total)).toNumber()
}

/** Rounds as one does on paper: 1.005 becomes 1.01. Empty for what is no number. */
export function decimalText(value: ExactValue, rounding: Rounding = {}): string {
  if (!Number.isFinite(Number(value))) return ''
  const { decimalLength = 2, roundOff = true, keepZeros = false } = rounding
  const way = roundOff ? Decimal.ROUND_HALF_UP : Decimal.ROUND_FLOOR
  const rounded = exact(value).toDecimalPlaces(decimalLength, way)
  return keepZeros ? rounded.toFixed(decimalLength) : rounded.toFixed()
}

/** A double's digits beyond the fifteenth are noise: 0.29 * 100 is 28.999999999999996. */
function exact(value: ExactValue): Decimal {
  return new Decimal(Number(value)).toSignificantDigits(15)
}
