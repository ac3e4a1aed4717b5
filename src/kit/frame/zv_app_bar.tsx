import { observer } from 'mobx-react-lite'
import { type ReactNode, type RefObject, useLayoutEffect, useRef, useState } from 'react'
import { host } from '../../host/current_host'
import { isDarkColor } from './is_dark_color'
import { zvNavigator } from '../navigation/zv_navigator'
import { useLayer } from '../navigation/zv_navigator_view'
import './zv_app_bar.css'

interface ZVAppBarProps {
  /** A row from the left. */
  children?: ReactNode
  /** Behind the row. */
  barColor?: string | undefined
  /** Of the whole bar, the strip under the status bar included. */
  backgroundColor?: string | undefined
  /** 0: no shadow. */
  elevation?: number | undefined
  /** 0: only the strip under the status bar. */
  toolbarHeight?: number | undefined
  /** At the end of the row, or on a line of its own when it and the title can't both be read. */
  menu?: ReactNode
}

/** What back button and gaps take of the row beside a title and a menu. */
const otherWidth = 84

/** The bar at the top of a screen, below the status bar. */
export const ZVAppBar = observer(function ZVAppBar(props: ZVAppBarProps) {
  const { barColor, backgroundColor = 'white', elevation = 0.2, toolbarHeight = 56 } = props
  const bar = useRef<HTMLElement>(null)
  const isFull = useFullRow(bar)
  const menu = props.menu && <div className="zv-app-bar__menu">{props.menu}</div>
  useStatusBarIcons(bar, backgroundColor)
  return (
    <header
      ref={bar}
      className={`zv-app-bar ${elevation > 0 ? 'zv-app-bar--raised' : ''}`}
      style={{ backgroundColor }}
    >
      <div className="zv-app-bar__row" style={{ background: barColor, height: toolbarHeight }}>
        {props.children}
        {!isFull && menu}
      </div>
      {isFull && menu}
    </header>
  )
})

/** Whether a title and the menu beside it are too long for one line. */
function useFullRow(bar: RefObject<HTMLElement | null>): boolean {
  const [isFull, setIsFull] = useState(false)
  useLayoutEffect(() => {
    const header = bar.current
    const menu = header?.querySelector<HTMLElement>('.zv-app-bar__menu > *')
    if (!header || !menu) return undefined
    const measure = () => {
      const title = header.querySelector('h1')?.scrollWidth ?? 0
      setIsFull(title + menu.offsetWidth + otherWidth > header.clientWidth)
    }
    measure()
    const observer = new ResizeObserver(measure)
    observer.observe(header)
    return () => observer.disconnect()
  })
  return isFull
}

/** The device draws its clock and battery over the bar of the uppermost page. */
function useStatusBarIcons(bar: RefObject<HTMLElement | null>, backgroundColor: string): void {
  const isShown = zvNavigator.topPage === useLayer()
  useLayoutEffect(() => {
    if (!isShown || !bar.current) return
    const isDark = isDarkColor(getComputedStyle(bar.current).backgroundColor)
    host().display.setStatusBarIcons(isDark ? 'light' : 'dark')
    // oxlint-disable-next-line react/exhaustive-effect-dependencies -- the computed colour follows it
  }, [isShown, bar, backgroundColor])
}
