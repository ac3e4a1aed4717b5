import { observer } from 'mobx-react-lite'
import { EmptyView } from '../../../common/load/empty_view'
import type { QorColumn } from '../../../common/table/qor_table'
import { QorTableList } from '../../../common/table/qor_table_list'
import { useScreenState } from '../../../kit/life/use_screen_state'
import { MarkingCommonPicker } from '../../controls/marking_common_picker'
import { type MarkingProgressQuestions, MarkingProgressState } from './marking_progress_state'
import { MarkingProgressRetry } from './marking_progress_retry'
import type { MarkingProgressModel } from './marking_progress_model'

const columns: QorColumn<MarkingProgressModel>[] = [
  { title: '阅卷老师', cell: (teacher) => teacher.tchName },
  { title: '进度', cell: (teacher) => teacher.progress },
  { title: '均分', cell: (teacher) => teacher.average },
]

/** The sheet with the progress of all teachers who mark the current questions. */
export const MarkingScheduleList = observer(function MarkingScheduleList(
  questions: MarkingProgressQuestions,
) {
  const state = useScreenState(() => new MarkingProgressState(questions))
  const { rows, status, head } = state
  return (
    <MarkingCommonPicker title="阅卷进度">
      <QorTableList columns={columns} rows={rows} rowHeight={30} head={head}>
        {status === 'failed' && <MarkingProgressRetry retry={() => state.retry()} />}
        {status === 'ready' && <EmptyView tip="暂无数据" />}
      </QorTableList>
    </MarkingCommonPicker>
  )
})
