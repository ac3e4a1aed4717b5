/*
 * Draws three tables with a row for each class: who is online, how far the homework is, and who
 * watched the video. A tab makes its ClassRowsState through useScreenState and gives its rows and
 * head to a QorLoadedTable. The columns begin with the shared ones from classColumns, followed by
 * the tab's own. In the progress and video tables a tap on a row opens the student page of that
 * class, with arguments built from the homework and the row.
 */
import { ZVFormatterUtils } from '../../../common/format/zv_formatter_utils'
import { RowArrow } from '../../../common/icons/arrows'
import { QorEmptyView } from '../../../common/load/qor_empty_view'
import { QorLoadedTable } from '../../../common/table/qor_loaded_table'
import type { QorColumn } from '../../../common/table/qor_table'
import { useScreenState } from '../../../kit/life/use_screen_state'
import { QorRouter } from '../../../kit/navigation/qor_router'
import { StudentSyncBanner } from '../../sync/student_sync_banner'
import { classArguments, type Monitored } from '../monitor_view'
import { ClassRowsState } from './class_rows_state'
import '../views/homework_monitor.css'

/**
 * Two columns carry the same group, 待提交, and split those who have not handed in into online and
 * offline. The note explains how 已提交 is counted and is left out unless isScheduleOrReading is set.
 */
export function MonitorOnlineTab(props: { of: Monitored; isScheduleOrReading: boolean }) {
  const { of, isScheduleOrReading } = props
  const state = useScreenState(() => ClassRowsState.online(of))
  return (
    <div className="homework-monitor">
      {isScheduleOrReading && (
        <p className="homework-monitor__note">已提交人数：待批改+已批改等级+需修正的学生数</p>
      )}
      <StudentSyncBanner sync={state.sync} />
      <QorLoadedTable
        load={state.rows}
        head={state.head}
        columns={[
          ...classColumns(of),
          { group: '待提交', title: '在线', cell: (row) => row.unSubmittedOnlineCount },
          { group: '待提交', title: '离线', cell: (row) => row.unSubmittedOfflineCount },
          { title: '已提交', cell: (row) => row.submittedCount },
        ]}
      />
    </div>
  )
}

/**
 * There is no sync banner here, in line with ClassRowsState.progress, which withholds the
 * holidayTaskId from its sync.
 */
export function MonitorHomeworkProgressTab({ of }: { of: Monitored }) {
  const state = useScreenState(() => ClassRowsState.progress(of))
  return (
    <div className="homework-monitor">
      <p className="homework-monitor__note">
        {'已完成人数：待批改+已批改等级的学生数\n未完成人数：未提交+需修正的学生数'}
      </p>
      <QorLoadedTable
        load={state.rows}
        head={state.head}
        columns={[
          ...classColumns(of),
          { title: '已完成', cell: (row) => row.submitCount },
          { title: '未完成', cell: (row) => row.unSubmittedCount },
          {
            title: '完成率',
            // The rate is already a share, so the whole is 1: a finishedRate of 0.5 counts as
            // half, just as 5 of 10 would.
            cell: (row) => ZVFormatterUtils.calculatePercentage(row.finishedRate, 1),
          },
          arrowColumn,
        ]}
        onRowTap={(row) =>
          void QorRouter.jumpToPageWithNavigator('/MonitorHomeworkStudentScoreRatePage', {
            arguments: { ...classArguments(of, row), student_homework_type: of.type },
          })
        }
      />
    </div>
  )
}

/**
 * The choice is made outside WatchingClasses because hooks may not be called conditionally.
 * Without a video that component is not mounted, so no state is made and no request goes out.
 */
export function MonitorVideoTab({ of, hasVideo }: { of: Monitored; hasVideo: boolean }) {
  return hasVideo ? <WatchingClasses of={of} /> : <QorEmptyView tip="当前专题暂无视频" />
}

/**
 * Unlike finishedRate in the progress tab, playedRate is shown as it comes, without being worked
 * into a percentage here.
 */
function WatchingClasses({ of }: { of: Monitored }) {
  const state = useScreenState(() => ClassRowsState.video(of))
  return (
    <div className="homework-monitor">
      <StudentSyncBanner sync={state.sync} />
      <QorLoadedTable
        load={state.rows}
        head={state.head}
        columns={[
          ...classColumns(of),
          { group: '观看情况', title: '观看数', cell: (row) => row.playedStuCount },
          { group: '观看情况', title: '观看率', cell: (row) => row.playedRate },
          { title: '平均时长', minWidth: 58, cell: (row) => row.avgPlayDuration },
          arrowColumn,
        ]}
        onRowTap={(row) =>
          void QorRouter.jumpToPageWithNavigator('/MonitorVideoClazzDetailPage', {
            arguments: classArguments(of, row),
          })
        }
      />
    </div>
  )
}

/**
 * What the row models of all three tabs must have in common. A model that lacks one of these
 * fields no longer fits classColumns.
 */
type ClassRow = { name: string; classTotalCount: number; scopeTotalCount: number }

/**
 * Made anew for each homework, since the title of the last column contains its rangeText.
 */
function classColumns({ rangeText }: Monitored): QorColumn<ClassRow>[] {
  const range = (
    <span className="homework-monitor__range">
      公开范围 <small>{rangeText}</small>
    </span>
  )
  return [
    { title: '班级', cell: (row) => row.name },
    { title: '班级人数', cell: (row) => row.classTotalCount },
    { title: range, cell: (row) => row.scopeTotalCount },
  ]
}

/**
 * The cell ignores its row, so the column is typed for unknown and fits tables of different row
 * types.
 */
const arrowColumn: QorColumn<unknown> = {
  title: '',
  flex: 0,
  minWidth: 18,
  cell: () => <RowArrow />,
}
