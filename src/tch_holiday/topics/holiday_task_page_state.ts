/*
 * Loads the shelved tasks when the screen opens, and passes a chosen one on to the page of its
 * topics as route arguments.
 */
import { QorLoad } from '../../common/load/qor_load'
import { kind } from '../../json/qor_model'
import type { ScreenState } from '../../kit/life/use_screen_state'
import { QorRouter } from '../../kit/navigation/qor_router'
import {
  HolidayTaskModel,
  isHolidayTaskOpen,
} from '../../modules/homeworkMarking/models/holiday_task_model'
import { ask } from '../../net/ask'
import { QorHomeworkNet } from '../../net/qor_homework_net'

export class HolidayTaskPageState implements ScreenState {
  readonly tasks = new QorLoad((_: void, signal) => {
    const sender = QorHomeworkNet.get_homework_appoint_holidayTask_listshelvedtask()
    return ask(sender, kind.list(HolidayTaskModel), signal)
  })

  open(signal: AbortSignal): void {
    // The load gets the screen's signal before it starts, so that its first request already has
    // it.
    void this.tasks.endWith(signal).start()
  }

  openTask(task: HolidayTaskModel): void {
    // The page calls this for closed tasks too, so the check has to stay here.
    if (!isHolidayTaskOpen(task)) return
    void QorRouter.jumpToPageWithNavigator('/HolidayTaskHomeworkListPage', {
      arguments: {
        holiday_task_id: task.id,
        holiday_task_name: task.name,
        school_id: task.schoolId,
        grade_code: task.gradeCode,
      },
    })
  }
}
