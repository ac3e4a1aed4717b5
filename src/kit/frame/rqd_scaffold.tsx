import type { ReactNode } from 'react'
import { ZVNavBar } from './zv_nav_bar'
import { ZVScaffold } from './zv_scaffold'

interface RQDScaffoldProps {
  title?: ReactNode
  /** In place of the standard top bar. */
  appBar?: ReactNode
  /** Of the standard top bar. */
  navColor?: string | undefined
  leading?: ReactNode
  actions?: ReactNode
  /** Of the page. */
  backgroundColor?: string | undefined
  body: ReactNode
}

/** The frame of a page whose top bar may have a colour of its own. */
export function RQDScaffold(props: RQDScaffoldProps) {
  const { appBar, navColor, backgroundColor, body, ...bar } = props
  return (
    <ZVScaffold
      appBar={appBar ?? <ZVNavBar backgroundColor={navColor} {...bar} />}
      backgroundColor={backgroundColor}
      body={body}
    />
  )
}
