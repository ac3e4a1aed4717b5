/*
 * Joins the list, class and marking endpoints of the classwork centre into one list for the table
 * of all endpoints.
 */
import type { Endpoint } from '../server/endpoint'
import { classEndpoints } from './classworkcenter/class_endpoints'
import { listEndpoints } from './classworkcenter/list_endpoints'
import { markingEndpoints } from './classworkcenter/marking_endpoints'

export const classworkcenter: Endpoint[] = [
  ...listEndpoints,
  ...classEndpoints,
  ...markingEndpoints,
]
