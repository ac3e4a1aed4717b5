// What Chromium 109 lacks of what the app and its packages use, but not in workers. Loads before all else.
const arrayMethods = {
  toReversed() {
    return [...this].reverse()
  },
  toSorted(compare) {
    return [...this].sort(compare)
  },
  toSpliced(...change) {
    const copy = [...this]
    copy.splice(...change)
    return copy
  },
  // `splice` counts a negative index from the end, as `with` does: `[1, 2, 3].with(-1, 9)` gives
  // `[1, 2, 9]`.
  with(index, value) {
    const copy = [...this]
    copy.splice(index, 1, value)
    return copy
  },
}
for (const [name, value] of Object.entries(arrayMethods)) {
  if (name in Array.prototype) continue
  // Defined this way the method isn't enumerable, so `for...in` over an array doesn't list it.
  Object.defineProperty(Array.prototype, name, { value, configurable: true, writable: true })
}

AbortSignal.any ??= (signals) => {
  const controller = new AbortController()
  for (const signal of signals) {
    const abort = () => controller.abort(signal.reason)
    // A signal that has already aborted fires no further event, so its state is checked first.
    if (signal.aborted) abort()
    else signal.addEventListener('abort', abort, { signal: controller.signal })
  }
  return controller.signal
}

URL.canParse ??= (...address) => {
  try {
    return Boolean(new URL(...address))
  } catch {
    return false
  }
}

if (!('onscrollend' in window)) {
  const rests = new WeakMap()
  const follow = ({ target }) => {
    clearTimeout(rests.get(target))
    rests.set(
      target,
      setTimeout(() => target.dispatchEvent(new Event('scrollend')), 200),
    )
  }
  // Scroll events of elements don't bubble, so they are caught in the capture phase.
  addEventListener('scroll', follow, { capture: true, passive: true })
}
