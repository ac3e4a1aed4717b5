/**
 * - `inactive`: another window, or a question of the system, has taken the focus
 * - `paused`: the app is in the background
 * - `resumed`: it is back from there
 */
export type AppLifecycleState = 'inactive' | 'paused' | 'resumed'

export function followLifecycle(
  listener: (state: AppLifecycleState) => void,
  signal: AbortSignal,
): void {
  const loseFocus = () => {
    // a tap on a question or a web page takes the focus too, but stays in the app
    if (document.activeElement?.tagName !== 'IFRAME') listener('inactive')
  }
  const changeVisibility = () => listener(document.hidden ? 'paused' : 'resumed')
  window.addEventListener('blur', loseFocus, { signal })
  document.addEventListener('visibilitychange', changeVisibility, { signal })
}

/** Tells whenever the app leaves the front, in either way. */
export function onAppInactive(listener: () => void, signal: AbortSignal): void {
  followLifecycle((state) => state !== 'resumed' && listener(), signal)
}
