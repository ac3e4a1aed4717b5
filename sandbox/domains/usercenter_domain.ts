/*
 * Joins the endpoint lists for login, the user's own account, the school, suggestions and classes
 * into the single list of this domain.
 */
import type { Endpoint } from '../server/endpoint'
import { classEndpoints } from './usercenter/class_endpoints'
import { loginEndpoints } from './usercenter/login_endpoints'
import { ownEndpoints } from './usercenter/own_endpoints'
import { schoolEndpoints } from './usercenter/school_endpoints'
import { suggestionEndpoints } from './usercenter/suggestion_endpoints'

export const usercenter: Endpoint[] = [
  ...loginEndpoints,
  ...ownEndpoints,
  ...schoolEndpoints,
  ...suggestionEndpoints,
  ...classEndpoints,
]
