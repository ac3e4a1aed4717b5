/*
 * Shows the analysis tab: segments for the kind of work, a filter bar and the list of rows. What
 * it shows comes from one `LearningAnalysePageState`, and each tap goes back to that state as a
 * change of type, a new filter or an analysis to open.
 */
import { observer } from 'mobx-react-lite'
import { type QorTab, QorTabBar } from '../../common/tabs/qor_tab_bar'
import { TaskTab } from '../../global/task_tab/task_tab'
import { useScreenState } from '../../kit/life/use_screen_state'
import { AnalyseListCell } from './analyse_list_cell'
import type { AnalyseType } from './analyse_models'
import { LearningAnalysePageState } from './learning_analyse_page_state'

/**
 * `exam` is also the type that the state starts with, so the first segment is selected at the
 * beginning.
 */
const types: QorTab<AnalyseType>[] = [
  { value: 'exam', label: '测验' },
  { value: 'homework', label: '练习' },
  { value: 'classwork', label: '作业' },
  { value: 'combine', label: '组合' },
  { value: 'assign', label: '赋分' },
]

/** The first tab: the work whose analyses the user may open. */
export const LearningAnalysePage = observer(function LearningAnalysePage() {
  const state = useScreenState(() => new LearningAnalysePageState())
  // Only the homework request sends the filter's type and status, so the other kinds do not ask
  // for those choices.
  const isHomework = state.type === 'homework'
  return (
    <TaskTab
      title="学情分析"
      tabs={
        <QorTabBar
          look="segments"
          tabs={types}
          selected={state.type}
          onSelect={(type) => state.selectType(type)}
        />
      }
      filterBar={{
        callback: (filter) => state.filterChanged(filter),
        isShowType: isHomework,
        isShowStatus: isHomework,
      }}
      permission={state.permission}
      list={state.list}
    >
      {(row) => (
        <AnalyseListCell row={row} onMenuItemClick={(name) => state.openAnalysis(row, name)} />
      )}
    </TaskTab>
  )
})
