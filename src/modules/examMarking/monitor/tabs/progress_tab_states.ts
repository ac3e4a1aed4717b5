/*
 * Supplies the work of a monitor page's first tab and runs that tab's loading. workByQuestion and
 * workByClass each pair a request with the workload of its rows, which MonitorPageState uses for
 * list and ring. ProgressTabState keeps no rows itself but drives those of the page.
 */
import { percentOf } from '../../../../common/format/exact_numbers'
import { QorRefreshListHead } from '../../../../common/list/qor_refresh_list_head'
import { QorTableSort } from '../../../../common/table/qor_table_sort'
import { kind } from '../../../../json/qor_model'
import type { ScreenState } from '../../../../kit/life/use_screen_state'
import { ask, type QorAnswer } from '../../../../net/ask'
import { QorExamcenterNet } from '../../../../net/qor_examcenter_net'
import type { QorId } from '../../../../json/qor_json'
import { classWorkload, questionWorkload } from '../models/monitor_figures'
import {
  MarkingProgressByClassModel,
  type MarkingProgressByQuestionModel,
} from '../models/monitor_records'
import { askQuestions, type MonitorScope } from '../monitor_requests'
import type { MonitorPageState, MonitorWork } from '../pages/monitor_page_state'

export function workByQuestion(
  scope: MonitorScope,
  leaderQuestionIds: QorId[] | undefined,
): MonitorWork<MarkingProgressByQuestionModel> {
  return {
    ask: (signal) => askQuestions({ ...scope, questionIds: leaderQuestionIds }, signal),
    workloadOf: questionWorkload,
  }
}

/**
 * The sender is made once and serves every load; only the signal changes.
 */
export function workByClass(examPaperId: QorId): MonitorWork<MarkingProgressByClassModel> {
  const sender =
    QorExamcenterNet.post_examcenter_teacher_markingprogress_class_progress(examPaperId)
  return {
    ask: (signal) => ask(sender, kind.list(MarkingProgressByClassModel), signal),
    workloadOf: classWorkload,
  }
}

/** The page's first tab. Its rows load anew whenever it comes into view. */
export class ProgressTabState<Row> implements ScreenState {
  /**
   * Refreshing goes through renew and so reloads the summary too, whereas opening the tab touches
   * only the rows.
   */
  readonly head = new QorRefreshListHead({ reload: () => this.follow(this.page.renew()) })
  readonly sort = new QorTableSort({
    // 30 of 40 sorts as 75, and a row with a total of 0 even above 100.
    progress: (row: Row) => {
      const { marked, total } = this.page.workloadOf(row)
      // nothing is left to do where there is nothing to mark
      return total === 0 ? Infinity : percentOf(marked, total)
    },
  })
  private readonly page: MonitorPageState<Row>

  constructor(page: MonitorPageState<Row>) {
    this.page = page
  }

  /**
   * The page outlives the tab, so rows from an earlier view may still be there.
   */
  open(): void {
    const { rows } = this.page
    void this.follow(rows.value ? rows.reload() : rows.start())
  }

  /**
   * A failed load leaves the sort as it was; either way the caller gets the answer unchanged.
   */
  private async follow(load: Promise<QorAnswer<Row[]>>): Promise<QorAnswer<Row[]>> {
    const answer = await load
    if (answer.status === 'done') this.sort.suspend()
    return answer
  }
}
