/*
 * Shows how many answers are marked and how many wait, with a segment bar to switch between the
 * ways of grouping. The way held by MonitorMarkingState decides the first columns of the table and
 * the wording of the sheet. Choosing a segment goes to the state, which loads new rows; 查看 opens
 * the lines behind a row in a sheet. As an observer, the tab draws itself again when the way, the
 * head's status or the empty text changes.
 */
import { observer } from 'mobx-react-lite'
import { ZVFormatterUtils } from '../../../common/format/zv_formatter_utils'
import { QorEmptyView } from '../../../common/load/qor_empty_view'
import { QorLoadedTable } from '../../../common/table/qor_loaded_table'
import type { QorColumn } from '../../../common/table/qor_table'
import { QorTabBar } from '../../../common/tabs/qor_tab_bar'
import { ZVInkWell } from '../../../kit/buttons/zv_ink_well'
import { useScreenState } from '../../../kit/life/use_screen_state'
import { ZVSheet } from '../../../kit/sheets/zv_sheet'
import type { SubItemModel } from '../../models/monitor_class_models'
import type { MarkingView, MarkingWay } from '../monitor_view'
import { MonitorTableSheet } from '../views/monitor_table_sheet'
import { type MarkingRow, MonitorMarkingState } from './monitor_marking_state'
import '../views/homework_monitor.css'

/**
 * The Record type demands an entry for each MarkingWay, so a new way does not compile until it has
 * its columns here.
 */
const nameColumns: Record<MarkingWay, QorColumn<MarkingRow>[]> = {
  按人: [
    { title: '序号', cell: (row) => row.place },
    { title: '教师姓名', cell: (row) => row.name },
  ],
  按班: [{ title: '班级', cell: (row) => row.name }],
  按题: [{ title: '题号', cell: (row) => row.name }],
}

export const MonitorMarkingTab = observer(function MonitorMarkingTab(props: { view: MarkingView }) {
  const { ways, hasCorrectRate } = props.view
  const state = useScreenState(() => new MonitorMarkingState(props.view))
  const { way } = state
  // While the head is refreshing, a tap does nothing, as its row may be about to be replaced. The
  // sheet keeps the row and the way it was opened with.
  const showInfo = (row: MarkingRow) => {
    if (state.head.status === 'refreshing') return
    ZVSheet.sheet(() => <MonitorMarkingInfoBottomSheet {...{ row, way, hasCorrectRate }} />)
  }
  const infoButton = (row: MarkingRow) => (
    <ZVInkWell className="homework-monitor__link" callBack={() => showInfo(row)}>
      查看
    </ZVInkWell>
  )
  return (
    <div className="homework-monitor">
      {ways.length > 0 && (
        <QorTabBar
          look="segments"
          tabs={ways.map((value) => ({ value, label: value }))}
          selected={way}
          onSelect={(chosen) => state.select(chosen)}
        />
      )}
      <QorLoadedTable
        load={state.rows}
        head={state.head}
        columns={[
          ...nameColumns[way],
          { title: '已批改', cell: (row) => row.markedCount },
          { title: '待批改', cell: (row) => row.unMarkedCount },
          { title: '操作', cell: infoButton },
        ]}
        empty={<QorEmptyView tip={state.emptyText || '本次练习无主观题批改'} />}
      />
    </div>
  )
})

/**
 * The rate is taken of the marked answers, not of all: 3 correct with 4 marked and 6 waiting is 3
 * of 4.
 */
const rateColumn: QorColumn<SubItemModel> = {
  title: '正确率',
  // With nothing marked there is nothing to divide by, so a dash stands there instead of a rate.
  cell: ({ correctCount, markedCount }) =>
    markedCount === 0 ? '-' : ZVFormatterUtils.calculatePercentage(correctCount, markedCount),
}

/**
 * Grouped by question, a row named 3 gets the title 题3 and its lines are teachers; otherwise the
 * title is the row's name and its lines are questions. The line named 系统批改 shows a dash for the
 * waiting count, whatever the number is.
 */
function MonitorMarkingInfoBottomSheet(props: {
  row: MarkingRow
  way: MarkingWay
  hasCorrectRate: boolean
}) {
  const { row, way, hasCorrectRate } = props
  return (
    <MonitorTableSheet
      title={way === '按题' ? `题${row.name}` : row.name}
      rows={row.subItems}
      columns={[
        { title: way === '按题' ? '教师姓名' : '题号', cell: (line) => line.name },
        ...(hasCorrectRate ? [rateColumn] : []),
        { title: '已批改', cell: (line) => line.markedCount },
        { title: '待批改', cell: (line) => (line.name === '系统批改' ? '-' : line.unMarkedCount) },
      ]}
    />
  )
}
