import { observer } from 'mobx-react-lite'
import { EmptyView } from '../../../common/load/empty_view'
import type { QorColumn } from '../../../common/table/qor_table'
import { QorTableList } from '../../../common/table/qor_table_list'
import { useScreenState } from '../../../kit/life/use_screen_state'
import { MarkingCommonPicker } from '../../controls/sheets/marking_common_picker'
import { MarkingProgressState } from './marking_progress_state'
import type { MarkingProgressModel } from './marking_progress_model'
import type { MarkedQuestions } from '../../../net/exam_marking_net'
import { QorLoaded } from '../../../common/load/qor_loaded'

const columns: QorColumn<MarkingProgressModel>[] = [
  { title: '阅卷老师', cell: (teacher) => teacher.tchName },
  { title: '进度', cell: (teacher) => teacher.progress },
  { title: '均分', cell: (teacher) => teacher.average },
]

/** The sheet with the progress of all teachers who mark the current questions. */
export const MarkingScheduleList = observer(function MarkingScheduleList(
  questions: MarkedQuestions,
) {
  const { teachers, head } = useScreenState(() => new MarkingProgressState(questions))
  return (
    <MarkingCommonPicker title="阅卷进度">
      <QorTableList columns={columns} rows={teachers.value ?? []} rowHeight={30} head={head}>
        <QorLoaded load={teachers} empty={<EmptyView tip="暂无数据" />}>
          {() => null}
        </QorLoaded>
      </QorTableList>
    </MarkingCommonPicker>
  )
})
