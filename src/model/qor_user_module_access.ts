import type { QorJsonValue } from '../json/qor_json'
import { qorNoNullMap, qorNoNullValue } from '../json/qor_no_null_value'

/** Which parts of the app are open to the user. */
export interface QorUserModuleAccess {
  QUESTION_RECOMMEND: boolean
  SUGGESTION_AND_REPLY: boolean
  SCHOOL_MANAGE: boolean
  SUGGESTION_ACCEPTANCE: boolean
  STUDENT_MONITOR: boolean
}

export const QorUserModuleAccess = {
  /** Without data, nothing is open. */
  initWithMap(data?: QorJsonValue): QorUserModuleAccess {
    const map = qorNoNullMap(data)
    return {
      QUESTION_RECOMMEND: qorNoNullValue(map.QUESTION_RECOMMEND, 'flag'),
      SUGGESTION_AND_REPLY: qorNoNullValue(map.SUGGESTION_AND_REPLY, 'flag'),
      SCHOOL_MANAGE: qorNoNullValue(map.SCHOOL_MANAGE, 'flag'),
      SUGGESTION_ACCEPTANCE: qorNoNullValue(map.SUGGESTION_ACCEPTANCE, 'flag'),
      STUDENT_MONITOR: qorNoNullValue(map.STUDENT_MONITOR, 'flag'),
    }
  },
}
