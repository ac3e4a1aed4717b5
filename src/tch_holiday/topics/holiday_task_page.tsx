import { observer } from 'mobx-react-lite'
import { RowArrow } from '../../common/icons/arrows'
import { QorSafeStack } from '../../common/page/qor_safe_stack'
import { ZVInkWell } from '../../kit/buttons/zv_ink_well'
import { useScreenState } from '../../kit/life/use_screen_state'
import { OwnPicture } from '../../kit/frame/own_picture'
import { isHolidayTaskOpen } from '../../modules/homeworkMarking/models/holiday_task_model'
import { HolidayTaskPageState } from './holiday_task_page_state'
import './holiday_task_page.css'

/** The school's holiday tasks. An open one leads to its topics. */
export const HolidayTaskPage = observer(function HolidayTaskPage() {
  const state = useScreenState(() => new HolidayTaskPageState())
  const tasks = state.tasks.value ?? []
  return (
    <QorSafeStack title="假期作业">
      <div className="holiday-task-page">
        <h2 className="holiday-task-page__head">
          <OwnPicture src="images/ic_holiday_task.svg" alt="" width={28} height={28} />
          校本作业
        </h2>
        <div className="holiday-task-page__tasks">
          {tasks.map((task) => (
            <ZVInkWell
              key={String(task.id)}
              callBack={() => state.openTask(task)}
              className="holiday-task-page__row"
            >
              <span>{task.name}</span>
              {isHolidayTaskOpen(task) ? <RowArrow /> : <small>暂未开放</small>}
            </ZVInkWell>
          ))}
          {tasks.length === 0 && (
            <div className="holiday-task-page__row">
              <small>暂无内容</small>
            </div>
          )}
        </div>
      </div>
    </QorSafeStack>
  )
})
