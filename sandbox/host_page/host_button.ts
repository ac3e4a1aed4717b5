import type { QorJsonValue } from '../../src/json/qor_json'
import type { Call } from '../server/endpoint'

/** Something that happens at the school while the app runs. */
export interface SchoolButton {
  label: string
  /** Answers what it has done. */
  act(call: Omit<Call, 'reply' | 'ids'>): string
}

/** Made at each tap, for the user who is logged in. */
export type HostArguments = (call: Omit<Call, 'reply' | 'ids'>) => QorJsonValue

/**
 * A screen that the host app opens, whose route needs its line in the app's `hostRoutes`; or a
 * call to a screen that waits for it.
 */
export type HostButton = ({ route: string } | { method: string }) & {
  /** No two buttons have the same. */
  label: string
  arguments?: HostArguments
}
