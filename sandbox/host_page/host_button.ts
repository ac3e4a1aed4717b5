import type { QorJsonValue } from '../../src/json/qor_json'
import type { Call } from '../server/endpoint'

/** A screen that the host app opens. The route needs its line in the app's `hostRoutes`. */
export interface HostButton {
  /** No two buttons have the same. */
  label: string
  route: string
  /** Made at each tap, for the user who is logged in. */
  arguments?(call: Omit<Call, 'reply' | 'ids'>): QorJsonValue
}
