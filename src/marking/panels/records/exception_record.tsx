import { observer } from 'mobx-react-lite'
import { TimeUtils } from '../../../common/format/time_utils'
import {
  ExceptionRecordTableHeader,
  type ExceptionStatus,
} from '../../../common/table/table_headers'
import { useScreenState } from '../../../kit/life/use_screen_state'
import { MarkingCommonPicker } from '../../controls/marking_common_picker'
import { ExceptionRecordState } from './exception_record_state'
import type { MarkingExceptionStuQuestionModel } from './marking_exception_stu_question_model'
import { MarkingRecordTable } from './marking_record_table'
import './exception_record.css'

interface ExceptionRecordProps {
  examPaperId: string
  /** Absent: all classes. */
  classId?: string | undefined
}

const tabs: readonly (readonly [status: ExceptionStatus, title: string])[] = [
  ['submitted', '未处理'],
  ['dealt', '已处理'],
]

/** The sheet with the problem papers of an exam paper. */
export const ExceptionRecord = observer(function ExceptionRecord(props: ExceptionRecordProps) {
  const { examPaperId, classId } = props
  const state = useScreenState(() => new ExceptionRecordState(examPaperId, classId))
  return (
    <MarkingCommonPicker title="查看记录">
      <div className="exception-record">
        <div className="exception-record__tabs" role="tablist">
          {tabs.map(([status, title]) => (
            <button
              key={status}
              type="button"
              role="tab"
              aria-selected={status === state.status}
              className="exception-record__tab"
              onClick={() => state.choose(status)}
            >
              {title}
            </button>
          ))}
        </div>
        <MarkingRecordTable
          header={<ExceptionRecordTableHeader status={state.status} />}
          pages={state.pages}
          cells={(record) => cells(record, state.status)}
        />
      </div>
    </MarkingCommonPicker>
  )
})

function cells(record: MarkingExceptionStuQuestionModel, status: ExceptionStatus): string[] {
  const { seqStr, submitUser, exceptionLabel, dealUser, dealTime } = record
  const report = [seqStr, submitUser, exceptionLabel]
  if (status === 'submitted') return report
  return [...report, dealUser, TimeUtils.formatDateTimeStamp(dealTime || undefined)]
}
