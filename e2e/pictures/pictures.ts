import type { Sandbox } from '../../sandbox/start_sandbox'
import type { App } from '../pages/app'

/**
 * What a feature's `e2e/<feature>/<topic>.pictures.ts` exports as `pictures`: for each screen its
 * name, and the way to it on a device that has just been switched on.
 */
export type Pictures = Record<string, Way>

type Way = ((app: App, sandbox: Sandbox) => Promise<unknown>) & { mode?: 'dev' }

/** For a way that needs the app's sources, as `app.openTrial` does. */
export function fromSources(way: Way): Way {
  return Object.assign(way, { mode: 'dev' as const })
}
