import { type RefObject, type UIEvent, useEffect, useRef } from 'react'
import { type ZVLayer, zvNavigator } from './zv_navigator'

/**
 * While the display is turned for the screen above, a page is laid out in the other shape, and its
 * lists lose their place. They have it again when the display turns back. Answers the page's handler
 * for `onScrollCapture`.
 */
export function useKeptPlaces(layer: ZVLayer, view: RefObject<HTMLElement | null>) {
  const places = useRef(new WeakMap<EventTarget, number>())
  const isTurning = useRef(false)
  useEffect(() => {
    let width = window.innerWidth
    const restore = () => {
      isTurning.current = false
      if (!isUppermost(layer)) return
      for (const one of view.current?.querySelectorAll('*') ?? []) {
        const top = places.current.get(one)
        if (top !== undefined && top !== one.scrollTop) one.scrollTop = top
      }
    }
    const follow = () => {
      if (window.innerWidth === width) return
      width = window.innerWidth
      isTurning.current = true
      // by then the page has its contents for this shape
      requestAnimationFrame(restore)
    }
    window.addEventListener('resize', follow)
    return () => window.removeEventListener('resize', follow)
  }, [layer, view])
  return ({ target }: UIEvent) => {
    if (isUppermost(layer) && !isTurning.current) {
      places.current.set(target, (target as Element).scrollTop)
    }
  }
}

/** Not even a screen on its way out lies above it. */
function isUppermost(layer: ZVLayer): boolean {
  return zvNavigator.layers.findLast(({ options }) => options.kind === 'page') === layer
}
