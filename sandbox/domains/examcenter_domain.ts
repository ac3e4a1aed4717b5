/*
 * Joins the endpoint lists of the exam centre into the single array exported for this domain. It
 * adds no route of its own, so a new list takes effect here only once it is imported and spread
 * in.
 */
import type { Endpoint } from '../server/endpoint'
import { answerEndpoints } from './examcenter/answer_endpoints'
import { cardEndpoints } from './examcenter/card_endpoints'
import { leaderEndpoints } from './examcenter/leader_endpoints'
import { machineEndpoints } from './examcenter/machine_endpoints'
import { monitorEndpoints } from './examcenter/monitor_endpoints'
import { resultEndpoints } from './examcenter/result_endpoints'
import { supervisionEndpoints } from './examcenter/supervision_endpoints'
import { taskEndpoints } from './examcenter/task_endpoints'

export const examcenter: Endpoint[] = [
  ...taskEndpoints,
  ...answerEndpoints,
  ...monitorEndpoints,
  ...supervisionEndpoints,
  ...resultEndpoints,
  ...leaderEndpoints,
  ...cardEndpoints,
  ...machineEndpoints,
]
