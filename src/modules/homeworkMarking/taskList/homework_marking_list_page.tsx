/*
 * Lays out the tab for homework marking. A state object made for the screen supplies the task
 * list, the permission and the holiday group, and takes the filter changes and fold taps. As an
 * observer the page draws itself again when the observable state it reads has changed, so the
 * handlers need do no more than call the state.
 */
import { observer } from 'mobx-react-lite'
import { QorScanBtn } from '../../../common/page/qor_scan_btn'
import { TaskTab } from '../../../global/task_tab/task_tab'
import { ZVInkWell } from '../../../kit/buttons/zv_ink_well'
import { useScreenState } from '../../../kit/life/use_screen_state'
import { QorRouter } from '../../../kit/navigation/qor_router'
import { OwnPicture } from '../../../kit/frame/own_picture'
import { HolidayTaskGroup } from './holiday_task_group'
import { HomeworkMarkingListCell } from './homework_marking_list_cell'
import { HomeworkMarkingListPageState } from './homework_marking_list_page_state'
import './homework_marking_list_page.css'

/** The fourth tab: the homework that the user has set. */
export const HomeworkMarkingListPage = observer(function HomeworkMarkingListPage() {
  // The state is passed as a factory, so a new one need not be built on each render.
  const state = useScreenState(() => new HomeworkMarkingListPageState())
  // The handlers are wrapped in arrow functions, which keeps `this` bound to the state when the
  // tab or the group calls them.
  return (
    <TaskTab
      title="练习批改"
      actions={
        <>
          {state.offersMyAnswers && <MyAnswersBtn />}
          <QorScanBtn />
        </>
      }
      filterBar={{ callback: (filter) => state.filterChanged(filter), isAllCourse: true }}
      permission={state.permission}
      list={state.taskList}
      leading={
        <HolidayTaskGroup
          tasks={state.holidayTasks}
          isExpanded={state.isHolidayGroupExpanded}
          onToggle={() => state.toggleHolidayGroup()}
        />
      }
    >
      {(task) => <HomeworkMarkingListCell task={task} />}
    </TaskTab>
  )
})

function MyAnswersBtn() {
  return (
    <ZVInkWell
      callBack={() => void QorRouter.jumpToPageWithNavigator('/MyAnswerPage')}
      className="homework-marking-list-page__answers"
    >
      <OwnPicture src="images/ic_answer.svg" alt="" width={20} height={20} />
      我的答疑
    </ZVInkWell>
  )
}
