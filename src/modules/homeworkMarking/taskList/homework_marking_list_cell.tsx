/*
 * Shows one homework as a card head with a status line, followed by its menu entries. Entries that
 * are not enabled stay visible, but dimmed and without an arrow.
 */
import { TimeUtils } from '../../../common/format/time_utils'
import { TaskEntries, TaskEntry } from '../../../global/task_tab/task_entry'
import { HomeworkCardHead } from '../../homework/cards/homework_card_head'
import { type HomeworkMarkingTaskModel, isPublished } from './homework_marking_task_model'
import { homeworkTaskMenu, unpublishedText } from './homework_task_menu'

/** A homework in the list of tasks, with what can be done with it. */
export function HomeworkMarkingListCell({ task }: { task: HomeworkMarkingTaskModel }) {
  return (
    <>
      <HomeworkCardHead {...task} status={statusOf(task)} />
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
  // Comes before any use of the times, so an unpublished homework shows no dates.
  if (!isPublished(task)) return <em>{unpublishedText}</em>
  const isAhead = now < startTime
  // With a start of 20 and an end of 30, the time 10 shows the start and 25 the end.
  const time = TimeUtils.formatDateTimeStamp(isAhead ? startTime : endTime)
  // Without a readable time the status stays empty rather than showing a sentence with a gap.
  if (!time) return ''
  if (isAhead) {
    return (
      <>
        专题作业将于 <em>{time}</em> 开放
      </>
    )
  }
  return `专题作业${endTime < now ? '已于' : '将于'} ${time} 截止`
}
