import type { ReactNode } from 'react'
import { RowArrow } from '../../common/icons/arrows'
import { ZVSingleBtn } from '../../kit/buttons/zv_single_btn'
import { OwnPicture } from '../../kit/frame/own_picture'
import './task_entry.css'

/** The entries of a card: side by side where there is room, or always in one column. */
export function TaskEntries({
  isColumn = false,
  children,
}: {
  isColumn?: boolean
  children: ReactNode
}) {
  return <div className={`task-entries ${isColumn ? 'task-entries--column' : ''}`}>{children}</div>
}

interface TaskEntryProps {
  icon: string
  text: string
  /** How many wait there. */
  count?: number | undefined
  isDimmed?: boolean
  /** At the far end: why it leads nowhere. */
  hint?: string | undefined
  /** At the far end, in grey: how it stands. */
  note?: ReactNode
  hasArrow?: boolean
  /** Absent: there is nothing to do now. */
  callBack: (() => void) | undefined
}

/** Leads to a kind of work. */
export function TaskEntry(props: TaskEntryProps) {
  const { icon, text, count, isDimmed = false, hint, note, hasArrow = false, callBack } = props
  return (
    <ZVSingleBtn
      callBack={callBack}
      nullClickGray={!isDimmed}
      className={`task-entry ${isDimmed ? 'task-entry--dimmed' : ''}`}
    >
      <OwnPicture src={`images/${icon}.svg`} alt="" width={22} height={22} />
      <span>
        {text}
        {count !== undefined && (
          <>
            （<em>{count}</em>）
          </>
        )}
      </span>
      {hint && <em className="task-entry__end">{hint}</em>}
      {note && <span className="task-entry__end task-entry__note">{note}</span>}
      {hasArrow && <RowArrow className="task-entry__end" />}
    </ZVSingleBtn>
  )
}
