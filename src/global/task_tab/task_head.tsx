import type { ReactNode } from 'react'
import { MenuArrow, RowArrow } from '../../common/icons/arrows'
import { ZVInkWell, type ZVInkWellProps } from '../../kit/buttons/zv_ink_well'
import './task_head.css'

interface LinesProps {
  /** The last line: spans, which get a stroke between them. */
  facts: ReactNode
  className?: string | undefined
  /** The lines above it. */
  children: ReactNode
}

interface TaskHeadProps extends LinesProps {
  isExpanded: boolean
  onToggle: () => void
  /** In place of the arrow: why there is nothing to fold out. */
  note?: string | undefined
}

/** The upper part of a task's card. A tap on it folds the entries out or in. */
export function TaskHead(props: TaskHeadProps) {
  const { isExpanded, onToggle, note, ...lines } = props
  const end = note ? <small>{note}</small> : <MenuArrow isOpen={isExpanded} />
  return <Lines {...lines} callBack={onToggle} clickGap={0} pressed={isExpanded} end={end} />
}

/** A task's card without entries: a tap on it opens a screen. */
export function TaskLink({ onTap, ...lines }: LinesProps & { onTap: () => void }) {
  return <Lines {...lines} callBack={onTap} end={<RowArrow isLarge />} />
}

function Lines(props: LinesProps & ZVInkWellProps & { end: ReactNode }) {
  const { facts, end, className = '', children, ...inkWell } = props
  return (
    <ZVInkWell {...inkWell} className={`task-head ${className}`}>
      {children}
      <span className="task-head__facts">
        {facts}
        {end}
      </span>
    </ZVInkWell>
  )
}
