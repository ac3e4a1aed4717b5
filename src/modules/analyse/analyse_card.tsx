import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { TimeUtils } from '../../common/format/time_utils'
import { type Foldable, toggleFold } from '../../global/task_tab/foldable'
import { TaskBadge } from '../../global/task_tab/task_badge'
import { TaskEntries } from '../../global/task_tab/task_entry'
import { TaskHead } from '../../global/task_tab/task_head'
import './analyse_card.css'

export interface AnalyseSummary {
  badge: string
  /** A second badge. The two then have a line of their own. */
  outlinedBadge?: string
  /** Of the badges; the main colour unless given. */
  color?: string | undefined
  title: string
  /** A number is a date. What is false, empty or 0 is left out. */
  facts: (string | number | false)[]
  /** In place of the arrow. */
  note?: string | undefined
  isDimmed?: boolean
}

interface AnalyseCardProps extends AnalyseSummary {
  row: Foldable
  canFold?: boolean
  /** Its `TaskEntry`s. */
  children: ReactNode
}

/** The card of a piece of work, whose entries open pages of the platform. */
export const AnalyseCard = observer(function AnalyseCard(props: AnalyseCardProps) {
  const { row, canFold = true, badge, outlinedBadge, color, title, facts, note, isDimmed } = props
  return (
    <>
      <TaskHead
        isExpanded={row.isExpanded}
        onToggle={() => canFold && toggleFold(row)}
        note={note}
        className={isDimmed ? 'analyse-card--dimmed' : undefined}
        facts={facts
          .map((fact) =>
            typeof fact === 'number' ? TimeUtils.formatDateTimeStamp(fact, 'yyyy-MM-dd') : fact,
          )
          .filter(Boolean)
          .map((fact, index) => (
            <span key={index}>{fact}</span>
          ))}
      >
        <span
          className={`analyse-card__title ${outlinedBadge ? 'analyse-card__title--below' : ''}`}
        >
          <span className="analyse-card__badges">
            <TaskBadge text={badge} color={color} />
            {outlinedBadge && <TaskBadge text={outlinedBadge} color={color} isOutlined />}
          </span>
          {title}
        </span>
      </TaskHead>
      {row.isExpanded && <TaskEntries>{props.children}</TaskEntries>}
    </>
  )
})
