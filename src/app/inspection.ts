import { QorEnvironment } from '../global/qor_environment'
import { host } from '../host/current_host'
import { QorRouter } from '../kit/navigation/qor_router'

const inside = { QorRouter, QorEnvironment, host }
export type AppInside = typeof inside

declare global {
  interface Window {
    /** Defined before the start by whoever drives the browser; no address or message can. */
    qorInspect?: (app: AppInside) => void
  }
}

/** Lets a test that drives the browser open any screen, and ask the host. */
export function offerInspection(): void {
  if (typeof window.qorInspect === 'function') window.qorInspect(inside)
}
