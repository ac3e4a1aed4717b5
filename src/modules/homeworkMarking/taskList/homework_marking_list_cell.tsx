import { TimeUtils } from '../../../common/format/time_utils'
import { TaskBadge } from '../../../global/task_tab/task_badge'
import { TaskEntries, TaskEntry } from '../../../global/task_tab/task_entry'
import { type HomeworkMarkingTaskModel, isPublished } from './homework_marking_task_model'
import { homeworkTaskMenu, unpublishedText } from './homework_task_menu'
import './homework_marking_list_cell.css'

const badgeColors: Record<string, string> = {
  READING: '#27b9d5',
  SCHEDULING: '#8679ff',
  ONLINE: 'var(--success-color)',
}

/** A homework in the list of tasks, with what can be done with it. */
export function HomeworkMarkingListCell({ task }: { task: HomeworkMarkingTaskModel }) {
  return (
    <>
      <div className="homework-marking-list-cell">
        <div className="homework-marking-list-cell__head">
          <TaskBadge text={task.courseName} color={badgeColors[task.type]} />
          <h2 className="homework-marking-list-cell__name">{task.name}</h2>
        </div>
        <div className="homework-marking-list-cell__status">{statusOf(task)}</div>
      </div>
      <TaskEntries isColumn>
        {homeworkTaskMenu(task).map(({ isEnabled, ...item }) => (
          <TaskEntry key={item.text} {...item} isDimmed={!isEnabled} hasArrow={isEnabled} />
        ))}
      </TaskEntries>
    </>
  )
}

function statusOf(task: HomeworkMarkingTaskModel) {
  const { startTime, endTime } = task
  const now = Date.now()
  if (!isPublished(task)) return <em>{unpublishedText}</em>
  if (now < startTime) {
    return (
      <>
        专题作业将于 <em>{TimeUtils.formatDateTimeStamp(startTime)}</em> 开放
      </>
    )
  }
  return `专题作业${endTime < now ? '已于' : '将于'} ${TimeUtils.formatDateTimeStamp(endTime)} 截止`
}
