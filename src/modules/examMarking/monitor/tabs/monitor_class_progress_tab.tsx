/*
 * Lists the classes of a paper with their uploads and marking progress, and leads from a row to
 * the monitor of that class. The rows belong to the page state, which also works out the ring from
 * them; the tab's own ProgressTabState starts or reloads them and supplies the refresh head.
 */
import { observer } from 'mobx-react-lite'
import { QorCommonDefine } from '../../../../common/qor_common_define'
import { QorLoadedTable } from '../../../../common/table/qor_loaded_table'
import type { QorColumn } from '../../../../common/table/qor_table'
import { useScreenState } from '../../../../kit/life/use_screen_state'
import { QorRouter } from '../../../../kit/navigation/qor_router'
import type { ExamMarkingTaskModel } from '../../models/exam_marking_task_model'
import { classWorkload, progressText } from '../models/monitor_figures'
import type { MarkingProgressByClassModel as Row } from '../models/monitor_records'
import { Figure, RowButton } from '../views/monitor_parts'
import type { MonitorPageState } from '../pages/monitor_page_state'
import { ProgressTabState } from './progress_tab_states'
import '../views/monitor_line.css'

const columns: QorColumn<Row>[] = [
  { title: '班级', cell: (row) => row.className },
  {
    title: '已上传/全部',
    cell: (row) => `${row.uploadStudentCount}/${row.totalStudentCount}`,
    minWidth: 74,
  },
  { title: '未上传', cell: (row) => row.unUploadStudentCount },
  { title: '缺考', cell: (row) => row.missStudentCount },
  {
    title: '批阅进度',
    // A class without tasks has no percentage and shows '-'; the same test disables its button.
    cell: (row) => (row.totalTaskCount > 0 ? progressText(classWorkload(row)) : '-'),
  },
]

/**
 * Names appear only when markingProgress is truthy: teachers A and B then read 'A、B', otherwise
 * '-'.
 */
const teachersOf = (row: Row) => (row.markingProgress ? row.classTeachers.join('、') : '-')

/** How far each class has got. */
export const MonitorClassProgressTab = observer(function MonitorClassProgressTab(props: {
  task: ExamMarkingTaskModel
  page: MonitorPageState<Row>
}) {
  const { page } = props
  const { examPaperId, examPaperTitle, examPaperRole } = props.task
  const state = useScreenState(() => new ProgressTabState(page))
  // With no role on the task an empty list of question ids is sent, not undefined, and the class
  // page hands it on to its question request.
  const showClass = ({ classId, className }: Row) =>
    void QorRouter.jumpToPageWithNavigator('/MonitorClassProgressDetailPage', {
      arguments: {
        exam_paper_id: examPaperId,
        exam_paper_title: examPaperTitle,
        leader_question_ids: examPaperRole?.leaderQuestionIds ?? [],
        class_id: classId,
        class_name: className,
      },
    })
  const button = (row: Row) => (
    <RowButton isEnabled={row.totalTaskCount > 0} onTap={() => showClass(row)}>
      查看进度
    </RowButton>
  )
  const teachersLine = (row: Row) => (
    <div className="monitor-line">
      <Figure label="阅卷老师：">{teachersOf(row)}</Figure>
      {button(row)}
    </div>
  )
  const lineAsColumns = [
    { title: '阅卷老师', cell: teachersOf, flex: 2 },
    { title: '操作', cell: button, minWidth: 80 },
  ]
  // Teachers and button are columns on an iPad and a line below each row elsewhere. Both use the
  // same teachersOf and button, so a change there reaches either layout.
  const layout = QorCommonDefine.isIpad()
    ? { columns: [...columns, ...lineAsColumns] }
    : { columns, rowHeight: 38, below: teachersLine }
  return <QorLoadedTable load={page.rows} head={state.head} {...layout} />
})
