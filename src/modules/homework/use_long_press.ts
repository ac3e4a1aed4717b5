import { type PointerEvent, useRef } from 'react'

const pressTime = 500
/** A resting finger trembles. */
const slack = 10

/** The properties of an element on which a finger, or the mouse, can rest. */
export function useLongPress(onLongPress: () => void) {
  const press = useRef({ timer: 0, x: 0, y: 0 })
  const end = () => clearTimeout(press.current.timer)
  return {
    onPointerDown: ({ isPrimary, clientX: x, clientY: y }: PointerEvent) => {
      end()
      // two fingers zoom
      if (isPrimary) press.current = { timer: window.setTimeout(onLongPress, pressTime), x, y }
    },
    onPointerMove: ({ clientX, clientY }: PointerEvent) => {
      const { x, y } = press.current
      if (Math.hypot(clientX - x, clientY - y) > slack) end()
    },
    onPointerUp: end,
    onPointerCancel: end,
    // the browser's own menu for pictures
    onContextMenu: (event: { preventDefault: () => void }) => event.preventDefault(),
  }
}
