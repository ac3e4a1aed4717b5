/*
 * Shows the people who mark one question in a sheet, using the same request and tables as the full
 * page but without a chart. The loaded detail feeds both the online counts in the header and the
 * narrow tables below.
 */
import { observer } from 'mobx-react-lite'
import { QorLoaded } from '../../../../common/load/qor_loaded'
import type { QorId } from '../../../../json/qor_json'
import { ZVCommonSheet } from '../../../../kit/sheets/zv_common_sheet'
import type { MonitorScope } from '../monitor_requests'
import { OnlineCounts } from '../views/monitor_parts'
import { askQuestionDetail } from './question_detail'
import { QuestionDetailTables } from './question_detail_tables'
import { useLoad } from './use_load'
import '../views/monitor_column.css'

/** Who marks a question in one class. */
export const MonitorQuestionDetailPopup = observer(function MonitorQuestionDetailPopup(props: {
  /**
   * A classId in the scope makes askQuestionDetail skip the arbitrators and the system's summed
   * row.
   */
  scope: MonitorScope
  questionId: QorId
  seqName: string
}) {
  // Observed here as well as in QorLoaded, because the header reads load.value directly.
  const load = useLoad((signal) => askQuestionDetail(props.scope, props.questionId, signal))
  return (
    <ZVCommonSheet
      title={props.seqName}
      headerRow={<OnlineCounts people={load.value?.everybody} />}
      height={400}
    >
      <div className="monitor-column">
        <div className="monitor-column__rest" tabIndex={0}>
          <QorLoaded load={load}>
            {(detail) => <QuestionDetailTables detail={detail} isNarrow />}
          </QorLoaded>
        </div>
      </div>
    </ZVCommonSheet>
  )
})
