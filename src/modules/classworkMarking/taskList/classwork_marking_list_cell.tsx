/*
 * Draws one task: a head with badges, name and facts, and below it a menu while the task is
 * unfolded. The fold is a flag on the task itself, flipped by a tap on the head, and the observer
 * redraws the cell from it. Menu entries pass the task to the page's state, which opens the pages
 * and runs the download.
 */
import { observer } from 'mobx-react-lite'
import { TimeUtils } from '../../../common/format/time_utils'
import { toggleFold } from '../../../global/task_tab/foldable'
import { TaskBadge } from '../../../global/task_tab/task_badge'
import { TaskEntries, TaskEntry } from '../../../global/task_tab/task_entry'
import { TaskHead } from '../../../global/task_tab/task_head'
import type { ClassworkMarkingListPageState } from './classwork_marking_list_page_state'
import { type ClassworkMarkingTaskModel, handbookKindOf } from './classwork_marking_task_model'
import './classwork_marking_list_cell.css'

interface ClassworkMarkingListCellProps {
  task: ClassworkMarkingTaskModel
  page: ClassworkMarkingListPageState
}

/** A classwork in the list of tasks. A tap folds out what can be done with it. */
export const ClassworkMarkingListCell = observer(function ClassworkMarkingListCell({
  task,
  page,
}: ClassworkMarkingListCellProps) {
  // Both may be missing, as an empty string or undefined, and then their span is left out of the
  // facts.
  const [date, handbookKind] = [dateOf(task), handbookKindOf(task)]
  return (
    <>
      <TaskHead
        isExpanded={task.isExpanded}
        onToggle={() => toggleFold(task)}
        facts={
          <>
            {date && <span>{date}</span>}
            {handbookKind && <span>{handbookKind}</span>}
            <span>
              共{task.classStatus.length}个{task.scopeType === 'GROUP' ? '组' : '班'}
            </span>
          </>
        }
      >
        <Badges task={task} isHandbook={handbookKind !== undefined} />
        <span className="classwork-marking-list-cell__name">{task.classworkName}</span>
      </TaskHead>
      {task.isExpanded && <Menu task={task} page={page} />}
    </>
  )
})

/**
 * Work without tablet support shows its start day, as in "2024-05-01"; work with it shows the end
 * time followed by "截止". If the end time formats to an empty string, that string is returned as it
 * is, so "截止" never stands alone.
 */
function dateOf({ padSupport, startTime, endTime }: ClassworkMarkingTaskModel): string {
  if (!padSupport) return TimeUtils.formatDateTimeStamp(startTime, 'yyyy-MM-dd')
  const end = TimeUtils.formatDateTimeStamp(endTime)
  return end && `${end}截止`
}

/**
 * A review handbook colours both badges orange and says that only tablets can hand it in. For
 * other work the colour is undefined, which leaves the choice to the badge.
 */
function Badges({ task, isHandbook }: { task: ClassworkMarkingTaskModel; isHandbook: boolean }) {
  const color = isHandbook ? '#ffa53d' : undefined
  return (
    <span className="classwork-marking-list-cell__badges">
      <TaskBadge text={task.subjectName} color={color} />
      {task.padSupport && (
        <TaskBadge text={isHandbook ? '仅支持平板提交' : '支持平板提交'} color={color} isOutlined />
      )}
    </span>
  )
}

/**
 * Each entry hangs on its own flag, so with all three off the unfolded menu is empty. The second
 * is worded by scopeType, "分组列表" for groups and "班级列表" otherwise, but opens the same page.
 */
function Menu({ task, page }: ClassworkMarkingListCellProps) {
  return (
    <TaskEntries>
      {task.showReset && (
        <TaskEntry
          icon="ic_mission_reopen"
          text="重开作业"
          callBack={() => page.openReopening(task)}
        />
      )}
      {task.showClassInfo && (
        <TaskEntry
          icon="ic_mission_classlist"
          text={task.scopeType === 'GROUP' ? '分组列表' : '班级列表'}
          callBack={() => page.openClassList(task)}
        />
      )}
      {task.showDownLoad && (
        <TaskEntry
          icon="icon_holiday_document"
          text="下载"
          callBack={() => void page.download(task)}
        />
      )}
    </TaskEntries>
  )
}
