import { useDrag } from '@use-gesture/react'
import { observer } from 'mobx-react-lite'
import {
  type CSSProperties,
  type ReactNode,
  useEffect,
  useEffectEvent,
  useRef,
  useState,
} from 'react'
import { ignoreClick } from '../../kit/buttons/ignore_click'
import { ZVDismissibleState } from './zv_dismissible_state'
import './zv_dismissible.css'

interface ZVDismissibleProps {
  /** What the swipe uncovers: a button like 删除. */
  background: ReactNode
  actionWidth?: number
  /** Asked whenever the row opens, and awaited for as long as it takes. Only a yes removes it. */
  confirmDismiss: () => Promise<boolean | undefined>
  /** Told once, when the row has collapsed. */
  onDismissed: () => void
  children: ReactNode
}

const collapseTime = 300

/** A row that is swiped to the left to uncover an action. Its `key` must name what it shows. */
export const ZVDismissible = observer(function ZVDismissible(props: ZVDismissibleProps) {
  const { background, actionWidth = 80, confirmDismiss, onDismissed, children } = props
  const [state] = useState(() => new ZVDismissibleState())
  const { status, progress } = state
  const row = useRef<HTMLDivElement>(null)
  useDrag(
    ({ last, delta, velocity, direction }) => {
      const width = row.current?.offsetWidth ?? actionWidth
      state.drag(-delta[0] / width)
      if (!last) return
      ignoreClick()
      const speed = [velocity[0] * direction[0] * 1000, velocity[1] * 1000] as const
      if (state.release(speed, actionWidth / width)) {
        confirmDismiss().then(
          (dismisses) => state.answer(dismisses),
          () => state.answer(false),
        )
      }
    },
    { target: row, axis: 'x', threshold: 8, pointer: { capture: false, keys: false } },
  )
  const end = useEffectEvent(() => state.end() && onDismissed())
  useEffect(() => {
    const timer = status === 'collapsing' ? setTimeout(() => end(), collapseTime) : undefined
    return () => clearTimeout(timer)
  }, [status])
  const style = { '--action-width': `${actionWidth}px`, '--progress': progress } as CSSProperties
  return (
    <div
      ref={row}
      className={`zv-dismissible zv-dismissible--${status}`}
      style={style}
      inert={state.isLeaving}
    >
      <div className="zv-dismissible__slide">
        <div className="zv-dismissible__content">{children}</div>
        <div className="zv-dismissible__action">{background}</div>
      </div>
    </div>
  )
})
