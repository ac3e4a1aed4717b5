import { type PointerEvent, useRef } from 'react'

/** A finger that has rested so long is not about to scroll. */
const restTime = 90
const slack = 8
/** A wider surface takes an even tint, where a disc would look like a stain. */
const rowWidth = 240

const visible = { visibility: 'visible' }
const spread = [
  { opacity: 0.16, transform: 'translate(-50%, -50%) scale(0.1)', ...visible },
  { opacity: 0.12, offset: 0.5 },
  { opacity: 0, transform: 'translate(-50%, -50%) scale(1)', ...visible },
]
const tint = [
  { opacity: 0, ...visible },
  { opacity: 0.08, offset: 0.25 },
  { opacity: 0, ...visible },
]

type Touch = PointerEvent<HTMLElement>

/** The properties of a surface that shows where it is touched, in its child `zv-ink-well__ink`. */
export function useInk() {
  const touch = useRef({ timer: 0, x: 0, y: 0 })
  const end = ({ currentTarget }: Touch) => {
    clearTimeout(touch.current.timer)
    for (const animation of inkOf(currentTarget)?.getAnimations() ?? []) animation.cancel()
  }
  return {
    onPointerDown: ({ currentTarget: surface, clientX: x, clientY: y }: Touch) => {
      clearTimeout(touch.current.timer)
      const timer = window.setTimeout(() => showInk(surface, x, y), restTime)
      touch.current = { timer, x, y }
    },
    onPointerMove: (event: Touch) => {
      const { x, y } = touch.current
      if (event.buttons > 0 && Math.hypot(event.clientX - x, event.clientY - y) > slack) end(event)
    },
    onPointerCancel: end,
  }
}

function showInk(surface: HTMLElement, x: number, y: number): void {
  const ink = inkOf(surface)
  if (!ink) return
  const { left, top, width, height } = surface.getBoundingClientRect()
  const isRow = width > rowWidth
  const size = 2 * Math.hypot(width, height)
  Object.assign(ink.style, {
    left: `${x - left}px`,
    top: `${y - top}px`,
    width: `${size}px`,
    // of a row all takes the tint at once
    translate: isRow ? '-50% -50%' : '',
  })
  ink.animate(isRow ? tint : spread, { duration: 450, easing: 'ease-out' })
}

function inkOf(surface: HTMLElement): HTMLElement | null {
  return surface.querySelector<HTMLElement>(':scope > .zv-ink-well__ink')
}
