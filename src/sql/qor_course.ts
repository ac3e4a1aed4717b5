import type { QorJsonValue } from '../json/qor_json'
import { qorRequiredValue } from '../json/qor_no_null_value'

/** One subject as a grade of the school teaches it. */
export interface QorCourse {
  /** 1: taught at present. */
  active: number
  code: string
  name: string
  gradeCode: string
  gradeName: string
  subjectCode: string
  subjectName: string
  seq: number
}

export const QorCourse = {
  /** Reads an entry of the server's course list. Every member must be there. */
  initWithMap(data: QorJsonValue): QorCourse {
    const map = qorRequiredValue(data, 'map')
    return {
      active: qorRequiredValue(map.active, 'flag') ? 1 : 0,
      code: qorRequiredValue(map.code, 'text'),
      name: qorRequiredValue(map.name, 'text'),
      gradeCode: qorRequiredValue(map.gradeCode, 'text'),
      gradeName: qorRequiredValue(map.gradeName, 'text'),
      subjectCode: qorRequiredValue(map.subjectCode, 'text'),
      subjectName: qorRequiredValue(map.subjectName, 'text'),
      seq: qorRequiredValue(map.seq, 'int'),
    }
  },
}
