import { observer } from 'mobx-react-lite'
import { type ReactNode, type RefObject, useLayoutEffect, useRef } from 'react'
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
}

/** The bar at the top of a screen, below the status bar. */
export const ZVAppBar = observer(function ZVAppBar(props: ZVAppBarProps) {
  const { barColor, backgroundColor = 'white', elevation = 0.2, toolbarHeight = 56 } = props
  const bar = useRef<HTMLElement>(null)
  useStatusBarIcons(bar, backgroundColor)
  return (
    <header
      ref={bar}
      className={`zv-app-bar ${elevation > 0 ? 'zv-app-bar--raised' : ''}`}
      style={{ backgroundColor }}
    >
      <div className="zv-app-bar__row" style={{ background: barColor, height: toolbarHeight }}>
        {props.children}
      </div>
    </header>
  )
})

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
