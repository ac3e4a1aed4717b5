import type { QorId } from '../../../json/qor_json'
import { pageOf, QorRefreshListPages } from '../../../common/list/qor_refresh_list_pages'
import { ArbitrationRecordTableHeader } from '../../../common/table/table_headers'
import { useScreenState } from '../../../kit/life/use_screen_state'
import { ask } from '../../../net/ask'
import { QorExamcenterNet } from '../../../net/qor_examcenter_net'
import { MarkingCommonPicker } from '../../controls/marking_common_picker'
import {
  type ArbitrationQuestionDetailModel,
  readArbitrationQuestion,
} from './arbitration_question_detail_model'
import { MarkingRecordTable } from './marking_record_table'

interface ArbitrationRecordProps {
  examPaperId: string
  questionIds: readonly QorId[]
}

/** The sheet with the answers to the current questions that were arbitrated. */
export function ArbitrationRecord({ examPaperId, questionIds }: ArbitrationRecordProps) {
  const { pages } = useScreenState(() => {
    const pages = new QorRefreshListPages((pageNum, _query: void, signal) =>
      ask(
        QorExamcenterNet.post_examcenter_teacher_arbitration_arbitration_mission_detail(
          pageNum,
          examPaperId,
          questionIds,
        ),
        pageOf(readArbitrationQuestion),
        signal,
      ),
    )
    return { pages, open: (signal: AbortSignal) => void pages.endWith(signal).start() }
  })
  return (
    <MarkingCommonPicker title="处理记录">
      <MarkingRecordTable header={<ArbitrationRecordTableHeader />} pages={pages} cells={cells} />
    </MarkingCommonPicker>
  )
}

function cells(record: ArbitrationQuestionDetailModel): string[] {
  const { seqName, score, arbitratorName, markingDate } = record
  return [
    seqName,
    Number.isInteger(score) ? score.toFixed(1) : String(score),
    arbitratorName,
    markingDate,
  ]
}
