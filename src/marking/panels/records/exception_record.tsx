import { observer } from 'mobx-react-lite'
import { TimeUtils } from '../../../common/format/time_utils'
import { EmptyView } from '../../../common/load/empty_view'
import { QorLoaded } from '../../../common/load/qor_loaded'
import type { QorColumn } from '../../../common/table/qor_table'
import { QorTableList } from '../../../common/table/qor_table_list'
import { type QorTab, QorTabBar } from '../../../common/tabs/qor_tab_bar'
import { useScreenState } from '../../../kit/life/use_screen_state'
import { MarkingCommonPicker } from '../../controls/sheets/marking_common_picker'
import { ExceptionRecordState, type ExceptionStatus } from './exception_record_state'
import type { MarkingExceptionStuQuestionModel } from './marking_exception_stu_question_model'
import type { QorId } from '../../../json/qor_json'
import './exception_record.css'

interface ExceptionRecordProps {
  examPaperId: QorId
  /** Absent: all classes. */
  classId?: QorId | undefined
}

const tabs: QorTab<ExceptionStatus>[] = [
  { value: 'submitted', label: '未处理' },
  { value: 'dealt', label: '已处理' },
]

const reportColumns: QorColumn<MarkingExceptionStuQuestionModel>[] = [
  { title: '题号', cell: (record) => record.seqStr },
  { title: '提交人', cell: (record) => record.submitUser },
  { title: '问题卷原因', cell: (record) => record.exceptionLabel, minWidth: 66 },
]

const columns: Record<ExceptionStatus, typeof reportColumns> = {
  submitted: reportColumns,
  dealt: [
    ...reportColumns,
    { title: '处理人', cell: (record) => record.dealUser },
    {
      title: '处理时间',
      cell: (record) => TimeUtils.formatDateTimeStamp(record.dealTime || undefined),
      minWidth: 72,
    },
  ],
}

/** The sheet with the problem papers of an exam paper. */
export const ExceptionRecord = observer(function ExceptionRecord(props: ExceptionRecordProps) {
  const { examPaperId, classId } = props
  const state = useScreenState(() => new ExceptionRecordState(examPaperId, classId))
  const { pages } = state
  return (
    <MarkingCommonPicker title="查看记录">
      <div className="exception-record">
        <QorTabBar
          look="outlines"
          tabs={tabs}
          selected={state.status}
          onSelect={(status) => state.choose(status)}
          className="exception-record__tabs"
        />
        <QorTableList
          columns={columns[state.status]}
          rows={pages.rows}
          head={pages.head}
          pages={pages}
        >
          <QorLoaded load={pages} loading={null} empty={<EmptyView tip="暂无数据" />} />
        </QorTableList>
      </div>
    </MarkingCommonPicker>
  )
})
