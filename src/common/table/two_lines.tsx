import type { ReactNode } from 'react'
import './two_lines.css'

/** A cell of a table with a grey second line. */
export function TwoLines({ first, second }: { first: string; second: ReactNode }) {
  return (
    <div className="two-lines">
      <span>{first}</span>
      <span>{second}</span>
    </div>
  )
}
