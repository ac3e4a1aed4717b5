import type { QorJsonValue } from '../json/qor_json'
import { QorUser } from '../model/qor_user'
import type { ZVNetParams, ZVNetSender, ZVNRequestType } from './zv_net_sender'

/**
 * The two forms of nearly every request. An endpoint that differs says only how:
 * `{ ...query('GET', path), showToast: false }`.
 */
export function query(type: ZVNRequestType, path: string, params?: ZVNetParams): ZVNetSender {
  return { ...common(type, path), paramType: 'query', params }
}

export function body(
  type: ZVNRequestType,
  path: string,
  params?: ZVNetParams | QorJsonValue[],
): ZVNetSender {
  return { ...common(type, path), paramType: 'body', params }
}

/** For requests that are made before there is a login. */
export const withoutToken = { header: {}, needAuth: false }

function common(requestType: ZVNRequestType, path: string) {
  const header = { AuthToken: QorUser.instance.authtoken }
  return { path, requestType, header, needAuth: true, showToast: true }
}

/** For a screen that has its own words for a refusal. */
export function silent(sender: ZVNetSender): ZVNetSender {
  return { ...sender, showToast: false }
}
