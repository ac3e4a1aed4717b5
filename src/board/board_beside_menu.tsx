import { useLayoutEffect, useRef } from 'react'
import { flushSync } from 'react-dom'
import type { ZVLayer } from '../kit/navigation/zv_navigator'
import { useLayer } from '../kit/navigation/zv_navigator_view'
import { isPalm, slop } from './board_hands'
import { sizeOf } from './board_input'
import './board_beside_menu.css'

/**
 * Stands in a popup before its menu, over the board, where `className` places it. A stroke that begins
 * here closes the popup and is the board's, and a tap only closes it.
 */
export function BoardBesideMenu({ className }: { className: string }) {
  const layer = useLayer()
  const view = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    if (view.current) listen(view.current, layer)
  }, [layer])
  return <div ref={view} className={`board-beside-menu ${className}`} />
}

/** Until the menu closes: a hand that has rested meanwhile doesn't draw when it moves on. */
function listen(view: HTMLElement, layer: ZVLayer): void {
  const options = { signal: layer.signal, passive: false }
  /** What the pointers have done here: a hand may rest while its pen chooses in the menu. */
  let kept: PointerEvent[] = []
  const forget = ({ pointerId }: PointerEvent) => {
    kept = kept.filter((one) => one.pointerId !== pointerId)
  }
  const begin = (event: PointerEvent) => {
    view.setPointerCapture(event.pointerId)
    kept.push(event)
  }
  const move = (event: PointerEvent) => {
    const start = kept.find(({ pointerId }) => pointerId === event.pointerId)
    if (!start) return
    kept.push(...event.getCoalescedEvents())
    const reach = Math.hypot(event.clientX - start.clientX, event.clientY - start.clientY)
    if (reach < slop || isPalm(event.pointerType, sizeOf(event))) return
    // only then what lies below can be found and touched
    flushSync(() => layer.close())
    for (const one of kept) handOn(one)
  }
  const end = (event: PointerEvent) => {
    // a finger's tap makes no click here by itself
    if (kept.some(({ pointerId }) => pointerId === event.pointerId)) view.click()
    forget(event)
  }
  view.addEventListener('pointerdown', begin, options)
  view.addEventListener('pointermove', move, options)
  view.addEventListener('pointerup', end, options)
  view.addEventListener('pointercancel', forget, options)
  // otherwise the browser keeps the first few pixels of a finger's way to itself
  view.addEventListener('touchstart', (event) => event.preventDefault(), options)
}

/** The board tells a pinch and a palm from a stroke by their times too. */
function handOn(event: PointerEvent): void {
  const copy = new PointerEvent(event.type, event)
  Object.defineProperty(copy, 'timeStamp', { value: event.timeStamp })
  document.elementFromPoint(event.clientX, event.clientY)?.dispatchEvent(copy)
}
