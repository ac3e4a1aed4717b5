import type { HostPermission } from '../host'

/**
 * `recording`: a recorder doesn't start. `quickStop`: it takes 3 s to stop. `recordedFile`: it leaves
 * no file. `gallery`: it takes and gives no picture.
 */
export type BrowserRefusal = HostPermission | 'recording' | 'quickStop' | 'recordedFile' | 'gallery'

/** In the tab's session storage: what is refused, with blanks between. */
export const refusalsKey = 'device refuses'

/** A browser grants nearly everything. It can be told to play a device that doesn't. */
export function refuses(what: BrowserRefusal): boolean {
  return sessionStorage.getItem(refusalsKey)?.split(' ').includes(what) === true
}
