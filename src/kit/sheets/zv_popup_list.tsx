import { type ComponentProps, useLayoutEffect, useRef } from 'react'
import { useLayer } from '../navigation/zv_navigator_view'
import './zv_popup_list.css'

interface ZVPopupListProps extends ComponentProps<'div'> {
  /** Which of its rows is chosen: it opens there. */
  choice?: unknown
}

/**
 * What scrolls in a sheet, menu or dialog. It shows whether more follows, and has the ground of the
 * place that it stands in.
 */
export function ZVPopupList({ choice, className = '', ...rest }: ZVPopupListProps) {
  const layer = useLayer()
  const list = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    // a tap that chooses another row also closes the layer
    if (list.current && choice !== undefined && layer.isLive) showChosen(list.current)
  }, [choice, layer])
  useLayoutEffect(() => (list.current ? fade(list.current) : undefined), [])
  return <div ref={list} className={`zv-popup-list ${className}`} {...rest} />
}

/** `scrollIntoView` would also move the sheet, which is still sliding in. */
function showChosen(list: HTMLElement): void {
  const chosen = list.querySelector('[aria-pressed=true], [aria-checked=true], [aria-current=true]')
  if (!chosen) return
  const { top, height } = chosen.getBoundingClientRect()
  list.scrollTop += top - list.getBoundingClientRect().top - (list.clientHeight - height) / 2
}

/** Tells the style sheet how much more lies beyond each edge. The parts come and go, and may grow. */
function fade(list: HTMLElement): () => void {
  const follow = () => {
    const before = list.scrollTop
    const after = list.scrollHeight - list.clientHeight - before
    list.style.setProperty('--zv-popup-list-before', `${Math.min(before, 64)}px`)
    list.style.setProperty('--zv-popup-list-after', `${Math.min(after, 64)}px`)
  }
  const sizes = new ResizeObserver(follow)
  const watchParts = () => {
    sizes.disconnect()
    for (const part of [list, ...list.children]) sizes.observe(part)
  }
  const parts = new MutationObserver(watchParts)
  parts.observe(list, { childList: true })
  watchParts()
  list.addEventListener('scroll', follow)
  return () => {
    parts.disconnect()
    sizes.disconnect()
    list.removeEventListener('scroll', follow)
  }
}
