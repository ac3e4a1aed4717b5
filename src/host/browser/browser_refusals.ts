import type { HostPermission } from '../host'

/** `recording`: a recorder doesn't start. `gallery`: it takes and gives no picture. */
export type BrowserRefusal = HostPermission | 'recording' | 'gallery'

/** In the tab's session storage: what is refused, with blanks between. */
export const refusalsKey = 'device refuses'

/** A browser grants nearly everything. It can be told to play a device that doesn't. */
export function refuses(what: BrowserRefusal): boolean {
  return sessionStorage.getItem(refusalsKey)?.split(' ').includes(what) === true
}
