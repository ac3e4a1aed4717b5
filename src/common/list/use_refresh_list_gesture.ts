import { type Handler, useDrag } from '@use-gesture/react'
import { type MouseEvent, type RefObject, useRef } from 'react'
import type { QorRefreshListHead } from './qor_refresh_list_head'
import type { QorRefreshListFoot } from './qor_refresh_list_pages'

/** An end of the list that follows the finger. */
interface Pull {
  end: { pullTo(distance: number): void; release(): void }
  /** 1 is down, as at the head of an ordinary list. */
  way: 1 | -1
  /** Where the finger was when the list had come to its end. */
  from: number
}

type Drag = Parameters<Handler<'drag'>>[0]

/**
 * Pulls a list beyond its ends with a finger, a pen or a mouse. Up to the end a drag is the
 * browser's own scrolling, and it is so again when the finger turns back to the rows.
 */
export function useRefreshListGesture(
  scroller: RefObject<HTMLElement | null>,
  head: QorRefreshListHead | undefined,
  pages: QorRefreshListFoot | undefined,
  isUpward = false,
) {
  const hasPulled = useRef(false)

  const begin = (from: number, direction: number): Pull | undefined => {
    if (!scroller.current) return undefined
    const { scrollTop, clientHeight, scrollHeight } = scroller.current
    const [way, back] = isUpward ? ([-1, 1] as const) : ([1, -1] as const)
    const scrolled = scrollTop * way
    if (head && direction * way > 0 && scrolled < 1) return { end: head, way, from }
    const isAtEnd = scrolled + clientHeight >= scrollHeight - 1
    return pages && direction * way < 0 && isAtEnd ? { end: pages, way: back, from } : undefined
  }

  // what it returns is `memo` in the next event of the same drag
  const follow = ({ event, last, movement: [, y], delta: [, step], memo }: Drag): Pull | null => {
    const pull = (memo as Pull | null | undefined) ?? begin(y, step)
    if (!pull) return null
    const distance = (y - pull.from) * pull.way
    const isOver = distance < 0 || event.type.endsWith('cancel')
    if (event.cancelable && !isOver) event.preventDefault()
    hasPulled.current = true
    pull.end.pullTo(isOver ? 0 : distance)
    if (last || isOver) pull.end.release()
    return isOver ? null : pull
  }

  const config = {
    axis: 'y',
    // a hand that clicks is not quite still
    threshold: 8,
    target: scroller,
    eventOptions: { passive: false },
  } as const
  useDrag(follow, { ...config, pointer: { touch: true, capture: false, keys: false } })
  // where there is a touch screen, the first one does not hear the mouse
  useDrag((drag) => (isMouse(drag.event) ? follow(drag) : null), {
    ...config,
    pointer: { capture: false, keys: false },
    enabled: 'ontouchstart' in window,
  })

  return {
    onPointerDownCapture: () => void (hasPulled.current = false),
    // the click with which a mouse ends a pull is for no row
    onClickCapture: (event: MouseEvent) => {
      if (hasPulled.current && event.detail > 0) event.stopPropagation()
    },
  }
}

function isMouse(event: Event): boolean {
  return event instanceof PointerEvent && event.pointerType === 'mouse'
}
