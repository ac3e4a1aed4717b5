import { type ReactNode, useEffect, useRef } from 'react'
import { useLayer } from '../../../kit/navigation/zv_navigator_view'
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

/** The students of a record sheet with their results, scrolled to the one on the screen. */
export function MarkingRecordList({ rows }: { rows: readonly MarkingRecordRow[] }) {
  const layer = useLayer()
  const list = useRef<HTMLDivElement>(null)
  useEffect(() => {
    const row = list.current?.querySelector<HTMLElement>('[aria-current=true]')
    if (row && list.current) list.current.scrollTop = row.offsetTop - list.current.clientHeight / 2
  }, [])
  return (
    <div ref={list} className="marking-record__list">
      {rows.map(({ name, label, result, isCurrent, choose }, index) => (
        <button
          key={index}
          type="button"
          className="marking-record__row"
          aria-current={isCurrent}
          onClick={() => {
            layer.close()
            choose()
          }}
        >
          <span className="marking-record__name">{name}</span>
          {label}
          <span className="marking-record__score">{result}</span>
        </button>
      ))}
    </div>
  )
}
