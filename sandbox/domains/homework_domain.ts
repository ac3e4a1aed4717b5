/*
 * Joins the eleven endpoint lists of the homework area into one flat array, so that a user of the
 * area needs just this one import.
 */
import type { Endpoint } from '../server/endpoint'
import { aiCheckEndpoints } from './homework/ai_check_endpoints'
import { classMarkingEndpoints } from './homework/class_marking_endpoints'
import { correctingEndpoints } from './homework/correcting_endpoints'
import { listEndpoints } from './homework/list_endpoints'
import { monitorEndpoints } from './homework/monitor_endpoints'
import { problemEndpoints } from './homework/problem_endpoints'
import { pupilEndpoints } from './homework/pupil_endpoints'
import { reopenEndpoints } from './homework/reopen_endpoints'
import { resourceEndpoints } from './homework/resource_endpoints'
import { unifiedEndpoints } from './homework/unified_endpoints'
import { watchEndpoints } from './homework/watch_endpoints'

/**
 * The spreads copy the entries once, when this module loads, and keep the order of the lists. An
 * endpoint added to one of the lists after that does not appear here.
 */
export const homework: Endpoint[] = [
  ...listEndpoints,
  ...classMarkingEndpoints,
  ...unifiedEndpoints,
  ...problemEndpoints,
  ...aiCheckEndpoints,
  ...correctingEndpoints,
  ...pupilEndpoints,
  ...reopenEndpoints,
  ...resourceEndpoints,
  ...monitorEndpoints,
  ...watchEndpoints,
]
