import { Decimal } from 'decimal.js'
import { QorCommonDefine } from '../../../common/qor_common_define'

/** A score as the teacher reads and types it: "3.0" is 3. */
export function shortScore(score: string): string {
  return score && QorCommonDefine.decimal(Number(score))
}

/** As `shortScore`, with its unit: "3分". Empty for what is no score. */
export function scoreWithUnit(score: string): string {
  const short = shortScore(score)
  return short && `${short}分`
}

/**
 * For a screen reader, after the name of what has it: "12 4分" would sound like one number. Nor does a
 * reader tell that the full score stands in grey where none is given yet.
 */
export function spokenScore(score: string, fullScore: string): string {
  return score ? `得${scoreWithUnit(score)}` : `未批 满分${scoreWithUnit(fullScore)}`
}

/** Whether there are scores to choose from. A full score of a million is somebody's mistake. */
export function isScorable(fullScore: string): boolean {
  return Number(fullScore) <= 1000
}

/** "+2" or "-1" is no score: in click marking the next taps on the answer place it. */
export function isClickValue(value: string): boolean {
  return /^[+-]/.test(value)
}

/** Every step from 0, and the full score. */
export function scoreSteps(step: string, fullScore: string): string[] {
  if (fullScore === '' || !isScorable(fullScore) || !(Number(step) > 0)) return []
  const count = new Decimal(fullScore).div(step).ceil().toNumber()
  const steps = Array.from({ length: count }, (_, index) => new Decimal(step).mul(index).toFixed())
  return [...steps, fullScore]
}

/** The values of a setting that holds a list. */
export function splitValues(list: string): string[] {
  return list.split(',').filter(Boolean)
}

/** The list of a setting, ascending. */
export function joinValues(values: readonly string[]): string {
  return values.toSorted((a, b) => Number(a) - Number(b)).join(',')
}

/** Without the value if it is among them, and else with it. */
export function switchValue<T>(values: readonly T[], value: T): T[] {
  return values.includes(value) ? values.filter((one) => one !== value) : [...values, value]
}

/** The steps in which a question can be scored. */
export function stepsUpTo(fullScore: string): number[] {
  return [0.5, 1, 1.5, 2, 3, 4, 5, 6, 7, 8, 9, 10].filter((step) => step <= Number(fullScore))
}
