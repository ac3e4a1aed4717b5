/*
 * Keeps the rows of the chosen class and loads them through a sender that makes a request from a
 * class id. Opening ties the load to the signal of the screen and chooses the first class. Later
 * changes go through choose as well, which starts the load and hands it to the list head.
 */
import { QorRefreshListHead } from '../../common/list/qor_refresh_list_head'
import { QorLoad } from '../../common/load/qor_load'
import type { QorId } from '../../json/qor_json'
import { kind, type QorKind } from '../../json/qor_model'
import type { ScreenState } from '../../kit/life/use_screen_state'
import { ask } from '../../net/ask'
import type { ZVNetSender } from '../../net/zv_net_sender'
import type { ChosenClass } from '../models/classorg_info_model'

/** The students of one class. Another class takes away the rows together with the name. */
export class ClassStudentsState<Row> implements ScreenState {
  readonly rows: QorLoad<Row[], ChosenClass>
  readonly head: QorRefreshListHead
  private readonly first: ChosenClass

  constructor(first: ChosenClass, sender: (classId: QorId) => ZVNetSender, row: QorKind<Row>) {
    this.first = first
    this.rows = new QorLoad(({ classorgId }, signal) =>
      ask(sender(classorgId), kind.list(row), signal),
    )
    this.head = new QorRefreshListHead(this.rows)
  }

  get chosen(): ChosenClass {
    // The query of the load is the only record of the choice; before the first start there is
    // none.
    return this.rows.query ?? this.first
  }

  open(signal: AbortSignal): void {
    this.rows.endWith(signal)
    // Goes through choose so that an override in a subclass runs for the first class too.
    this.choose(this.first)
  }

  choose(chosen: ChosenClass): void {
    void this.head.show(this.rows.start(chosen))
  }
}
