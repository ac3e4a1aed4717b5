import { QorEnvironment } from '../../global/qor_environment'
import { QorUser } from '../../model/qor_user'

export type PlatformValues = Record<string, string | number | bigint | boolean>

/** Of one of the platform's pages, for "/CommonWebView". It logs the user in. */
export function platformAddress(type: string, values: PlatformValues = {}): string {
  const query = Object.entries<PlatformValues[string]>({ type, ...values })
    .map(([key, value]) => `${key}=${encodeURIComponent(String(value))}`)
    .join('&')
  return `${QorEnvironment.instance.h5Url}/login?${query}#${QorUser.instance.authtoken}`
}
