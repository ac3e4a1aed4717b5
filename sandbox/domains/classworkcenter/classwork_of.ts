import type { QorId } from '../../../src/json/qor_json'
import type { Classwork } from '../../classwork/classwork'
import { Classworks } from '../../classwork/classworks'
import type { Call } from '../../server/endpoint'

/** The classwork that a request names, if it concerns the user. */
export function classworkOf({ state, user }: Call, classworkId: QorId): Classwork {
  return state.part(Classworks).find(user, classworkId)
}
