/*
 * Answers dictionary lookups from a fixed table and tells a teacher's client which app version is
 * the newest. The table is keyed by dictionary type.
 */
import type { QorJsonMap } from '../../src/json/qor_json'
import { gradeNames, roleNames } from '../school/school'
import { endpoint, type Endpoint } from '../server/endpoint'
import { list, oneOf, text } from '../server/kinds'

const dictionary: Record<string, Record<string, string>> = {
  QUESTIONTYPE: {
    SINGLE_CHOICE: '单选题',
    MULTI_CHOICE: '多选题',
    JUDGE: '判断题',
    COMPLETION: '填空题',
    ANSWER: '解答题',
    COMPOSITION: '作文题',
  },
  GRADE: gradeNames,
  TCHROLE: roleNames,
  EXAMTYPE: { MONTHLY: '月考', MIDTERM: '期中考试', FINAL: '期末考试', PRACTICE: '单元测验' },
}

/**
 * Numbers the entries from 1 in the order of the table, so MULTI_CHOICE gets `seq` 2. A type that
 * the table lacks gives an empty list, not an error.
 */
function entries(dictType: string): QorJsonMap[] {
  return Object.entries(dictionary[dictType] ?? {}).map(([dictCode, dictValue], at) => ({
    dictType,
    dictCode,
    dictValue,
    classify: '',
    seq: at + 1,
  }))
}

/**
 * In the version reply `url` follows the spread, so the address built from the request's origin
 * wins over one in the state.
 */
export const basicdata: Endpoint[] = [
  endpoint(
    'GET',
    'basicdata/common/dictionary/listbytypes',
    { query: { dictTypes: list(text) } },
    (_call, { dictTypes }) => Object.fromEntries(dictTypes.map((type) => [type, entries(type)])),
  ),
  endpoint(
    'GET',
    'basicdata/common/appclient/nnauth/latest',
    { open: true, query: { clientType: oneOf('ANDROID_TEACHER') } },
    ({ state: { newestVersion }, origin }) => ({
      ...newestVersion,
      url: `${origin}/files/app/teacher-${newestVersion.version}.apk`,
    }),
  ),
]
