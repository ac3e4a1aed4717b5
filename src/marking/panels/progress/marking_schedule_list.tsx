/*
 * Shows teachers' progress as a table in a sheet. MarkingProgressSheet only draws a load that
 * somebody else owns and starts, which lets it serve different queries and titles.
 * MarkingScheduleList is the variant that creates its own state for the given questions and passes
 * its load and refresh head down.
 */
import { observer } from 'mobx-react-lite'
import type { QorRefreshListHead } from '../../../common/list/qor_refresh_list_head'
import type { QorLoad } from '../../../common/load/qor_load'
import { EmptyView } from '../../../common/load/empty_view'
import type { QorColumn } from '../../../common/table/qor_table'
import { QorTableList } from '../../../common/table/qor_table_list'
import { useScreenState } from '../../../kit/life/use_screen_state'
import { MarkingCommonPicker } from '../../controls/sheets/marking_common_picker'
import { MarkingProgressState } from './marking_progress_state'
import type { MarkingProgressModel } from './marking_progress_model'
import type { MarkedQuestions } from '../../../net/exam_marking_net'
import { QorLoaded } from '../../../common/load/qor_loaded'

/**
 * `Query` is whatever the load needs to start. The sheet never starts it and so leaves the type
 * open. Without a `head`, the list is given nothing to refresh with.
 */
interface MarkingProgressSheetProps<Query> {
  title: string
  /** The title of the column with the teachers' names. */
  who: string
  teachers: QorLoad<MarkingProgressModel[], Query>
  head?: QorRefreshListHead
}

/** The sheet with the progress of all teachers who mark the same questions. */
export const MarkingProgressSheet = observer(function MarkingProgressSheet<Query>(
  props: MarkingProgressSheetProps<Query>,
) {
  const { title, who, teachers, head } = props
  // Built during rendering, because the first heading comes from the props.
  const columns: QorColumn<MarkingProgressModel>[] = [
    { title: who, cell: (teacher) => teacher.tchName },
    { title: '进度', cell: (teacher) => teacher.progress },
    { title: '均分', cell: (teacher) => teacher.average },
  ]
  // The rows come straight from the load's value. The load view inside the list covers the other
  // cases, and its child draws nothing, so loaded rows don't appear twice.
  return (
    <MarkingCommonPicker title={title}>
      <QorTableList columns={columns} rows={teachers.value ?? []} rowHeight={30} head={head}>
        <QorLoaded load={teachers} empty={<EmptyView tip="暂无数据" />}>
          {() => null}
        </QorLoaded>
      </QorTableList>
    </MarkingCommonPicker>
  )
})

/** That of the current questions of an exam. */
export function MarkingScheduleList(questions: MarkedQuestions) {
  // The state is created from the questions given at that time, and its load and head belong
  // together: refreshing through this head changes these teachers.
  const { teachers, head } = useScreenState(() => new MarkingProgressState(questions))
  return <MarkingProgressSheet title="阅卷进度" who="阅卷老师" teachers={teachers} head={head} />
}
