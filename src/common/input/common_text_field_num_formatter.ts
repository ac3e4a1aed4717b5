import { Decimal } from 'decimal.js'
import { ZVToast } from '../../kit/feedback/zv_toast'
import { type QorEditingValue, type QorInputFormatter, insertedText } from './qor_input_formatter'

interface NumberRules {
  maxNum: number
  /** The most digits after the point. */
  decimalLength?: number
  /** The digits of the step after "0.": 5 means steps of 0.5. */
  decimalStep?: number
  /** The toast that is shown above the maximum. */
  maxTip?: string
  stepErrorCallBack?: () => void
}

/** Keeps a field to a decimal number up to a maximum: a score in steps of 0.5. */
export class CommonTextFieldNumFormatter implements QorInputFormatter {
  private readonly rules: NumberRules

  constructor(rules: NumberRules) {
    this.rules = rules
  }

  format(before: QorEditingValue, after: QorEditingValue): QorEditingValue {
    const isDeletion = insertedText(before, after) === ''
    if (isDeletion) return this.allowsDeletion(before.text, after.text) ? after : before
    const completed = withLeadingZero(after)
    return this.allows(completed.text) ? completed : before
  }

  /** Deleting the point of 9.5 gives 95. Deleting the 8 of "8." leaves a point, which counts as 0. */
  private allowsDeletion(before: string, after: string): boolean {
    return Number(`0${after}`) <= Number(`0${before}`) || this.isInRange(after)
  }

  private allows(text: string): boolean {
    const { decimalLength = Infinity } = this.rules
    const [, fraction = ''] = text.split('.')
    if (!/^\d*\.?\d*$/.test(text) || fraction.length > decimalLength) return false
    return this.isOnStep(fraction) && this.isInRange(text)
  }

  private isOnStep(fraction: string): boolean {
    const { decimalStep, stepErrorCallBack } = this.rules
    if (decimalStep === undefined) return true
    const isOnStep = new Decimal(`0.${fraction}`).mod(`0.${decimalStep}`).isZero()
    if (!isOnStep) stepErrorCallBack?.()
    return isOnStep
  }

  private isInRange(text: string): boolean {
    const { maxNum, maxTip = `最大值为${maxNum}` } = this.rules
    const isInRange = Number(text) <= maxNum
    if (!isInRange) ZVToast.show(maxTip)
    return isInRange
  }
}

/** Keeps a field to a decimal number up to a maximum. */
export class ZVTextFieldNumFormatter extends CommonTextFieldNumFormatter {
  constructor(maxNum: number) {
    super({ maxNum })
  }
}

function withLeadingZero(value: QorEditingValue): QorEditingValue {
  if (!value.text.startsWith('.')) return value
  return { text: `0${value.text}`, caret: value.caret + 1 }
}
