/*
 * Draws a foldable group of holiday tasks, with a note in place of the lines when the list is
 * empty. Each line checks whether its task is open; an open one leads to the task's own marking
 * list, a closed one shows a note instead of the arrow.
 */
import { FoldArrow, RowArrow } from '../../../common/icons/arrows'
import { ZVInkWell } from '../../../kit/buttons/zv_ink_well'
import { QorRouter } from '../../../kit/navigation/qor_router'
import { OwnPicture } from '../../../kit/frame/own_picture'
import { type HolidayTaskModel, isHolidayTaskOpen } from '../models/holiday_task_model'
import './holiday_task_group.css'

interface HolidayTaskGroupProps {
  tasks: readonly HolidayTaskModel[]
  /**
   * The caller owns the fold state: the head reports a tap through `onToggle` and changes nothing
   * itself.
   */
  isExpanded: boolean
  onToggle: () => void
}

/** The school's holiday tasks, under a head that folds them away. */
export function HolidayTaskGroup({ tasks, isExpanded, onToggle }: HolidayTaskGroupProps) {
  return (
    <>
      <ZVInkWell callBack={onToggle} clickGap={0} className="holiday-task-group__head">
        <OwnPicture src="images/ic_holiday_task.svg" alt="" width={28} height={28} />
        <span className="holiday-task-group__name">校本作业</span>
        <FoldArrow isOpen={isExpanded} isLarge />
      </ZVInkWell>
      {isExpanded && tasks.map((task) => <Line key={String(task.id)} task={task} />)}
      {isExpanded && tasks.length === 0 && (
        <div className="holiday-task-group__line holiday-task-group__note">暂无内容</div>
      )}
    </>
  )
}

function Line({ task }: { task: HolidayTaskModel }) {
  const isOpen = isHolidayTaskOpen(task)
  // The page is opened by route name, so the id and name travel as arguments under the keys given
  // here.
  const open = () =>
    void QorRouter.jumpToPageWithNavigator('/HolidayHomeworkMarkingListPage', {
      arguments: { holiday_task_id: task.id, holiday_task_name: task.name },
    })
  // Without a callback the line of a closed task has nothing to run when it is tapped.
  return (
    <ZVInkWell callBack={isOpen ? open : undefined} className="holiday-task-group__line">
      <span className="holiday-task-group__name">{task.name}</span>
      {isOpen ? <RowArrow /> : <span className="holiday-task-group__note">暂未开放</span>}
    </ZVInkWell>
  )
}
