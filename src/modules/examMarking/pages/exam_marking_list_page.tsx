/*
 * Draws the tab of exam papers to be marked, with a switch for the way of marking, a filter and
 * the list itself. All choices go to the page state, which loads the list anew, and the selected
 * segment is read back from there.
 */
import { observer } from 'mobx-react-lite'
import { QorScanBtn } from '../../../common/page/qor_scan_btn'
import { type QorTab, QorTabBar } from '../../../common/tabs/qor_tab_bar'
import { TaskTab } from '../../../global/task_tab/task_tab'
import { useScreenState } from '../../../kit/life/use_screen_state'
import { ExamMarkingListCell } from '../exam_marking_list_cell'
import type { ExamType } from '../models/exam_marking_task_model'
import { ExamMarkingListPageState } from './exam_marking_list_page_state'

/**
 * The values are the `ExamType` that goes into the query, the labels are what the user reads.
 */
const examTypes: QorTab<ExamType>[] = [
  { value: 'online', label: '网阅' },
  { value: 'hand', label: '手阅' },
]

/** The second tab: the exam papers in which the user has work to do. */
export const ExamMarkingListPage = observer(function ExamMarkingListPage() {
  const state = useScreenState(() => new ExamMarkingListPageState())
  // The permission is handed over beside the list, and each cell gets the whole state so that it
  // can fold, open marking or open exception papers.
  return (
    <TaskTab
      title="考试阅卷"
      tabs={
        <QorTabBar
          look="segments"
          tabs={examTypes}
          selected={state.examType}
          onSelect={(type) => state.selectExamType(type)}
        />
      }
      actions={<QorScanBtn />}
      filterBar={{ callback: (filter) => state.filterChanged(filter), isAllCourse: true }}
      permission={state.permission}
      list={state.taskList}
    >
      {(task) => <ExamMarkingListCell task={task} page={state} />}
    </TaskTab>
  )
})
