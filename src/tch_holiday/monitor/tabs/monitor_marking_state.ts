/*
 * Loads the marking progress of a homework and turns the reply into numbered, named rows. The
 * chosen way is the query of the load, so the rows and the selected tab have one source. Each
 * successful reply also sets the text for an empty table. Opening starts with the way the view
 * asks for, and select changes it or reads it again.
 */
import { action, makeObservable, observable } from 'mobx'
import { QorRefreshListHead } from '../../../common/list/qor_refresh_list_head'
import { QorLoad } from '../../../common/load/qor_load'
import { kind, qorModel } from '../../../json/qor_model'
import type { ScreenState } from '../../../kit/life/use_screen_state'
import { askWhole, done, type QorAnswer } from '../../../net/ask'
import { QorHomeworkNet } from '../../../net/qor_homework_net'
import { gradeClassNameFor } from '../../models/classorg_info_model'
import { MonitorMarkingStatusModel } from '../../models/monitor_class_models'
import type { MarkingView, MarkingWay } from '../monitor_view'

/**
 * The reply is read whole because the reason for an empty list stands beside the rows. msgDetail
 * may be of any kind, so request checks that it is a string.
 */
const MarkingReply = qorModel({
  rows: kind.named('data', kind.list(MonitorMarkingStatusModel)),
  detail: kind.named('msgDetail', kind.any),
})

export interface MarkingRow extends MonitorMarkingStatusModel {
  /** From 1. */
  place: number
}

/** How far the marking has come: by marker, by class or by question. */
export class MonitorMarkingState implements ScreenState {
  /** Why there are no rows, if the server says so. */
  emptyText = ''
  readonly rows = new QorLoad((way: MarkingWay, signal) => this.request(way, signal))
  readonly head = new QorRefreshListHead(this.rows)
  private readonly view: MarkingView

  constructor(view: MarkingView) {
    this.view = view
    // setEmptyText is private, so it has to be named in the type argument before makeObservable
    // accepts it.
    makeObservable<this, 'setEmptyText'>(this, { emptyText: observable, setEmptyText: action })
  }

  /**
   * Before the first start the load has no query, and the way given by the view counts.
   */
  get way(): MarkingWay {
    return this.rows.query ?? this.view.way
  }

  open(signal: AbortSignal): void {
    void this.rows.endWith(signal).start(this.way)
  }

  /**
   * Choosing the current way again reads the same rows anew; another way becomes the new query.
   */
  select(way: MarkingWay): void {
    void this.head.show(way === this.way ? this.rows.reload() : this.rows.start(way))
  }

  /**
   * 按班 and 按题 send the same request and differ in how a row gets its name.
   */
  private async request(way: MarkingWay, signal: AbortSignal): Promise<QorAnswer<MarkingRow[]>> {
    const { homeworkId, type } = this.view.of
    const answer = await askWhole(
      way === '按人'
        ? QorHomeworkNet.get_teacher_homework_monitoring_status_marking_reviewer(homeworkId, type)
        : QorHomeworkNet.get_teacher_homework_monitoring_status_marking_mission(homeworkId, type),
      MarkingReply,
      signal,
    )
    // A failed or ended request leaves emptyText as the last good reply set it.
    if (answer.status !== 'done') return answer
    const { rows, detail } = answer.value
    // After an await the code no longer runs inside an action, so the change goes through one.
    this.setEmptyText(typeof detail === 'string' ? detail : '')
    const nameOf = (row: MonitorMarkingStatusModel) =>
      way === '按班' ? this.gradeClassName(row) : row.name
    return done(rows.map((row, at) => ({ ...row, name: nameOf(row), place: at + 1 })))
  }

  /**
   * A gradeCode from the view wins. Otherwise it comes from the first class of the homework, while
   * id and name, spread last, stay those of the row. With an empty class list the blank gradeCode
   * remains.
   */
  private gradeClassName({ key: id, name }: MonitorMarkingStatusModel): string {
    const { gradeCode, of } = this.view
    if (gradeCode !== undefined) return gradeClassNameFor([], { id, name, gradeCode })
    return gradeClassNameFor(of.classOrgList, { gradeCode: '', ...of.classOrgList[0], id, name })
  }

  private setEmptyText(text: string): void {
    this.emptyText = text
  }
}
