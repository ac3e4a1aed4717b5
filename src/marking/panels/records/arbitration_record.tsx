/*
 * Lists the arbitrated answers to the current questions page by page in a sheet. The paged load is
 * created together with an `open` function that ties it to the screen's signal and starts it. The
 * table then takes its rows, its refresh head and its further pages from this one object, so
 * refreshing and loading more act on the same rows.
 */
import { observer } from 'mobx-react-lite'
import { withFraction } from '../../../common/format/with_fraction'
import { QorLoaded } from '../../../common/load/qor_loaded'
import type { QorId } from '../../../json/qor_json'
import { pageOf, QorRefreshListPages } from '../../../common/list/qor_refresh_list_pages'
import { EmptyView } from '../../../common/load/empty_view'
import type { QorColumn } from '../../../common/table/qor_table'
import { QorTableList } from '../../../common/table/qor_table_list'
import { useScreenState } from '../../../kit/life/use_screen_state'
import { ask } from '../../../net/ask'
import { QorExamcenterNet } from '../../../net/qor_examcenter_net'
import { MarkingCommonPicker } from '../../controls/sheets/marking_common_picker'
import { ArbitrationQuestionDetailModel } from './arbitration_question_detail_model'

interface ArbitrationRecordProps {
  examPaperId: QorId
  questionIds: readonly QorId[]
}

/**
 * The score goes through `withFraction`, while the other cells show the server's texts unchanged,
 * the time included. That column also has a minimum width.
 */
const columns: QorColumn<ArbitrationQuestionDetailModel>[] = [
  { title: '题号', cell: (record) => record.seqName },
  { title: '评分', cell: ({ score }) => withFraction(score) },
  { title: '处理人', cell: (record) => record.arbitratorName },
  { title: '处理时间', cell: (record) => record.markingDate, minWidth: 72 },
]

/** The sheet with the answers to the current questions that were arbitrated. */
export const ArbitrationRecord = observer(function ArbitrationRecord({
  examPaperId,
  questionIds,
}: ArbitrationRecordProps) {
  // The request closes over the paper and question ids that were given when the state was created,
  // so each page asks about the same questions. The page number is the only thing that varies
  // between requests.
  const { pages } = useScreenState(() => {
    const pages = new QorRefreshListPages((pageNum, _query: void, signal) =>
      ask(
        QorExamcenterNet.post_examcenter_teacher_arbitration_arbitration_mission_detail(
          pageNum,
          examPaperId,
          questionIds,
        ),
        pageOf(ArbitrationQuestionDetailModel),
        signal,
      ),
    )
    // There is no query to pass, as its type is void, so `start` is called without an argument.
    // The signal has to be attached first, so that closing the screen also ends the first page's
    // request.
    return { pages, open: (signal: AbortSignal) => void pages.endWith(signal).start() }
  })
  // With `loading` set to null the load view adds no sign of its own while loading; an empty
  // result gets the hint 暂无数据.
  return (
    <MarkingCommonPicker title="处理记录">
      <QorTableList columns={columns} rows={pages.rows} head={pages.head} pages={pages}>
        <QorLoaded load={pages} loading={null} empty={<EmptyView tip="暂无数据" />} />
      </QorTableList>
    </MarkingCommonPicker>
  )
})
