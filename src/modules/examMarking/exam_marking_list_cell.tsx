/*
 * Draws one exam paper of the list as a head that folds open, with the menu of its actions mounted
 * only while it is open. The open state lives on the task, not in the component: a tap goes to the
 * page state's `toggle`, and the observer redraws when the task's `isExpanded` changes. A small
 * helper works out what the head says about the amount of work.
 */
import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { TaskBadge } from '../../global/task_tab/task_badge'
import { TaskHead } from '../../global/task_tab/task_head'
import { ExamMarkingListMenu } from './exam_marking_list_menu'
import type { ExamMarkingTaskModel } from './models/exam_marking_task_model'
import type { ExamMarkingListPageState } from './pages/exam_marking_list_page_state'
import { OwnPicture } from '../../kit/frame/own_picture'
import './exam_marking_list_cell.css'

interface ExamMarkingListCellProps {
  task: ExamMarkingTaskModel
  page: ExamMarkingListPageState
}

/** An exam paper in the list of tasks. A tap folds out what can be done with it. */
export const ExamMarkingListCell = observer(function ExamMarkingListCell(
  props: ExamMarkingListCellProps,
) {
  const { task, page } = props
  const { isExpanded, isFinished } = task
  return (
    <>
      <TaskHead
        isExpanded={isExpanded}
        onToggle={() => page.toggle(task)}
        className={isFinished ? 'exam-marking-list-cell--finished' : undefined}
        facts={
          <>
            <span>{task.startTime.slice(0, 10)}</span>
            <span>{task.subjectName}</span>
            <Amount task={task} />
          </>
        }
      >
        <span className="exam-marking-list-cell__row">
          {task.scanMarking && (
            <TaskBadge text={task.distributeWay === 'BY_CLASS' ? '按班' : '统批'} isOutlined />
          )}
          <span className="exam-marking-list-cell__title">{task.examPaperTitle}</span>
        </span>
        {isFinished && (
          <OwnPicture
            src="images/ic_task_finished.svg"
            alt="已结束"
            width={46}
            height={46}
            className="exam-marking-list-cell__stamp"
          />
        )}
      </TaskHead>
      {isExpanded && <ExamMarkingListMenu task={task} page={page} />}
    </>
  )
})

/** How much there is to mark, and how much of it is done. */
function Amount({ task }: { task: ExamMarkingTaskModel }): ReactNode {
  // The order of the cases matters: a scanned paper marked by class gives its number of classes,
  // whatever its counts are. Otherwise 5 questions with 2 marked read 共有5题，2/5.
  const { scanMarking, distributeWay, classStatus, totalCount, markedCount } = task
  if (scanMarking && distributeWay === 'BY_CLASS')
    return <span>共有{classStatus.length}个班级</span>
  if (totalCount > 0) {
    return (
      <span>
        共有{totalCount}题，<em>{markedCount}</em>/{totalCount}
      </span>
    )
  }
  // With nothing to mark, a paper that isn't scanned yields `false`, which React renders as
  // nothing.
  return scanMarking && <span>无任务</span>
}
