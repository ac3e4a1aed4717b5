import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import type { MarkingGate } from './marking_gate'
import './marking_gate_group.css'

interface MarkingGateGroupProps {
  gate: MarkingGate
  label: string
  className: string
  children: ReactNode
}

/** Keys that score. What is said of all as one draws none of them anew. */
export const MarkingGateGroup = observer(function MarkingGateGroup(props: MarkingGateGroupProps) {
  const { gate, label, className, children } = props
  return (
    <div
      className={`marking-gate-group ${gate.isRefusing ? 'marking-gate-group--refusing' : ''} ${className}`}
      role="group"
      aria-label={label}
      aria-disabled={gate.isResting}
    >
      {children}
    </div>
  )
})
