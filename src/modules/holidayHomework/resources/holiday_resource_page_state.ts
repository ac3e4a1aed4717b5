/*
 * Loads the sections for the resource page. The constructor just describes the request and the
 * conversion of its reply; nothing is sent until open is called with the signal of the screen.
 */
import { QorLoad } from '../../../common/load/qor_load'
import { kind } from '../../../json/qor_model'
import type { ScreenState } from '../../../kit/life/use_screen_state'
import type { RouteArguments } from '../../../kit/navigation/qor_routes'
import { ask, done } from '../../../net/ask'
import { QorHomeworkNet } from '../../../net/qor_homework_net'
import { HolidayResourceModel, type ResourceSection } from './holiday_resource_model'

export class HolidayResourcePageState implements ScreenState {
  readonly sections: QorLoad<ResourceSection[]>

  /**
   * Without isTaskResource the homework's own files are titled 作业资料 rather than 打卡任务资料.
   */
  constructor({ homework_id, isTaskResource = false }: RouteArguments['/HolidayResourcePage']) {
    this.sections = new QorLoad(async (_, signal) => {
      const sender = QorHomeworkNet.get_homework_teacher_holiday_marking_resource_get(homework_id)
      const answer = await ask(sender, kind.map, signal)
      // A failed answer goes on unchanged, so the load can tell what went wrong. A good one is
      // wrapped again, because its value changes from a map to sections.
      if (answer.status !== 'done') return answer
      return done(await HolidayResourceModel.initWithMap(answer.value, isTaskResource))
    })
  }

  open(signal: AbortSignal): void {
    void this.sections.endWith(signal).start()
  }
}
