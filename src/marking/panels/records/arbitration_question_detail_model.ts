import type { QorJsonValue } from '../../../json/qor_json'
import { qorNoNullFields } from '../../../json/qor_no_null_value'

/** One answer on whose score two markers had differed. */
export interface ArbitrationQuestionDetailModel {
  readonly seqName: string
  readonly score: number
  readonly arbitratorName: string
  /** As the server writes it. */
  readonly markingDate: string
}

export function readArbitrationQuestion(
  value: QorJsonValue | undefined,
): ArbitrationQuestionDetailModel {
  return qorNoNullFields(value, {
    seqName: 'text',
    score: 'real',
    arbitratorName: 'text',
    markingDate: 'text',
  })
}
