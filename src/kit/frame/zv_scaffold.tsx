import { type ReactNode, useLayoutEffect, useState } from 'react'
import { ZVNavBar, type ZVNavBarProps } from './zv_nav_bar'
import './zv_scaffold.css'

export interface ZVScaffoldProps extends Omit<ZVNavBarProps, 'backgroundColor'> {
  /** In place of the standard top bar. */
  appBar?: ReactNode
  hideNavBar?: boolean | undefined
  /** Of the page. */
  backgroundColor?: string | undefined
  body: ReactNode
  /** Whether the body gives way to the keyboard; else the keyboard covers its foot. */
  resizeInset?: boolean | undefined
}

/** The frame of a page: a top bar above the body. */
export function ZVScaffold(props: ZVScaffoldProps) {
  const { appBar, hideNavBar = false, backgroundColor, body, resizeInset = true, ...bar } = props
  const restingHeight = useRestingHeight()
  return (
    <div
      className="zv-scaffold"
      style={{ backgroundColor, height: resizeInset ? undefined : restingHeight }}
    >
      {!hideNavBar && (appBar ?? <ZVNavBar {...bar} />)}
      <div className="zv-scaffold__body">{body}</div>
    </div>
  )
}

/** The height of the window without a keyboard. */
function useRestingHeight(): number {
  const [size, setSize] = useState(windowSize)
  useLayoutEffect(() => {
    const follow = () => setSize((before) => (hasKeyboardOpened(before) ? before : windowSize()))
    window.addEventListener('resize', follow)
    return () => window.removeEventListener('resize', follow)
  }, [])
  return size.height
}

const windowSize = () => ({ width: window.innerWidth, height: window.innerHeight })

function hasKeyboardOpened(before: { width: number; height: number }): boolean {
  const isTyping = document.activeElement?.matches('input, textarea') === true
  return isTyping && window.innerWidth === before.width && window.innerHeight < before.height
}
