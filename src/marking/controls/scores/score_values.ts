import { Decimal } from 'decimal.js'
import { QorCommonDefine } from '../../../common/qor_common_define'

/** A score as the teacher reads and types it: "3.0" is 3. */
export function shortScore(score: string): string {
  return score && QorCommonDefine.decimal(Number(score))
}

/** Every step from 0, and the full score. */
export function scoreSteps(step: string, fullScore: string): string[] {
  if (fullScore === '' || !(Number(step) > 0)) return []
  const count = new Decimal(fullScore).div(step).ceil().toNumber()
  const steps = Array.from({ length: count }, (_, index) => new Decimal(step).mul(index).toFixed())
  return [...steps, fullScore]
}

/** The values of a setting that holds a list. */
export function splitValues(list: string): string[] {
  return list.split(',').filter(Boolean)
}
