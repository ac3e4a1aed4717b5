import type { ComponentProps, ReactNode } from 'react'
import { QorRefreshList } from '../list/qor_refresh_list'
import { QorTable, type QorTableProps } from './qor_table'
import './qor_table_list.css'

type ListProps = Pick<ComponentProps<typeof QorRefreshList>, 'head' | 'pages'>

interface QorTableListProps<Row, Key extends string> extends QorTableProps<Row, Key>, ListProps {
  /** Of few columns: on a tablet it stands in the middle. */
  isNarrow?: boolean
  /** Fills the place below the header while there are no rows: says why. */
  children?: ReactNode
}

/** A table in the refresh list. It fills the place it stands in. */
export function QorTableList<Row, Key extends string = never>(props: QorTableListProps<Row, Key>) {
  const { head, pages, isNarrow, children, className = '', ...table } = props
  return (
    <div className={`qor-table-list ${isNarrow ? 'qor-table-list--narrow' : ''} ${className}`}>
      <QorRefreshList head={head} pages={pages}>
        <QorTable {...table} />
        {table.rows.length === 0 && <div className="qor-table-list__instead">{children}</div>}
      </QorRefreshList>
    </div>
  )
}
