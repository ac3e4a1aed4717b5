import { onEnd } from './lifetime'

const holders = new Set<() => boolean>()
const typed = new WeakSet<EventTarget>()

/** Tells whether a screen holds work that a new start of the app would lose. Typed text is seen by itself. */
export function holdsWork(hasWork: () => boolean, signal: AbortSignal): void {
  holders.add(hasWork)
  onEnd(signal, () => holders.delete(hasWork))
}

/** Whether the user has made something that is not sent yet, on any screen that is open. */
export function hasUnsentWork(): boolean {
  return [...holders].some((hasWork) => hasWork()) || hasTypedText()
}

export function followTyping(): void {
  window.addEventListener('input', ({ target }) => target && typed.add(target), true)
}

function hasTypedText(): boolean {
  const fields = document.querySelectorAll<HTMLInputElement | HTMLTextAreaElement>(
    'textarea, input:not([type=search], [type=checkbox], [type=radio], [type=range])',
  )
  return [...fields].some((field) => typed.has(field) && field.value !== '')
}
