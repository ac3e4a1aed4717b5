/*
 * Loads the tabs of a monitor page from one of two requests. Each static maker pairs a request
 * with the function that turns its reply into tabs, so the value of the load is the finished list
 * and the page need not know the reply. Opening ties the load to the signal of the screen and
 * starts it.
 */
import { QorLoad } from '../../common/load/qor_load'
import type { QorId } from '../../json/qor_json'
import { kind, type QorKind } from '../../json/qor_model'
import { ZVLoading } from '../../kit/feedback/zv_loading'
import type { ScreenState } from '../../kit/life/use_screen_state'
import { ask } from '../../net/ask'
import { QorHomeworkNet } from '../../net/qor_homework_net'
import type { ZVNetSender } from '../../net/zv_net_sender'
import {
  HolidayHomeworkModulesModel,
  type HomeworkModuleModel,
  MonitorInfoModel,
} from '../models/monitor_info_model'
import type { MonitorTab } from './monitor_view'

/** Asks once which views of a homework the user may see. Each view loads its own rows. */
export class MonitorFrameState implements ScreenState {
  readonly tabs: QorLoad<MonitorTab[]>

  /**
   * Private, so that a request always comes with the reader that fits its reply.
   */
  private constructor(sender: () => ZVNetSender, read: QorKind<MonitorTab[]>) {
    // There is no query, hence the ignored parameter. The text stands after the spread and so
    // replaces one the sender may bring; it is what the user is told when, say, a flag comes as
    // "yes".
    this.tabs = new QorLoad((_, signal) =>
      ZVLoading.whileReading(ask({ ...sender(), unreadableText: '加载失败' }, read, signal), {
        signal,
      }),
    )
  }

  static ofInfo(homeworkId: QorId, tabs: (info: MonitorInfoModel) => MonitorTab[]) {
    return new MonitorFrameState(
      () => QorHomeworkNet.get_teacher_homework_monitoring_info(homeworkId),
      kind.into(MonitorInfoModel, tabs),
    )
  }

  static ofModules(homeworkId: QorId, tabs: (modules: HomeworkModuleModel[]) => MonitorTab[]) {
    return new MonitorFrameState(
      () => QorHomeworkNet.get_teacher_homework_monitoring_modules(homeworkId),
      kind.into(HolidayHomeworkModulesModel, ({ modules }) => tabs(modules)),
    )
  }

  open(signal: AbortSignal): void {
    void this.tabs.endWith(signal).start()
  }
}
