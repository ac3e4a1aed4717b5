import { ZVToast } from '../../kit/feedback/zv_toast'
import type { QorEditingValue, QorInputFormatter } from './qor_input_formatter'

export function tellLimit(maxLength: number): void {
  ZVToast.show(`输入字符不可超过${maxLength}个`)
}

/** Refuses what makes the text too long. A text that is too long already may be shortened. */
export class ZVTextFieldLengthFormatter implements QorInputFormatter {
  private readonly maxLength: number
  private readonly exceedCallBack: () => void

  /** Without `exceedCallBack` a toast names the limit. */
  constructor(maxLength: number, exceedCallBack = () => tellLimit(maxLength)) {
    this.maxLength = maxLength
    this.exceedCallBack = exceedCallBack
  }

  format(before: QorEditingValue, after: QorEditingValue): QorEditingValue {
    const { length } = after.text
    if (length <= this.maxLength || length < before.text.length) return after
    this.exceedCallBack()
    return before
  }
}
