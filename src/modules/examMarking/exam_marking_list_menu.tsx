/*
 * Lays out the actions for a task as a set of entries. Flags on the task decide which entries
 * appear, except for the last, which depends on the exam type of the page. A tap goes either to
 * the page state, which opens marking and the exception papers, or straight to the router.
 */
import { TaskEntries, TaskEntry } from '../../global/task_tab/task_entry'
import type { ExamMarkingTaskModel } from './models/exam_marking_task_model'
import type { ExamMarkingListPageState } from './pages/exam_marking_list_page_state'
import { ExamMarkingRouter } from './utils/exam_marking_router'

interface ExamMarkingListMenuProps {
  task: ExamMarkingTaskModel
  page: ExamMarkingListPageState
}

/** What the user may do with a paper. The server decides that. */
export function ExamMarkingListMenu({ task, page }: ExamMarkingListMenuProps) {
  // Both counts are used twice: as the number on the entry and as an argument of `openDecisions`.
  // When their work isn't enabled, these two entries get no callback, while 批阅 is merely dimmed
  // and still calls `openMarking`.
  const { unSolveIssueCount, arbitrationCount } = task
  return (
    <TaskEntries>
      {task.showMark && (
        <TaskEntry
          icon="ic_mission_appeal"
          text="批阅"
          isDimmed={!task.markEnabled}
          callBack={() => void page.openMarking(task)}
        />
      )}
      {task.showMonitor && (
        <TaskEntry
          icon="ic_mission_monitor"
          text="阅卷监控"
          callBack={() => ExamMarkingRouter.openMonitor(task)}
        />
      )}
      {task.showException && (
        <TaskEntry
          icon="ic_mission_exception"
          text="问题卷处理"
          count={unSolveIssueCount}
          callBack={
            task.exceptionEnabled
              ? () => ExamMarkingRouter.openDecisions(task, 'exception', unSolveIssueCount)
              : undefined
          }
        />
      )}
      {task.showArbitration && (
        <TaskEntry
          icon="ic_mission_arbitrate"
          text="仲裁"
          count={arbitrationCount}
          callBack={
            task.arbitrationEnabled
              ? () => ExamMarkingRouter.openDecisions(task, 'arbitration', arbitrationCount)
              : undefined
          }
        />
      )}
      {task.showFinish && (
        <TaskEntry
          icon="ic_mission_endexam"
          text="结束考试/公布成绩"
          callBack={() => ExamMarkingRouter.openFinishAndPublish(task)}
        />
      )}
      {task.showClassInfo && (
        <TaskEntry
          icon="ic_mission_classlist"
          text="班级列表"
          callBack={() => ExamMarkingRouter.openClassList(task)}
        />
      )}
      {page.examType === 'hand' && (
        <TaskEntry
          icon="ic_mission_exception_handle"
          text="异常处理"
          callBack={() => page.openExceptionPapers(task)}
        />
      )}
    </TaskEntries>
  )
}
