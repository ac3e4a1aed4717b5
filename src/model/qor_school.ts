import type { QorId, QorJsonValue } from '../json/qor_json'
import { qorRequiredValue } from '../json/qor_no_null_value'

/** One of the schools between which the user can switch. */
export interface QorSchool {
  id: QorId
  name: string
}

export const QorSchool = {
  fromJson(data: QorJsonValue): QorSchool {
    const map = qorRequiredValue(data, 'map')
    return { id: qorRequiredValue(map.id, 'id'), name: qorRequiredValue(map.name, 'text') }
  },
}
