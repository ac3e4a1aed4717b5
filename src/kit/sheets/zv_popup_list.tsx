import { type ComponentProps, useEffect, useLayoutEffect, useRef } from 'react'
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
  useEffect(() => {
    // the style sheet follows the scrolling from Chromium 115 on
    if (list.current && !CSS.supports('animation-timeline: scroll()')) return fade(list.current)
    return undefined
  })
  return <div ref={list} className={`zv-popup-list ${className}`} {...rest} />
}

/** `scrollIntoView` would also move the sheet, which is still sliding in. */
function showChosen(list: HTMLElement): void {
  const chosen = list.querySelector('[aria-pressed=true], [aria-checked=true], [aria-current=true]')
  if (!chosen) return
  const { top, height } = chosen.getBoundingClientRect()
  list.scrollTop += top - list.getBoundingClientRect().top - (list.clientHeight - height) / 2
}

/** As the style sheet does it. The parts are watched because they may grow. */
function fade(list: HTMLElement): () => void {
  const follow = () => {
    const before = list.scrollTop
    const after = list.scrollHeight - list.clientHeight - before
    list.style.setProperty('--zv-popup-list-before', `${Math.min(before, 64)}px`)
    list.style.setProperty('--zv-popup-list-after', `${Math.min(after, 64)}px`)
  }
  const sizes = new ResizeObserver(follow)
  for (const part of [list, ...list.children]) sizes.observe(part)
  list.addEventListener('scroll', follow)
  return () => {
    sizes.disconnect()
    list.removeEventListener('scroll', follow)
  }
}
