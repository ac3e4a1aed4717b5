import type { ReactNode } from 'react'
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
  return (
    <div
      className="zv-scaffold"
      style={{ backgroundColor, height: resizeInset ? undefined : 'var(--resting-height, 100%)' }}
    >
      {!hideNavBar && (appBar ?? <ZVNavBar {...bar} />)}
      <div className="zv-scaffold__body">{body}</div>
    </div>
  )
}
