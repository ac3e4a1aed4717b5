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

/** Keys that score. That they rest shows on all as one: at every answer this draws no key anew. */
export const MarkingGateGroup = observer(function MarkingGateGroup(props: MarkingGateGroupProps) {
  const { gate, label, className, children } = props
  return (
    <div
      className={`marking-gate-group ${className}`}
      role="group"
      aria-label={label}
      aria-disabled={!gate.isOpen}
    >
      {children}
    </div>
  )
})
