import type { ReactNode } from 'react'
import { useBackHandler } from '../../kit/navigation/zv_navigator_view'
import { ZVScaffold } from '../../kit/frame/zv_scaffold'
import './qor_safe_stack.css'

interface QorSafeStackProps {
  title: string
  /** Each fills the page below the top bar; the first lies at the bottom. */
  children: ReactNode
  /** At the right end of the top bar. */
  actions?: ReactNode
  /** In place of actions, a `CommonTextMenuBtn`: it gets a line of its own beside a long title. */
  menu?: ReactNode
  /** In place of the back button. */
  leading?: ReactNode
  elevation?: number | undefined
  /** What the back button and the back key do. Absent, they close the screen. */
  navBackClick?: (() => void) | undefined
  /** What the back key does when that is not what the back button does. */
  onWillPop?: (() => void) | undefined
  /** Whether the page gives way to the keyboard. */
  resizeInset?: boolean | undefined
  /** In place of the standard top bar. */
  topBar?: ReactNode
}

/** The frame of most screens. */
export function QorSafeStack(props: QorSafeStackProps) {
  const { children, topBar, onWillPop, ...scaffold } = props
  const backKey = onWillPop ?? props.navBackClick
  return (
    <ZVScaffold
      {...scaffold}
      appBar={topBar}
      body={
        <div className="qor-safe-stack">
          {backKey && <BackKey onPress={backKey} />}
          {children}
        </div>
      }
    />
  )
}

/** Takes the back key while it is shown. One that stands later in the page goes first. */
export function BackKey({ onPress }: { onPress: () => void }) {
  useBackHandler(onPress)
  return null
}
