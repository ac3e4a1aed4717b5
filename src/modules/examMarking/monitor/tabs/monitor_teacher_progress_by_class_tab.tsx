/*
 * Lists the teachers of a paper with their schools and progress, and opens a sheet with the
 * details of one. TeacherProgressTabState supplies the rows and the refresh head, and the school
 * bar is given the same state as the table. No sort is passed to the table, so its columns name no
 * sort keys.
 */
import { QorLoadedTable } from '../../../../common/table/qor_loaded_table'
import type { QorColumn } from '../../../../common/table/qor_table'
import type { QorId } from '../../../../json/qor_json'
import { useScreenState } from '../../../../kit/life/use_screen_state'
import { ZVSheet } from '../../../../kit/sheets/zv_sheet'
import { MonitorTeacherProgressDetailPopup } from '../details/monitor_teacher_progress_detail_popup'
import { progressText } from '../models/monitor_figures'
import type { MonitorSchool } from '../models/monitor_records'
import { OnlineName, RowButton } from '../views/monitor_parts'
import { SchoolBar } from './school_bar'
import {
  hasTasks,
  type MonitorPage,
  TeacherProgressTabState,
  type TeacherRow,
} from './teacher_progress_tab_state'
import '../views/monitor_column.css'

/** The teachers of a paper that is handed out by class. */
export function MonitorTeacherProgressByClassTab(props: {
  page: MonitorPage
  schools: readonly MonitorSchool[]
}) {
  const state = useScreenState(() => new TeacherProgressTabState(props.page))
  return (
    <div className="monitor-column">
      <SchoolBar state={state} schools={props.schools} />
      <QorLoadedTable
        load={state.rows}
        head={state.head}
        columns={columnsOf(props.page.scope.examPaperId)}
      />
    </div>
  )
}

/**
 * A function rather than a constant, because the sheet needs the paper's id besides the teacher's
 * id and name from the row.
 */
function columnsOf(examPaperId: QorId): QorColumn<TeacherRow>[] {
  const showDetail = ({ teacherId, teacherName }: TeacherRow) =>
    ZVSheet.sheet(() => (
      <MonitorTeacherProgressDetailPopup {...{ examPaperId, teacherId, teacherName }} />
    ))
  return [
    {
      title: '阅卷老师',
      flex: 3,
      cell: (row) => <OnlineName isOnline={row.isOnline}>{row.teacherName}</OnlineName>,
    },
    { title: '学校', flex: 3, cell: (row) => row.schoolNames.join('、') },
    {
      title: '进度',
      flex: 2,
      // 30 marked tasks with a missionCount of 40 are handed over as marked 30 of total 40.
      cell: (row) => progressText({ marked: row.markedTaskCount, total: row.missionCount }),
    },
    {
      title: '操作',
      flex: 2,
      // A teacher without tasks keeps the button, but disabled.
      cell: (row) => (
        <RowButton isEnabled={hasTasks(row)} onTap={() => showDetail(row)}>
          详细
        </RowButton>
      ),
    },
  ]
}
