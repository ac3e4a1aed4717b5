/*
 * Shows who marks one question of a paper, as tables or as a bar chart. One request supplies both
 * views and the online counts in the header, so switching between them asks the server nothing.
 * The tab bar sets the view, and the loaded detail is then drawn by QuestionDetailTables or
 * BarChart.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { QorLoaded } from '../../../../common/load/qor_loaded'
import { QorTabBar } from '../../../../common/tabs/qor_tab_bar'
import { ZVLoading } from '../../../../kit/feedback/zv_loading'
import type { PageProps } from '../../../../kit/navigation/qor_routes'
import { BarChart } from '../charts/bar_chart'
import { markersOption } from '../charts/bar_chart_options'
import { LandscapePage } from '../views/landscape_page'
import { OnlineCounts } from '../views/monitor_parts'
import { askQuestionDetail } from './question_detail'
import { QuestionDetailTables } from './question_detail_tables'
import { useLoad } from './use_load'
import '../views/monitor_column.css'
import './monitor_question_detail_page.css'

type ViewType = 'list' | 'chart'

/**
 * as const keeps the values as literals, which must match ViewType for the tab bar to accept them.
 */
const views = [
  { value: 'list', label: '列表' },
  { value: 'chart', label: '柱状图' },
] as const

/** Who marks a question, and how far each has come. */
export const MonitorQuestionDetailPage = observer(function MonitorQuestionDetailPage({
  args,
}: PageProps<'/MonitorQuestionDetailPage'>) {
  // There is no classId here, so the detail includes the arbitrators and, where the system has
  // marked something, its row.
  const scope = { examPaperId: args.exam_paper_id }
  // whileReading shows the waiting, which is why QorLoaded below gets null for its own loading
  // view.
  const load = useLoad((signal) =>
    ZVLoading.whileReading(askQuestionDetail(scope, args.question_id, signal), { signal }),
  )
  const [view, setView] = useState<ViewType>('list')
  // Before the detail has arrived, load.value is undefined and OnlineCounts gets no people.
  // Leaving the chart view unmounts BarChart, so its scroll position starts anew on return.
  return (
    <LandscapePage
      title={`第${args.question_seq_name}题`}
      actions={<OnlineCounts people={load.value?.everybody} />}
    >
      <QorTabBar<ViewType>
        look="outlines"
        className="monitor-question-detail-page__switch"
        tabs={views}
        selected={view}
        onSelect={setView}
      />
      <div className="monitor-column__rest" tabIndex={0}>
        <QorLoaded load={load} loading={null}>
          {(detail) =>
            view === 'list' ? (
              <QuestionDetailTables detail={detail} />
            ) : (
              <BarChart option={markersOption(detail.markers)} />
            )
          }
        </QorLoaded>
      </div>
    </LandscapePage>
  )
})
