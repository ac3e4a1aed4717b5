import type { ReactNode } from 'react'
import { useLayer } from '../../../kit/navigation/zv_navigator_view'
import { usePicked } from '../../../kit/sheets/use_picked'
import { ZVPopupList } from '../../../kit/sheets/zv_popup_list'
import { MarkingCommonPicker } from './marking_common_picker'
import './marking_record_rows.css'
import './marking_record_list.css'

export interface MarkingRecordRow {
  name: string
  /** What the result is: "得分：". */
  label: string
  /** Empty: not marked yet. */
  result: ReactNode
  isCurrent: boolean
  /** Called as the sheet closes. */
  choose: () => void
}

interface MarkingRecordSheetProps {
  /** Above the list. */
  head?: ReactNode
  children: ReactNode
}

/** The sheet around the list. */
export function MarkingRecordSheet({ head, children }: MarkingRecordSheetProps) {
  return (
    <MarkingCommonPicker title="选择学生">
      <div className="marking-record">
        {head && <div className="marking-record__head">{head}</div>}
        {children}
      </div>
    </MarkingCommonPicker>
  )
}

/** The students of a record sheet with their results, scrolled to the one on the screen. */
export function MarkingRecordList({ rows }: { rows: readonly MarkingRecordRow[] }) {
  const layer = useLayer()
  const current = rows.findIndex(({ isCurrent }) => isCurrent)
  const [shownIndex, pick] = usePicked(current)
  return (
    <ZVPopupList choice={current} className="marking-record__list">
      {rows.map(({ name, label, result, choose }, index) => (
        <button
          key={index}
          type="button"
          className="marking-record__row"
          aria-current={index === shownIndex}
          onClick={() => {
            pick(index)
            layer.close()
            choose()
          }}
        >
          <span className="marking-record__name">{name}</span>
          {label}
          <span className="marking-record__score">{result}</span>
        </button>
      ))}
    </ZVPopupList>
  )
}
