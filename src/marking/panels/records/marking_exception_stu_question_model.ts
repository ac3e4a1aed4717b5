import type { QorJsonValue } from '../../../json/qor_json'
import { qorNoNullFields } from '../../../json/qor_no_null_value'

/** One answer that was reported as a problem paper. */
export interface MarkingExceptionStuQuestionModel {
  readonly seqStr: string
  readonly submitUser: string
  readonly exceptionLabel: string
  readonly dealUser: string
  /** Milliseconds. 0: it has not been dealt with. */
  readonly dealTime: number
}

export function readExceptionQuestion(
  value: QorJsonValue | undefined,
): MarkingExceptionStuQuestionModel {
  return qorNoNullFields(value, {
    seqStr: 'text',
    submitUser: 'text',
    exceptionLabel: 'text',
    dealUser: 'text',
    dealTime: 'int',
  })
}
