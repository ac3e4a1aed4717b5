/*
 * Shows the problem papers of one exam paper on a sheet with two lists, those submitted and those
 * dealt with. The component owns an ExceptionRecordState for the life of the screen and hands its
 * pages, along with a column set per status, to the shared history sheet.
 */
import { TimeUtils } from '../../../common/format/time_utils'
import type { QorColumn } from '../../../common/table/qor_table'
import { useScreenState } from '../../../kit/life/use_screen_state'
import {
  type ExceptionStatus,
  MarkingExceptionHistory,
} from '../../controls/sheets/marking_exception_history'
import { ExceptionRecordState } from './exception_record_state'
import type { MarkingExceptionStuQuestionModel } from './marking_exception_stu_question_model'
import type { QorId } from '../../../json/qor_json'

interface ExceptionRecordProps {
  examPaperId: QorId
  /** Absent: all classes. */
  classId?: QorId | undefined
}

const reportColumns: QorColumn<MarkingExceptionStuQuestionModel>[] = [
  { title: '题号', cell: (record) => record.seqStr },
  { title: '提交人', cell: (record) => record.submitUser },
  { title: '问题卷原因', cell: (record) => record.exceptionLabel, minWidth: 66 },
]

/**
 * The keys match the statuses that the pages are queried with, so a new status needs its columns
 * here. Dealt papers extend the common three columns with who handled them and when.
 */
const columns: Record<ExceptionStatus, typeof reportColumns> = {
  submitted: reportColumns,
  dealt: [
    ...reportColumns,
    { title: '处理人', cell: (record) => record.dealUser },
    {
      title: '处理时间',
      // A dealTime of 0 means not dealt with, so it is turned into undefined here instead of being
      // formatted as the start of 1970.
      cell: (record) => TimeUtils.formatDateTimeStamp(record.dealTime || undefined),
      minWidth: 72,
    },
  ],
}

/** The sheet with the problem papers of an exam paper. */
export function ExceptionRecord({ examPaperId, classId }: ExceptionRecordProps) {
  const { pages } = useScreenState(() => new ExceptionRecordState(examPaperId, classId))
  return <MarkingExceptionHistory pages={pages} columns={columns} />
}
