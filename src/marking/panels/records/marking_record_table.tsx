/*
 * Draws a fixed header above a paged, refreshable list of text rows. The pages object drives both
 * the refresh list and the loaded view, so paging and the empty message follow the same state, and
 * cells turns each loaded row into its texts.
 */
import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { EmptyView } from '../../../common/load/empty_view'
import { QorRefreshList } from '../../../common/list/qor_refresh_list'
import type { QorRefreshListPages } from '../../../common/list/qor_refresh_list_pages'
import { QorLoaded } from '../../../common/load/qor_loaded'
import { MarkingTableRows } from '../marking_table_rows'
import './marking_record_table.css'

interface MarkingRecordTableProps<Row, Query> {
  header: ReactNode
  pages: QorRefreshListPages<Row, Query>
  /**
   * It is passed straight to map, so an optional second parameter would receive the row's index.
   * The texts should follow the order of the header.
   */
  cells: (row: Row) => readonly string[]
}

/** A table that the server hands out in pages. */
export const MarkingRecordTable = observer(function MarkingRecordTable<Row, Query>(
  props: MarkingRecordTableProps<Row, Query>,
) {
  const { header, pages, cells } = props
  return (
    <div className="marking-record-table">
      {header}
      <div className="marking-record-table__rows">
        <QorRefreshList head={pages.head} pages={pages}>
          <QorLoaded load={pages} loading={null} empty={<EmptyView tip="暂无数据" />}>
            {(rows) => <MarkingTableRows rows={rows.map(cells)} height={42} />}
          </QorLoaded>
        </QorRefreshList>
      </div>
    </div>
  )
})
