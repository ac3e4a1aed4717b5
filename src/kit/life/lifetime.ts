// What a screen starts ends with its signal. `reaction` and `addEventListener` take one too.

/** Runs `end` when the signal is aborted, and at once if it is already. */
export function onEnd(signal: AbortSignal, end: () => void): void {
  if (signal.aborted) end()
  else signal.addEventListener('abort', end, { once: true })
}

export function after(milliseconds: number, step: () => void, signal: AbortSignal): void {
  if (signal.aborted) return
  const cancel = () => clearTimeout(timer)
  const timer = setTimeout(() => {
    signal.removeEventListener('abort', cancel)
    step()
  }, milliseconds)
  signal.addEventListener('abort', cancel, { once: true })
}

export function every(milliseconds: number, step: () => void, signal: AbortSignal): void {
  const timer = setInterval(step, milliseconds)
  onEnd(signal, () => clearInterval(timer))
}
