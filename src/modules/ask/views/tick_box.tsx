import type { ReactNode } from 'react'
import { Tick } from '../../../common/icons/tick'

interface TickBoxProps {
  mark: boolean | 'mixed'
  onTap: () => void
  /** Of a box that stands alone. */
  label?: string
  className: string
  children?: ReactNode
}

/** A round box, which what follows it ticks too. */
export function TickBox({ mark, onTap, label, className, children }: TickBoxProps) {
  return (
    <button
      type="button"
      role="checkbox"
      aria-checked={mark}
      aria-label={label}
      className={className}
      onClick={onTap}
    >
      <Tick mark={mark} />
      {children}
    </button>
  )
}
