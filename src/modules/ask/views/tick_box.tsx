import type { ReactNode } from 'react'

interface TickBoxProps {
  mark: boolean | 'mixed'
  onTap: () => void
  /** Of a box that stands alone. */
  label?: string
  className: string
  children?: ReactNode
}

const pictures = { true: '_select', false: '', mixed: '_mixed' }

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
      <img src={`images/correct_option${pictures[`${mark}`]}.svg`} alt="" width={20} height={20} />
      {children}
    </button>
  )
}
