import type { QorEditingValue, QorInputFormatter } from '../../../common/input/qor_input_formatter'
import { ZVToast } from '../../../kit/feedback/zv_toast'

/** What a teacher may be given. */
export interface AssignLimit {
  /** What the other rows have left. It may be negative. */
  couldInputMax: number
  /** The teacher marks this double-marked question already. */
  isLocked: boolean
}

const lockedText = '该教师最大可分配数量为：0'

/** Why a teacher can't be given so many tasks. */
export function countFault(count: number, limit: AssignLimit): string | undefined {
  if (limit.isLocked) return lockedText
  if (count === 0) return '指派任务量不能为0'
  return count > limit.couldInputMax ? '超出当前可指派任务量' : undefined
}

/** Keeps a field to a number of tasks that its teacher can take. */
export class ZeroFilterFormatter implements QorInputFormatter {
  private readonly limit: AssignLimit

  constructor(limit: AssignLimit) {
    this.limit = limit
  }

  format(before: QorEditingValue, after: QorEditingValue): QorEditingValue {
    const { text } = after
    const isCount = /^\d+$/.test(text)
    // a count may have outgrown its limit: what is deleted is always gone
    if (!text || (isCount && Number(text) > 0 && text.length < before.text.length)) return after
    if (!this.limit.isLocked && !isCount) return before
    const fault = countFault(Number(text), this.limit)
    if (fault) ZVToast.show(fault)
    return fault ? before : after
  }
}
