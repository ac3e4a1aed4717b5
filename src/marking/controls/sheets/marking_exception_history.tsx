import { observer } from 'mobx-react-lite'
import type { QorRefreshListPages } from '../../../common/list/qor_refresh_list_pages'
import { EmptyView } from '../../../common/load/empty_view'
import { QorLoaded } from '../../../common/load/qor_loaded'
import type { QorColumn } from '../../../common/table/qor_table'
import { QorTableList } from '../../../common/table/qor_table_list'
import { type QorTab, QorTabBar } from '../../../common/tabs/qor_tab_bar'
import { MarkingCommonPicker } from './marking_common_picker'
import './marking_exception_history.css'

/** Whether a problem paper waits to be dealt with. */
export type ExceptionStatus = 'submitted' | 'dealt'

const tabs: QorTab<ExceptionStatus>[] = [
  { value: 'submitted', label: '未处理' },
  { value: 'dealt', label: '已处理' },
]

/** The sheet with problem papers: those that wait, or those that were dealt with. */
export const MarkingExceptionHistory = observer(function MarkingExceptionHistory<Row>(props: {
  pages: QorRefreshListPages<Row, ExceptionStatus>
  columns: Record<ExceptionStatus, readonly QorColumn<Row>[]>
}) {
  const { pages, columns } = props
  const status = pages.query ?? 'submitted'
  return (
    <MarkingCommonPicker title="查看记录">
      <div className="exception-record">
        <QorTabBar
          look="outlines"
          tabs={tabs}
          selected={status}
          onSelect={(chosen) => void pages.start(chosen)}
          className="exception-record__tabs"
        />
        <QorTableList columns={columns[status]} rows={pages.rows} head={pages.head} pages={pages}>
          <QorLoaded load={pages} loading={null} empty={<EmptyView tip="暂无数据" />} />
        </QorTableList>
      </div>
    </MarkingCommonPicker>
  )
})
