import type { QorJsonValue } from '../../src/json/qor_json'
import type { Call } from '../server/endpoint'

/** Something that happens at the school while the app runs. */
export interface SchoolButton {
  label: string
  /** Answers what it has done. */
  act(call: Omit<Call, 'reply' | 'ids'>): string
}

/** A screen that the host app opens. The route needs its line in the app's `hostRoutes`. */
export interface HostButton {
  /** No two buttons have the same. */
  label: string
  route: string
  /** Made at each tap, for the user who is logged in. */
  arguments?(call: Omit<Call, 'reply' | 'ids'>): QorJsonValue
}
