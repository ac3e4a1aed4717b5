import { type KeyboardEvent, type ReactNode, useLayoutEffect, useRef } from 'react'
import './qor_tab_bar.css'

export interface QorTab<Value> {
  value: Value
  label: string
  /** In brackets after the label. */
  count?: number | undefined
  /** A count in a red dot; none while it is 0. */
  badge?: number | undefined
  /** Before the label, or above it at the foot of the screen. */
  icon?: ReactNode
}

interface QorTabBarProps<Value> {
  tabs: readonly QorTab<Value>[]
  selected: Value
  /** Also told of a tap on the selected tab, on which some lists load again. */
  onSelect: (value: Value) => void
  /**
   * - `line`: a strip across the page, the selected label underlined
   * - `segments`: a switch, as in a top bar
   * - `pills`, `outlines`: round buttons from the left, the selected one filled or outlined
   * - `foot`: the bar at the foot of the app
   */
  look?: 'line' | 'segments' | 'pills' | 'outlines' | 'foot'
  className?: string
}

/** The tabs of every screen. More than fit are scrolled, and the selected one stays in sight. */
export function QorTabBar<Value>(props: QorTabBarProps<Value>) {
  const { tabs, selected, onSelect, look = 'line', className = '' } = props
  const bar = useRef<HTMLDivElement>(null)
  const present = tabs.findIndex(({ value }) => value === selected)
  useLayoutEffect(() => centerTab(bar.current, present), [present])
  const followKey = (event: KeyboardEvent, from: number) => {
    const targets: Record<string, number> = {
      ArrowLeft: (from || tabs.length) - 1,
      ArrowRight: (from + 1) % tabs.length,
      Home: 0,
      End: tabs.length - 1,
    }
    const tab = bar.current?.children[targets[event.key] ?? -1]
    if (!(tab instanceof HTMLElement)) return
    event.preventDefault()
    tab.focus()
    tab.click()
  }
  return (
    <div ref={bar} role="tablist" className={`qor-tab-bar qor-tab-bar--${look} ${className}`}>
      {tabs.map(({ value, label, count, badge = 0, icon }, index) => (
        <button
          key={index}
          type="button"
          role="tab"
          aria-selected={index === present}
          tabIndex={index === Math.max(present, 0) ? 0 : -1}
          className="qor-tab-bar__tab"
          onClick={() => onSelect(value)}
          onKeyDown={(event) => followKey(event, index)}
        >
          {icon}
          <span className="qor-tab-bar__label">
            {label}
            {count !== undefined && (
              <>
                {' ('}
                <span className="qor-tab-bar__count">{count}</span>)
              </>
            )}
            {badge > 0 && <span className="qor-tab-bar__badge">{badge > 99 ? '99+' : badge}</span>}
          </span>
        </button>
      ))}
    </div>
  )
}

// `scrollIntoView` would also move a page that is still sliding in
function centerTab(bar: HTMLElement | null, index: number): void {
  const tab = bar?.children[index]
  if (!bar || !(tab instanceof HTMLElement)) return
  bar.scrollTo({ left: tab.offsetLeft - (bar.clientWidth - tab.offsetWidth) / 2 })
}
