import type { ReactNode } from 'react'
import { MenuArrow } from '../../common/icons/arrows'
import { ZVInkWell } from '../../kit/buttons/zv_ink_well'
import './task_head.css'

interface TaskHeadProps {
  isExpanded: boolean
  onToggle: () => void
  /** The last line: spans, which get a stroke between them. */
  facts: ReactNode
  /** In place of the arrow: why there is nothing to fold out. */
  note?: string | undefined
  className?: string | undefined
  /** The lines above it. */
  children: ReactNode
}

/** The upper part of a task's card. A tap on it folds the entries out or in. */
export function TaskHead(props: TaskHeadProps) {
  const { isExpanded, onToggle, facts, note, className = '', children } = props
  return (
    <ZVInkWell
      callBack={onToggle}
      clickGap={0}
      pressed={isExpanded}
      className={`task-head ${className}`}
    >
      {children}
      <span className="task-head__facts">
        {facts}
        {note ? <small>{note}</small> : <MenuArrow isOpen={isExpanded} />}
      </span>
    </ZVInkWell>
  )
}
