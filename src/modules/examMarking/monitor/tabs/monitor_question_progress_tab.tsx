/*
 * Lists how far the marking of each question has got, from rows that the page state owns. A
 * ProgressTabState starts or reloads them and holds the sort by progress. Whether the scope has a
 * classId decides the columns and also where a tap on a row leads.
 */
import { observer } from 'mobx-react-lite'
import { QorCommonDefine } from '../../../../common/qor_common_define'
import { QorLoadedTable } from '../../../../common/table/qor_loaded_table'
import type { QorColumn } from '../../../../common/table/qor_table'
import { useScreenState } from '../../../../kit/life/use_screen_state'
import { QorRouter } from '../../../../kit/navigation/qor_router'
import { ZVSheet } from '../../../../kit/sheets/zv_sheet'
import { MonitorQuestionDetailPopup } from '../details/monitor_question_detail_popup'
import { progressText, questionWorkload, type Workload } from '../models/monitor_figures'
import type { MarkingProgressByQuestionModel as Row } from '../models/monitor_records'
import { Figure } from '../views/monitor_parts'
import type { MonitorPageState } from '../pages/monitor_page_state'
import { ProgressTabState } from './progress_tab_states'

/**
 * Turns a function of the workload into a cell that shows '-' for a question with nothing to mark.
 * For 30 marked of 50 the columns below give 50, 30 and 20.
 */
const figure = (of: (workload: Workload) => number | string) => (row: Row) =>
  row.totalCount > 0 ? of(questionWorkload(row)) : '-'

/**
 * The sort key must match the entry called progress in the sort of ProgressTabState.
 */
const classColumns: QorColumn<Row, 'progress'>[] = [
  { title: '题号', cell: (row) => row.seqName },
  { title: '总量', cell: figure(({ total }) => total) },
  { title: '已阅', cell: figure(({ marked }) => marked) },
  { title: '未阅', cell: figure(({ total, marked }) => total - marked) },
  { title: '进度', cell: figure(progressText), sortKey: 'progress' },
]

const paperColumns: QorColumn<Row, 'progress'>[] = [
  ...classColumns,
  {
    title: '待仲裁',
    // A question without double marking shows '-', which keeps it apart from one whose arbitration
    // count is 0.
    cell: (row) => (row.totalCount > 0 && row.doubleMarking ? row.arbitrationCount : '-'),
  },
]

/**
 * 5 issues with 2 of them marked leave 3.
 */
const openProblems = (row: Row) => row.totalIssueCount - row.totalMarkedIssueCount

const problemsLine = (row: Row) => <Figure label="其中待处理问题卷：">{openProblems(row)}</Figure>

/** How far each question has got, in the whole paper or in one class. */
export const MonitorQuestionProgressTab = observer(function MonitorQuestionProgressTab({
  page,
}: {
  page: MonitorPageState<Row>
}) {
  const { scope } = page
  const state = useScreenState(() => new ProgressTabState(page))
  const isOfClass = scope.classId !== undefined
  const showDetail = ({ questionId, seqName }: Row) => {
    // A class gets a sheet that is given the full scope. The return keeps it from going on to the
    // page below, whose arguments carry no class.
    if (isOfClass) {
      ZVSheet.sheet(() => <MonitorQuestionDetailPopup {...{ scope, questionId, seqName }} />)
      return
    }
    void QorRouter.jumpToPageWithNavigator('/MonitorQuestionDetailPage', {
      arguments: {
        exam_paper_id: scope.examPaperId,
        question_id: questionId,
        question_seq_name: seqName,
      },
    })
  }
  const columns = isOfClass ? classColumns : paperColumns
  // The open problem papers are a column on an iPad and a line below each row elsewhere.
  const layout = QorCommonDefine.isIpad()
    ? { columns: [...columns, { title: '待处理问题卷', cell: openProblems }] }
    : { columns, rowHeight: 34, below: problemsLine }
  return (
    <QorLoadedTable
      load={page.rows}
      head={state.head}
      sort={state.sort}
      onRowTap={showDetail}
      {...layout}
    />
  )
})
