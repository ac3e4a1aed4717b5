import { vi } from 'vitest'
import type { AppLifecycleState } from '../common/device/app_lifecycle'

/** Gives the test a window and a document. The answer takes the app through these states. */
export function playLifecycle(): (...states: AppLifecycleState[]) => void {
  const window = new EventTarget()
  const document = Object.assign(new EventTarget(), { hidden: false })
  vi.stubGlobal('window', window).stubGlobal('document', document)
  return (...states) => {
    for (const state of states) {
      document.hidden = state === 'paused'
      if (state === 'inactive') window.dispatchEvent(new Event('blur'))
      else document.dispatchEvent(new Event('visibilitychange'))
    }
  }
}
