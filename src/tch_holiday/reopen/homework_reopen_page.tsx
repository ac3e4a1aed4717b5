/*
 * Draws the table from which homework is reopened for students, in two variants that share one
 * component. Each exported page passes a `kind`, which picks the labels and time columns from
 * `looks` and tells `HomeworkReopenState` which list to request. The state owns the rows, the
 * sorting and the synchronisation; the columns only read the flags of a row and send taps back as
 * `reopen` or `reopenAll`.
 */
import { observer } from 'mobx-react-lite'
import { type ReactNode, useState } from 'react'
import { TimeUtils } from '../../common/format/time_utils'
import { ZVFormatter } from '../../common/format/zv_formatter'
import type { QorColumn } from '../../common/table/qor_table'
import { TwoLines } from '../../common/table/two_lines'
import { ReopenBtn, ReopenFrame } from '../../global/reopen/reopen_frame'
import { ZVInkWell } from '../../kit/buttons/zv_ink_well'
import { useScreenState } from '../../kit/life/use_screen_state'
import type { HolidayReopenArguments } from '../homework_arguments'
import { StudentSyncBanner } from '../sync/student_sync_banner'
import { HomeworkReopenState, type ReopenKind } from './homework_reopen_state'
import type { ReopenStudent } from './reopen_student'
import './homework_reopen_page.css'

type Column = QorColumn<ReopenStudent, 'stuNo' | 'answerSeconds' | 'submitDate'>

interface Look {
  /** What stands before the title, by the type of the module. */
  labels: Record<string, string>
  timeColumns: Column[]
}

/**
 * This runs while the module loads and already calls `submitColumn` from further down. That works
 * because function declarations are hoisted; a `const` arrow in its place would throw here.
 */
const looks: Record<ReopenKind, Look> = {
  onlineOrFreely: {
    labels: { EXERCISES: '【配套】', PRE_EXERCISES: '【课前】', AFTER_EXERCISES: '【课后】' },
    timeColumns: [
      {
        title: '答题用时',
        sortKey: 'answerSeconds',
        // Only `undefined` counts as no time, so 0 seconds is still formatted. The formatter is
        // given milliseconds: 90 seconds go in as 90000.
        cell: ({ isShowTime, answerSeconds }) =>
          isShowTime && answerSeconds !== undefined
            ? ZVFormatter.formatterDDHHMMSSByMSec(answerSeconds * 1000)
            : '-',
      },
      submitColumn((date, time) => <TwoLines first={date} second={time} />),
    ],
  },
  scheduleOrReading: {
    labels: { SCHEDULING: '【打卡】' },
    timeColumns: [submitColumn((date, time) => `${date} ${time}`)],
  },
}

interface PageProps {
  args: HolidayReopenArguments
}

export function OnlineOrFreelyReopenPage({ args }: PageProps) {
  return <HomeworkReopenPage kind="onlineOrFreely" args={args} />
}

export function ScheduleOrReadingReopenPage({ args }: PageProps) {
  return <HomeworkReopenPage kind="scheduleOrReading" args={args} />
}

const HomeworkReopenPage = observer(function HomeworkReopenPage({
  kind,
  args,
}: PageProps & { kind: ReopenKind }) {
  const { labels, timeColumns } = looks[kind]
  const state = useScreenState(() => new HomeworkReopenState(kind, args))
  // Built once per mounted page, so the columns keep their identity between renders.
  // `personColumns` can stand below because it is read only on rendering, when the module has run
  // to its end.
  const [columns] = useState(() => [...personColumns, ...timeColumns, actionColumn(state)])
  // The title gets a prefix only for a type found in `labels`: `EXERCISES` puts 【配套】 before the
  // name, and no type leaves the bare name.
  return (
    <ReopenFrame
      title={`${labels[args.marking_type ?? ''] ?? ''}${args.homework_name}`}
      tip={state.lateSubmitTip}
      banner={<StudentSyncBanner sync={state.sync} />}
      list={state.list}
      sort={state.sort}
      columns={columns}
      rowHeight={38}
    />
  )
})

const personColumns: Column[] = [
  {
    title: '学生姓名',
    cell: ({ name, joined }) => (joined ? name : <TwoLines first={name} second="（未参与）" />),
  },
  // twenty digits fit into two lines
  { title: '学号', sortKey: 'stuNo', minWidth: 72, cell: ({ stuNo }) => stuNo || '-' },
]

function submitColumn(show: (date: string, time: string) => ReactNode): Column {
  return {
    title: '提交时间',
    sortKey: 'submitDate',
    // `isShowTime` has to be asked first: `submitDate` may be undefined, and a row that was just
    // reopened keeps its old date while the flag has turned false.
    cell: ({ isShowTime, submitDate }) => {
      const part = (pattern: string) => TimeUtils.formatDateTimeStamp(submitDate, pattern)
      return isShowTime ? show(part('yy.MM.dd'), part('HH:mm')) : '-'
    },
  }
}

function actionColumn(state: HomeworkReopenState): Column {
  return {
    title: (
      <>
        操作
        <ZVInkWell className="homework-reopen__batch" callBack={() => void state.reopenAll()}>
          <span>批量</span>
        </ZVInkWell>
      </>
    ),
    // A row that brings its own title and cannot be reopened shows that title as plain text.
    // Online rows bring none, so they get the button, which reads 已重开 or 重开练习 and has no tap where
    // `canReopen` is false.
    cell: (student) =>
      student.buttonTitle && !student.canReopen ? (
        student.buttonTitle
      ) : (
        <ReopenBtn
          title={student.buttonTitle ?? (student.isReopened ? '已重开' : '重开练习')}
          onTap={student.canReopen ? () => void state.reopen(student) : undefined}
        />
      ),
  }
}
