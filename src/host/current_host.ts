import type { Host } from './host'

let current: Host | undefined

/** What the app runs on. */
export function host(): Host {
  if (!current) throw new Error('The app has no host yet.')
  return current
}

/** Called once by the entry routine, and by tests. */
export function setHost(value: Host): void {
  current = value
}
