import { observer } from 'mobx-react-lite'
import { EmptyView } from '../../../common/load/empty_view'
import { QorRefreshList } from '../../../common/list/qor_refresh_list'
import { TableHeader } from '../../../common/table/table_headers'
import { useScreenState } from '../../../kit/life/use_screen_state'
import { MarkingCommonPicker } from '../../controls/marking_common_picker'
import { type MarkingProgressQuestions, MarkingProgressState } from './marking_progress_state'
import { MarkingProgressRetry } from './marking_progress_retry'
import { MarkingTableRows } from '../marking_table_rows'
import './marking_schedule_list.css'

const columns = [
  ['阅卷老师', 1],
  ['进度', 1],
  ['均分', 1],
] as const

/** The sheet with the progress of all teachers who mark the current questions. */
export const MarkingScheduleList = observer(function MarkingScheduleList(
  questions: MarkingProgressQuestions,
) {
  const state = useScreenState(() => new MarkingProgressState(questions))
  const { rows, status, head } = state
  return (
    <MarkingCommonPicker title="阅卷进度">
      <div className="marking-schedule-list">
        <TableHeader columns={columns} />
        <div className="marking-schedule-list__rows">
          <QorRefreshList head={head}>
            <MarkingTableRows
              rows={rows.map(({ tchName, progress, average }) => [tchName, progress, average])}
              height={30}
            />
            {status === 'failed' && <MarkingProgressRetry retry={() => state.retry()} />}
            {status === 'ready' && rows.length === 0 && <EmptyView tip="暂无数据" />}
          </QorRefreshList>
        </div>
      </div>
    </MarkingCommonPicker>
  )
})
