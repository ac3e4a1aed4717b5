import type { QorJsonValue } from '../json/qor_json'
import { qorNoNullMap, qorNoNullValue } from '../json/qor_no_null_value'

/** One class of the teacher. */
export interface ClassOrgModel {
  classorgId: string
  classorgName: string
  courseCode: string
  gradeName: string
}

export const ClassOrgModel = {
  initWithMap(data: QorJsonValue): ClassOrgModel {
    const map = qorNoNullMap(data)
    const id = map.classorgId
    return {
      classorgId: typeof id === 'string' ? id : String(qorNoNullValue(id, 'id')),
      classorgName: qorNoNullValue(map.classorgName, 'text'),
      courseCode: qorNoNullValue(map.courseCode, 'text'),
      gradeName: qorNoNullValue(map.gradeName, 'text'),
    }
  },
}
