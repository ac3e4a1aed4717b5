import { Decimal } from 'decimal.js'

interface Rounding {
  decimalLength?: number
  /** False rounds down instead. */
  roundOff?: boolean
}

/** Percentages and decimals without trailing zeros, short labels, and the letters of options. */
export class ZVFormatterUtils {
  static readonly judgeList = ['T', 'F']
  static readonly characterList = 'ABCDEFGHIJKLMNOPQRSTUVWXYZ'.split('')

  /** The share as a percentage of at most two decimals. */
  static calculatePercentage(part: number, total: number, rounding?: Pick<Rounding, 'roundOff'>) {
    if (total === 0) return `${part}/${total}`
    // 29 / 100 * 100 is less than 29
    return `${ZVFormatterUtils.trimTrailingZero((part * 100) / total, rounding)}%`
  }

  /** The text of every score, rate and percentage: 12.50 reads 12.5, and 12.00 reads 12. */
  static trimTrailingZero(
    value: number,
    { decimalLength = 2, roundOff = true }: Rounding = {},
  ): string {
    const text = roundOff
      ? value.toFixed(decimalLength)
      : new Decimal(value).toFixed(decimalLength, Decimal.ROUND_FLOOR)
    return text.includes('.') ? text.replace(/\.?0+$/, '') : text
  }

  static truncateText(text: string): string {
    return text.length > 6 ? `${text.slice(0, 6)}...` : text
  }
}
