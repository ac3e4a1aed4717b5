import type { App } from '../pages/app'

/**
 * What a feature's `e2e/<feature>/<name>.pictures.ts` exports as `pictures`: for each screen its
 * name, and the way to it on a device that has just been switched on.
 */
export type Pictures = Record<string, (app: App) => Promise<unknown>>
