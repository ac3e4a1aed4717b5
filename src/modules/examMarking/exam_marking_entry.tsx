import type { ReactNode } from 'react'
import { ZVSingleBtn } from '../../kit/buttons/zv_single_btn'
import './exam_marking_entry.css'

/** The entries of a card, side by side where there is room. */
export function ExamMarkingEntries({ children }: { children: ReactNode }) {
  return <div className="exam-marking-entries">{children}</div>
}

interface ExamMarkingEntryProps {
  icon: string
  text: string
  /** How many wait there. */
  count?: number
  isDimmed?: boolean
  /** Absent: there is nothing to do now. */
  callBack: (() => void) | undefined
}

/** Leads to a kind of work. */
export function ExamMarkingEntry(props: ExamMarkingEntryProps) {
  const { icon, text, count, isDimmed = false, callBack } = props
  return (
    <ZVSingleBtn
      callBack={callBack}
      className={`exam-marking-entry ${isDimmed ? 'exam-marking-entry--dimmed' : ''}`}
    >
      <img src={`images/${icon}.svg`} alt="" width={22} height={22} />
      <span>
        {text}
        {count !== undefined && (
          <>
            （<em>{count}</em>）
          </>
        )}
      </span>
    </ZVSingleBtn>
  )
}
