/** Tells whenever the app goes to the background, or another window takes its place in front. */
export function onAppInactive(listener: () => void, signal: AbortSignal): void {
  window.addEventListener('blur', () => listener(), { signal })
  document.addEventListener('visibilitychange', () => document.hidden && listener(), { signal })
}
