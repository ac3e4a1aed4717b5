import type { QorJsonValue } from '../json/qor_json'
import { qorRequiredValue } from '../json/qor_no_null_value'

/** One entry of the server's dictionary of codes. */
export interface QorBasicData {
  dictType: string
  dictCode: string
  dictValue: string
  classify: string
  seq: number
}

export const QorBasicData = {
  initWithMap(data: QorJsonValue): QorBasicData {
    const map = qorRequiredValue(data, 'map')
    return {
      dictType: textOf(map.dictType),
      dictCode: textOf(map.dictCode),
      dictValue: textOf(map.dictValue),
      classify: textOf(map.classify),
      seq: qorRequiredValue(map.seq, 'int'),
    }
  },
}

/** The server sends some of the codes as numbers. */
function textOf(value: QorJsonValue | undefined): string {
  if (typeof value === 'object' && value !== null) throw new TypeError('a code that is no text')
  return String(value ?? '')
}
