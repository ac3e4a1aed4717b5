import { observer } from 'mobx-react-lite'
import { type ReactNode, useLayoutEffect, useRef, useState } from 'react'
import type { QorTab } from './qor_tab_bar'
import './qor_tab_views.css'

interface QorTabViewsProps<Value> {
  tabs: readonly QorTab<Value>[]
  selected: Value
  /** Told of a swipe to another page. Absent: the pages can't be swiped. */
  onSelect?: ((value: Value) => void) | undefined
  /** A page that has left the screen is discarded, and built anew when it returns. */
  discards?: boolean
  children: (value: Value) => ReactNode
}

/** The pages below a `QorTabBar`. Each is built when it is first selected, and then kept. */
export const QorTabViews = observer(function QorTabViews<Value>({
  tabs,
  selected,
  onSelect,
  discards = false,
  children,
}: QorTabViewsProps<Value>) {
  const strip = useRef<HTMLDivElement>(null)
  /** Of a page, when the strip was last put in its place. */
  const width = useRef(0)
  const [visited, setVisited] = useState([selected])
  const [isMoving, setIsMoving] = useState(false)
  if (!visited.includes(selected)) setVisited([...visited, selected])
  else if (discards && !isMoving && visited.length > 1) setVisited([selected])
  const present = tabs.findIndex(({ value }) => value === selected)
  useLayoutEffect(() => {
    const view = strip.current
    if (!view) return undefined
    width.current = view.clientWidth
    // a swipe is on its way there already
    if (pageInSight(view) !== present) view.scrollLeft = present * width.current
    // the browser does not always snap again when the width changes
    const sizes = new ResizeObserver(() => {
      if (view.clientWidth === width.current) return
      width.current = view.clientWidth
      view.scrollLeft = present * width.current
    })
    sizes.observe(view)
    return () => sizes.disconnect()
  }, [present])
  const follow = (view: HTMLElement) => {
    // a device that is turned has not swiped
    if (view.clientWidth !== width.current) return
    const page = pageInSight(view)
    // Chromium 109 doesn't tell the end of scrolling
    setIsMoving(Math.abs(leftOf(view.children[page]) - leftOf(view)) > 1)
    const tab = tabs[page]
    if (tab && tab.value !== selected) onSelect?.(tab.value)
  }
  return (
    <div
      ref={strip}
      className={`qor-tab-views ${onSelect ? 'qor-tab-views--swiped' : ''}`}
      onScroll={(event) => follow(event.currentTarget)}
    >
      {tabs.map(({ value, label }) => (
        <div
          key={String(value)}
          role="tabpanel"
          aria-label={label}
          className="qor-tab-views__page"
          hidden={value !== selected && !isMoving}
        >
          {visited.includes(value) && children(value)}
        </div>
      ))}
    </div>
  )
})

/** Exact, as `clientWidth` isn't. */
function leftOf(element: Element | undefined): number {
  return element?.getBoundingClientRect().left ?? 0
}

function pageInSight(strip: HTMLElement): number {
  return Math.round(strip.scrollLeft / strip.clientWidth)
}
