import type { QorJsonValue } from '../json/qor_json'
import { qorNoNullList, qorNoNullMap, qorNoNullValue } from '../json/qor_no_null_value'

/** One school year. */
export interface QorTermininfo {
  year: number
  termName: string
  /** "NOW" marks the current one. */
  status: string
  semesters: readonly QorSemester[]
}

export interface QorSemester {
  semester: string
  /** "NOW" marks the current one. */
  status: string
  /** Milliseconds since 1970. */
  startDatetime: number | undefined
  endDatetime: number | undefined
}

export const QorTermininfo = {
  initWithMap(data: QorJsonValue): QorTermininfo {
    const map = qorNoNullMap(data)
    return {
      year: qorNoNullValue(map.year, 'int'),
      termName: qorNoNullValue(map.termName, 'text'),
      status: qorNoNullValue(map.status, 'text'),
      semesters: qorNoNullList(map.semesters).map(readSemester),
    }
  },
}

function readSemester(data: QorJsonValue): QorSemester {
  const map = qorNoNullMap(data)
  return {
    semester: qorNoNullValue(map.semester, 'text'),
    status: qorNoNullValue(map.status, 'text'),
    startDatetime: readTime(map.startDatetime),
    endDatetime: readTime(map.endDatetime),
  }
}

function readTime(value: QorJsonValue | undefined): number | undefined {
  return value === undefined || value === null ? undefined : qorNoNullValue(value, 'int')
}
