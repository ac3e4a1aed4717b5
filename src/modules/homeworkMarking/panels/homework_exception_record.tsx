/*
 * Lists the problem papers of one homework, with one set of columns for papers still waiting and a
 * longer one for papers that were dealt with. The screen state holds a single paged loader, which
 * the sheet reads its pages from. For each page the loader turns the status into the server's
 * word, sends the request and checks the answer against the row model.
 */
import { TimeUtils } from '../../../common/format/time_utils'
import { pageOf, QorRefreshListPages } from '../../../common/list/qor_refresh_list_pages'
import type { QorColumn } from '../../../common/table/qor_table'
import type { QorId } from '../../../json/qor_json'
import { kind, qorModel, type QorRead } from '../../../json/qor_model'
import { useScreenState } from '../../../kit/life/use_screen_state'
import {
  type ExceptionStatus,
  MarkingExceptionHistory,
} from '../../../marking/controls/sheets/marking_exception_history'
import { ask } from '../../../net/ask'
import { QorHomeworkNet } from '../../../net/qor_homework_net'
import { exceptionReasonMap } from '../models/homework_marking_texts'
import './homework_exception_record.css'

const HomeworkMarkingExceptionHistoryModel = qorModel({
  questionName: kind.text,
  /** The code of the reason. */
  message: kind.text,
  submitUserName: kind.text,
  dealUserName: kind.text,
  dealTime: kind.optional(kind.int),
})
type Row = QorRead<typeof HomeworkMarkingExceptionHistoryModel>

const submitted: QorColumn<Row>[] = [
  { title: '题号', cell: (row) => row.questionName },
  { title: '提交人', cell: (row) => row.submitUserName },
  { title: '问题卷原因', cell: (row) => exceptionReasonMap[row.message], minWidth: 84 },
]
/**
 * `dealer` is declared further down; as a function declaration it is hoisted, so this constant can
 * use it while the module loads.
 */
const dealt = [...submitted, { title: '处理人', cell: dealer, minWidth: 124 }]

function dealer({ dealUserName, dealTime }: Row) {
  return (
    <span className="homework-exception-record__dealer">
      {dealUserName}
      <small>{TimeUtils.formatDateTimeStamp(dealTime)}</small>
    </span>
  )
}

/** The sheet with the problem papers of a homework. */
export function HomeworkExceptionRecord({ homeworkId }: { homeworkId: QorId }) {
  const { pages } = useScreenState(() => historyState(homeworkId))
  return <MarkingExceptionHistory pages={pages} columns={{ submitted, dealt }} />
}

function historyState(homeworkId: QorId) {
  const pages = new QorRefreshListPages((pageNum, status: ExceptionStatus, signal) => {
    // The sheet's status names differ from the server's: 'dealt' is sent as 'DEAL', the other
    // status as 'SUBMIT'.
    const sent = status === 'dealt' ? 'DEAL' : 'SUBMIT'
    const sender = QorHomeworkNet.get_homework_teacher_homework_exception_history(
      homeworkId,
      sent,
      pageNum,
    )
    return ask(sender, pageOf(HomeworkMarkingExceptionHistoryModel), signal)
  })
  // The loader is tied to the screen's signal before it starts, and the sheet opens on the
  // submitted papers.
  return { pages, open: (signal: AbortSignal) => void pages.endWith(signal).start('submitted') }
}
