/*
 * Holds the class rows that a monitor tab shows, together with their pull-down head and a student
 * sync. The three static factories share one constructor and differ in the request they send and
 * in the model that reads a row. Opening starts the sync check and the first load side by side,
 * and when the sync calls back, the head refreshes the same rows.
 */
import { QorRefreshListHead } from '../../../common/list/qor_refresh_list_head'
import { QorLoad } from '../../../common/load/qor_load'
import { kind, type QorKind } from '../../../json/qor_model'
import type { ScreenState } from '../../../kit/life/use_screen_state'
import { ask } from '../../../net/ask'
import { QorHolidayvideoNet } from '../../../net/qor_holidayvideo_net'
import { QorHomeworkNet } from '../../../net/qor_homework_net'
import type { ZVNetSender } from '../../../net/zv_net_sender'
import {
  HomeworkMonitorClassInfoModel,
  MonitorStatusOverviewModel,
  VideoMonitorModel,
} from '../../models/monitor_class_models'
import { StudentSync, type SyncedHomework } from '../../sync/student_sync'
import type { Monitored } from '../monitor_view'

/** A tab with one row for each class. */
export class ClassRowsState<Row> implements ScreenState {
  readonly rows: QorLoad<Row[]>
  readonly head: QorRefreshListHead
  readonly sync: StudentSync

  private constructor(synced: SyncedHomework, sender: () => ZVNetSender, row: QorKind<Row>) {
    // The sender is made inside the loader, so a reload builds a new request instead of using up
    // an old one.
    this.rows = new QorLoad((_, signal) => ask(sender(), kind.list(row), signal))
    this.head = new QorRefreshListHead(this.rows)
    this.sync = new StudentSync(synced, () => void this.head.refresh())
  }

  static online(of: Monitored) {
    return new ClassRowsState(
      of,
      () => QorHomeworkNet.get_teacher_homework_monitoring_status_overview(of.homeworkId, of.type),
      MonitorStatusOverviewModel,
    )
  }

  /**
   * The sync gets no holidayTaskId here; the rows are not touched by that, as the request needs
   * just homeworkId and type.
   */
  static progress(of: Monitored) {
    return new ClassRowsState(
      { ...of, holidayTaskId: undefined },
      () => QorHomeworkNet.get_teacher_homework_monitoring_class_info(of.homeworkId, of.type),
      HomeworkMonitorClassInfoModel,
    )
  }

  static video(of: Monitored) {
    return new ClassRowsState(
      of,
      () => QorHolidayvideoNet.get_teacher_holidayvideo_monitor_video(of.homeworkId),
      VideoMonitorModel,
    )
  }

  /**
   * The rows are tied to the screen's signal before they start, so the first request already ends
   * with the screen.
   */
  open(signal: AbortSignal): void {
    void this.sync.check(signal)
    void this.head.show(this.rows.endWith(signal).start())
  }
}
