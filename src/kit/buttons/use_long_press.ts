import { type PointerEvent, useRef } from 'react'
import { ignoreClick } from './ignore_click'

const pressTime = 500
/** A resting finger trembles. */
const slack = 10

/** The properties of an element on which a finger, or the mouse, can rest. */
export function useLongPress(onLongPress: (down: PointerEvent) => void, onRelease?: () => void) {
  const press = useRef({ timer: 0, x: 0, y: 0, isLong: false })
  const end = () => clearTimeout(press.current.timer)
  return {
    onPointerDown: (down: PointerEvent) => {
      const { isPrimary, clientX: x, clientY: y } = down
      end()
      // two fingers magnify
      if (!isPrimary) return
      const timer = window.setTimeout(() => {
        press.current.isLong = true
        onLongPress(down)
      }, pressTime)
      press.current = { timer, x, y, isLong: false }
    },
    onPointerMove: ({ clientX, clientY }: PointerEvent) => {
      const { x, y } = press.current
      if (Math.hypot(clientX - x, clientY - y) > slack) end()
    },
    onPointerUp: () => {
      end()
      if (press.current.isLong) ignoreClick()
      onRelease?.()
    },
    onPointerCancel: () => {
      end()
      onRelease?.()
    },
    // the browser's own menu for pictures
    onContextMenu: (event: { preventDefault: () => void }) => event.preventDefault(),
  }
}
