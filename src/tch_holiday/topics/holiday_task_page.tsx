/*
 * Draws the list of holiday tasks from the load in `HolidayTaskPageState`, with a notice in place
 * of the rows when there are none. `QorLoaded` hands the loaded tasks to the rows, and a tap on a
 * row goes back to the state, which decides whether to navigate.
 */
import { observer } from 'mobx-react-lite'
import { RowArrow } from '../../common/icons/arrows'
import { QorLoaded } from '../../common/load/qor_loaded'
import { QorSafeStack } from '../../common/page/qor_safe_stack'
import { ZVInkWell } from '../../kit/buttons/zv_ink_well'
import { useScreenState } from '../../kit/life/use_screen_state'
import { OwnPicture } from '../../kit/frame/own_picture'
import {
  type HolidayTaskModel,
  isHolidayTaskOpen,
} from '../../modules/homeworkMarking/models/holiday_task_model'
import { HolidayTaskPageState } from './holiday_task_page_state'
import './holiday_task_page.css'

/** The school's holiday tasks. An open one leads to its topics. */
export const HolidayTaskPage = observer(function HolidayTaskPage() {
  const state = useScreenState(() => new HolidayTaskPageState())
  return (
    <QorSafeStack title="假期作业">
      <div className="holiday-task-page">
        <h2 className="holiday-task-page__head">
          <OwnPicture src="images/ic_holiday_task.svg" alt="" width={28} height={28} />
          校本作业
        </h2>
        <div className="holiday-task-page__tasks">
          <QorLoaded load={state.tasks} empty={<NoTasks />}>
            {(tasks) => tasks.map((task) => <TaskRow key={task.id} state={state} task={task} />)}
          </QorLoaded>
        </div>
      </div>
    </QorSafeStack>
  )
})

/**
 * A row takes taps even while its task is closed. `openTask` asks the same `isHolidayTaskOpen` as
 * the arrow does, so a row without an arrow leads nowhere.
 */
function TaskRow({ state, task }: { state: HolidayTaskPageState; task: HolidayTaskModel }) {
  return (
    <ZVInkWell callBack={() => state.openTask(task)} className="holiday-task-page__row">
      <span>{task.name}</span>
      {isHolidayTaskOpen(task) ? <RowArrow /> : <small>暂未开放</small>}
    </ZVInkWell>
  )
}

function NoTasks() {
  return (
    <div className="holiday-task-page__row">
      <small>暂无内容</small>
    </div>
  )
}
