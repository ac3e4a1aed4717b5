/**
 * The browser takes the end of a quick swipe for the begin of a glide, also where `touch-action` lets it move
 * nothing that way, and the next tap, wherever it falls, for the hand that stops the glide: it makes no click. A
 * swipe that the page keeps to itself has no glide.
 */
export function endGlides(): void {
  window.addEventListener('touchstart', watch, { capture: true, passive: true })
}

/** Only such a surface, and only until the finger has left: before it scrolls, the browser waits for the answer. */
function watch({ target, changedTouches: [from] }: TouchEvent): void {
  const touched = target as HTMLElement
  const way = keptWay(touched)
  // a slider of the browser's own moves by what would be kept, and has no glide
  if (!way || touched.matches('input')) return
  const life = new AbortController()
  const { signal } = life
  const keep = (event: TouchEvent) => {
    const isKept = way === 'all' || isSideways(from, event.changedTouches[0])
    if (event.cancelable && isKept) event.preventDefault()
  }
  const end = ({ targetTouches }: TouchEvent) => targetTouches.length === 0 && life.abort()
  touched.addEventListener('touchmove', keep, { passive: false, signal })
  touched.addEventListener('touchend', end, { signal })
  touched.addEventListener('touchcancel', end, { signal })
}

/** Which swipes are not the browser's, up to what scrolls by itself. */
function keptWay(element: Element | null): 'all' | 'sideways' | undefined {
  if (!element) return undefined
  const { touchAction, overflowX, overflowY } = getComputedStyle(element)
  if (touchAction === 'none') return 'all'
  if (touchAction === 'pan-y') return 'sideways'
  return /auto|scroll/.test(overflowX + overflowY) ? undefined : keptWay(element.parentElement)
}

function isSideways(from?: Touch, to?: Touch): boolean {
  if (!from || !to) return false
  return Math.abs(to.clientX - from.clientX) > Math.abs(to.clientY - from.clientY)
}
