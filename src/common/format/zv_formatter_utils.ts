import { decimalText, type ExactValue, percentOf, type Rounding } from './exact_numbers'

/** Percentages, and the letters of options. */
export class ZVFormatterUtils {
  static readonly judgeList = ['T', 'F']
  static readonly characterList = 'ABCDEFGHIJKLMNOPQRSTUVWXYZ'.split('')

  /** The share as a percentage of at most two decimals. A rate is a share of 1. */
  static calculatePercentage(part: ExactValue, total: ExactValue, rounding?: Rounding): string {
    if (Number(total) === 0) return `${part}/${total}`
    const percent = decimalText(percentOf(part, total), rounding)
    return percent && `${percent}%`
  }

  /** How far some work is: only what is complete has 100%. */
  static progress(done: ExactValue, total: ExactValue): string {
    const text = ZVFormatterUtils.calculatePercentage(done, total)
    return text === '100%' && Number(done) < Number(total) ? '99.99%' : text
  }
}
