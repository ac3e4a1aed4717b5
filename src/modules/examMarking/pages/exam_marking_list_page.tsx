import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { QorLoaded } from '../../../common/load/qor_loaded'
import { QorCommonDefine } from '../../../common/qor_common_define'
import { QorEmptyView } from '../../../common/load/qor_empty_view'
import { QorRefreshList } from '../../../common/list/qor_refresh_list'
import { QorSafeStack } from '../../../common/page/qor_safe_stack'
import { QorScanBtn } from '../../../common/page/qor_scan_btn'
import { type QorTab, QorTabBar } from '../../../common/tabs/qor_tab_bar'
import { FilterBarView } from '../../../global/filter/filter_bar_view'
import { useScreenState } from '../../../kit/life/use_screen_state'
import { ZVAppBar } from '../../../kit/frame/zv_app_bar'
import { ExamMarkingListCell } from '../exam_marking_list_cell'
import type { ExamType } from '../models/exam_marking_task_model'
import { ExamMarkingListPageState } from './exam_marking_list_page_state'
import './exam_marking_list_page.css'

const appBarHeight = 48
const examTypes: QorTab<ExamType>[] = [
  { value: 'online', label: '网阅' },
  { value: 'hand', label: '手阅' },
]

/** The second tab: the exam papers in which the user has work to do. */
export const ExamMarkingListPage = observer(function ExamMarkingListPage() {
  const state = useScreenState(() => new ExamMarkingListPageState())
  useEffect(fetchMarkingPage, [])
  return (
    <QorSafeStack title="考试阅卷" topBar={<TopBar state={state} />}>
      <div className="exam-marking-list-page">
        <FilterBarView
          callback={(filter) => state.filterChanged(filter)}
          isAllCourse
          appBarHeight={appBarHeight}
        />
        <TaskList state={state} />
      </div>
    </QorSafeStack>
  )
})

/** The code of the screen that comes next. What fails is fetched again when it is opened. */
function fetchMarkingPage(): void {
  import('../../../marking/pages/marking_page').catch(() => {})
}

const TopBar = observer(function TopBar({ state }: { state: ExamMarkingListPageState }) {
  return (
    <ZVAppBar toolbarHeight={appBarHeight} elevation={0}>
      <QorTabBar
        look="segments"
        tabs={examTypes}
        selected={state.examType}
        onSelect={(type) => state.selectExamType(type)}
      />
      <div className="exam-marking-list-page__scan">
        <QorScanBtn />
      </div>
    </ZVAppBar>
  )
})

const TaskList = observer(function TaskList({ state }: { state: ExamMarkingListPageState }) {
  const { taskList, hasModulePermission } = state
  return (
    <QorRefreshList head={taskList.head} pages={hasModulePermission ? taskList : undefined}>
      {hasModulePermission ? (
        <QorLoaded load={taskList} loading={null}>
          {() => <Cards state={state} />}
        </QorLoaded>
      ) : (
        <QorEmptyView tip="未开通当前模块权限" />
      )}
    </QorRefreshList>
  )
})

const Cards = observer(function Cards({ state }: { state: ExamMarkingListPageState }) {
  // a card that folds out moves only those below it in its column
  const columns = QorCommonDefine.screenWidth() > 700 ? [0, 1] : [0]
  return (
    <div className="exam-marking-list-page__columns">
      {columns.map((column) => (
        <div key={column} className="exam-marking-list-page__column">
          {state.taskList.rows.map((task, index) =>
            index % columns.length === column ? (
              <ExamMarkingListCell key={index} task={task} page={state} />
            ) : null,
          )}
        </div>
      ))}
    </div>
  )
})
