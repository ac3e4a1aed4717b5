/*
 * Lists the students of one class with their status, start, device, time spent and hand-in, and on
 * request their correct rate. The class bar tells MonitorStudentState which class is chosen, and
 * its rows flow through QorLoaded into the table. The column sets are built once for the module,
 * so a new render passes on the same arrays. Titles with a sortKey take part in the server's
 * sorting through the shared sort.
 */
import { observer } from 'mobx-react-lite'
import { useDeferredValue } from 'react'
import { TimeUtils } from '../../../common/format/time_utils'
import { ZVFormatter } from '../../../common/format/zv_formatter'
import { QorEmptyView } from '../../../common/load/qor_empty_view'
import { QorLoaded } from '../../../common/load/qor_loaded'
import type { QorColumn, QorTableProps } from '../../../common/table/qor_table'
import { QorTableList } from '../../../common/table/qor_table_list'
import { TwoLines } from '../../../common/table/two_lines'
import { useScreenState } from '../../../kit/life/use_screen_state'
import type { ChosenClass } from '../../models/classorg_info_model'
import { correctRateText, type StudentAnswerInfoModel } from '../../models/monitor_student_models'
import type { Monitored } from '../monitor_view'
import { ClassBar } from '../views/class_bar'
import { MonitorStudentState, type StudentSortKey } from './monitor_student_state'
import '../views/homework_monitor.css'

interface MonitorStudentTabProps {
  of: Monitored
  hasCorrectRate: boolean
}

/**
 * The state needs a class to begin with, so Students is mounted when the homework has at least
 * one.
 */
export function MonitorStudentTab(props: MonitorStudentTabProps) {
  const [first] = props.of.classOrgList
  return first ? <Students {...props} first={first} /> : <QorEmptyView tip="暂无班级信息" />
}

/**
 * QorLoaded is keyed by the chosen class. Another class therefore mounts a new table, and the
 * deferred rows inside cannot be those of the class before.
 */
const Students = observer(function Students(
  props: MonitorStudentTabProps & { first: ChosenClass },
) {
  const { of, hasCorrectRate, first } = props
  const { students, sort } = useScreenState(() => new MonitorStudentState(of, first))
  const columns = hasCorrectRate ? withRate : withoutRate
  return (
    <div className="homework-monitor">
      <ClassBar
        classOrgList={of.classOrgList}
        selected={students.chosen}
        onSelected={(chosen) => students.choose(chosen)}
      />
      <div className="homework-monitor__rest">
        <QorLoaded key={String(students.chosen.classorgId)} load={students.rows}>
          {(rows) => <StudentTable {...{ rows, columns, sort }} />}
        </QorLoaded>
      </div>
    </div>
  )
})

/** It stands for one class only, so new rows are another order: that is prepared between frames. */
function StudentTable({ rows, ...table }: QorTableProps<StudentAnswerInfoModel, StudentSortKey>) {
  // During a change of order the former rows stay on screen until React has prepared the new ones
  // in the background.
  return <QorTableList {...table} rows={useDeferredValue(rows)} look="light" rowHeight={52} />
}

/**
 * A status that is not listed gives undefined, which React draws as an empty badge.
 */
const statusTexts: Record<string, string> = {
  SUBMITTED: '(已提交)',
  OFFLINE: '离线',
  ONLINE: '在线',
}

/** Four characters and the sort mark in one line. */
const sortedTitleWidth = 66

/**
 * withRate is made from this list by position, so the name has to stay first.
 */
const withoutRate: QorColumn<StudentAnswerInfoModel, StudentSortKey>[] = [
  {
    title: '姓名\n状态',
    sortKey: 'STATUS',
    flex: 3,
    cell: ({ stuUserName, status }) => <TwoLines first={stuUserName} second={badge(status)} />,
  },
  {
    title: '首次进入\n练习时间',
    sortKey: 'START_ANSWER_DATETIME',
    flex: 3,
    minWidth: sortedTitleWidth,
    cell: (row) => moment(row.startAnswerDatetime),
  },
  {
    title: '设备',
    flex: 2,
    // A missing device is a dash, BROWSER is PC, and whatever else the server names counts as APP.
    cell: ({ clientType: type }) => (type === undefined ? '-' : type === 'BROWSER' ? 'PC' : 'APP'),
  },
  {
    title: '答题用时',
    sortKey: 'ANSWER_TIME',
    flex: 3,
    minWidth: sortedTitleWidth,
    // The formatter takes milliseconds, so an answerTime of 90 goes in as 90000. An answerTime of
    // 0 is formatted too; the dash is for a missing one.
    cell: ({ answerTime }) =>
      answerTime === undefined ? '-' : ZVFormatter.formatterDDHHMMSSByMSec(answerTime * 1000),
  },
  {
    title: '提交时间',
    sortKey: 'SUBMIT_DATETIME',
    flex: 3,
    minWidth: sortedTitleWidth,
    cell: (row) => moment(row.submitDatetime),
  },
]

/**
 * toSpliced returns a copy, so withoutRate stays as it is. The rate goes in at index 1, right
 * after the name, and has no sortKey.
 */
const withRate = withoutRate.toSpliced(1, 0, { title: '正确率', flex: 2, cell: correctRateText })

/**
 * The status also picks the style: ONLINE gives homework-monitor__badge--online, so the class
 * names in the style sheet must follow the server's words.
 */
function badge(status: string) {
  return (
    <span className={`homework-monitor__badge homework-monitor__badge--${status.toLowerCase()}`}>
      {statusTexts[status]}
    </span>
  )
}

/**
 * Puts the date above the time: five past eight on 1 September 2026 reads 26.09.01 over 08:05.
 */
function moment(time: number | undefined) {
  if (time === undefined) return '-'
  const part = (pattern: string) => TimeUtils.formatDateTimeStamp(time, pattern)
  return <TwoLines first={part('yy.MM.dd')} second={part('HH:mm')} />
}
