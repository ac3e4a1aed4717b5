/*
 * Lists the teachers of a paper with their counts of marking, arbitration and exceptions, and
 * leads to the detail, sampling and assignment pages. TeacherProgressTabState supplies rows, head
 * and sort, and the school bar is given the same state. The same columns and buttons are arranged
 * by layoutOf for iPad or phone, and a button at the foot opens a chart.
 */
import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { ZVFormatterUtils } from '../../../../common/format/zv_formatter_utils'
import { QorCommonDefine } from '../../../../common/qor_common_define'
import { QorLoadedTable } from '../../../../common/table/qor_loaded_table'
import type { QorColumn } from '../../../../common/table/qor_table'
import { ZVSingleBtnView } from '../../../../kit/buttons/zv_single_btn_view'
import { useScreenState } from '../../../../kit/life/use_screen_state'
import { QorRouter } from '../../../../kit/navigation/qor_router'
import { QorUser } from '../../../../model/qor_user'
import type { MonitorSchool } from '../models/monitor_records'
import { OnlineName, RowButton } from '../views/monitor_parts'
import { SchoolBar } from './school_bar'
import {
  hasTasks,
  type MonitorPage,
  TeacherProgressTabState,
  type TeacherRow,
} from './teacher_progress_tab_state'
import '../views/monitor_line.css'
import '../views/monitor_column.css'
import './monitor_teacher_progress_tab.css'

interface TabProps {
  page: MonitorPage
  courseCode: string
  schools: readonly MonitorSchool[]
}

/**
 * Naming the three keys lets the type checker refuse a column with any other sortKey.
 */
type Column = QorColumn<TeacherRow, 'progress' | 'arbitration' | 'exception'>

/**
 * In the last two columns an undefined count reads '-', while 0 stays 0, as ?? replaces only null
 * and undefined.
 */
const columns: Column[] = [
  { title: '已阅/总量', cell: (row) => `${row.markedTaskCount} / ${row.missionCount}` },
  {
    title: '进度',
    // Without tasks there is no total to divide by, so '-' is given before a percentage is asked
    // for.
    cell: ({ markedTaskCount, missionCount }) =>
      missionCount > 0
        ? ZVFormatterUtils.calculatePercentage(markedTaskCount, missionCount, { roundOff: false })
        : '-',
    sortKey: 'progress',
  },
  { title: '产生仲裁量', cell: (row) => row.causeArbitrationCount ?? '-', sortKey: 'arbitration' },
  { title: '阅卷异常', cell: (row) => row.doubleMarkedExceptionCount ?? '-', sortKey: 'exception' },
]

const nameOf = (row: TeacherRow) => (
  <OnlineName isOnline={row.isOnline}>{row.teacherName}</OnlineName>
)

/**
 * A teacher can have several schools; with none the text is empty.
 */
const schoolsOf = (row: TeacherRow) => row.schoolNames.join('、')

/** On a phone the teacher and the buttons stand in a band above the figures. */
function layoutOf(buttons: (row: TeacherRow) => ReactNode) {
  if (QorCommonDefine.isIpad()) {
    const all: Column[] = [
      { title: '阅卷老师', cell: nameOf },
      { title: '学校', cell: schoolsOf, flex: 1.5 },
      ...columns,
      { title: '操作', cell: buttons, minWidth: 152 },
    ]
    return { columns: all }
  }
  // The band carries what the iPad shows in its first two columns and its last. A column added
  // there has to be added here too, or phones won't show it.
  const above = (row: TeacherRow) => (
    <div className="monitor-line monitor-teacher-band">
      <div>
        {nameOf(row)}
        <br />
        <small>{schoolsOf(row)}</small>
      </div>
      {buttons(row)}
    </div>
  )
  return { columns, rowHeight: 34, above }
}

/** The teachers of a paper that is handed out by question. */
export const MonitorTeacherProgressTab = observer(function MonitorTeacherProgressTab(
  props: TabProps,
) {
  const { page, schools } = props
  // Of the two teacher tabs only this one turns on followsRules.
  const state = useScreenState(() => new TeacherProgressTabState(page, { followsRules: true }))
  // The chart gets the rows in the order of the table's sort at the tap, or an empty list while
  // none have loaded. The current school travels as an index, so it must be worked out from the
  // same schools list that is sent with it.
  const showChart = () =>
    void QorRouter.jumpToPageWithNavigator('/TeacherProgressBarChartPage', {
      arguments: {
        teacher_progress_list: state.sort.sorted(state.rows.value ?? []),
        exam_paper_id: page.scope.examPaperId,
        school_list: schools,
        current_school_index: state.schoolIndex(schools),
      },
    })
  const buttons = (row: TeacherRow) => <TeacherButtons {...props} row={row} />
  return (
    <div className="monitor-column">
      <SchoolBar state={state} schools={schools} />
      <QorLoadedTable
        load={state.rows}
        head={state.head}
        sort={state.sort}
        {...layoutOf(buttons)}
      />
      <ZVSingleBtnView title="教师进度柱状图" bgColor="var(--main-color)" callBack={showChart} />
    </div>
  )
})

/**
 * The three pages share the paper and the teacher as arguments. No question is known here, so
 * assigning asks for one to be selected, unlike the assign button of a quality card.
 */
function TeacherButtons({ row, page, courseCode }: TabProps & { row: TeacherRow }) {
  const teacher = {
    exam_paper_id: page.scope.examPaperId,
    teacher_id: row.teacherId,
    teacher_name: row.teacherName,
  }
  const showDetail = () =>
    void QorRouter.jumpToPageWithNavigator('/MonitorTeacherProgressDetailPage', {
      arguments: teacher,
    })
  const sample = () => void QorRouter.jumpToPageWithNavigator('/SamplePage', { arguments: teacher })
  // Only the first of the teacher's schools goes along, or an empty name if there is none.
  const assign = () =>
    void QorRouter.jumpToPageWithNavigator('/AssignPage', {
      arguments: {
        ...teacher,
        course_code: courseCode,
        school_name: row.schoolNames[0] ?? '',
        need_select_question: true,
      },
    })
  // Managers don't see the sampling button at all; a lack of tasks or of canSample and canAssign
  // leaves the buttons in place but disabled.
  return (
    <>
      <RowButton isEnabled={hasTasks(row)} onTap={showDetail}>
        明细
      </RowButton>
      {!QorUser.instance.isManager() && (
        <RowButton isEnabled={row.canSample} onTap={sample}>
          抽样
        </RowButton>
      )}
      <RowButton isEnabled={row.canAssign} onTap={assign}>
        指派
      </RowButton>
    </>
  )
}
