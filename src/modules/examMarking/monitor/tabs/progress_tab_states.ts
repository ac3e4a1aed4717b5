import { percentOf } from '../../../../common/format/exact_numbers'
import { QorRefreshListHead } from '../../../../common/list/qor_refresh_list_head'
import { QorLoad } from '../../../../common/load/qor_load'
import { QorTableSort } from '../../../../common/table/qor_table_sort'
import type { QorId } from '../../../../json/qor_json'
import { kind } from '../../../../json/qor_model'
import type { ScreenState } from '../../../../kit/life/use_screen_state'
import { ask } from '../../../../net/ask'
import { QorExamcenterNet } from '../../../../net/qor_examcenter_net'
import { classWorkload, overallProgress, questionWorkload } from '../models/monitor_figures'
import {
  MarkingProgressByClassModel,
  type MarkingProgressByQuestionModel,
} from '../models/monitor_records'
import { askQuestions, type MonitorScope } from '../monitor_requests'

export interface QuestionProgressNeeds {
  scope: MonitorScope
  leaderQuestionIds: QorId[] | undefined
  /** Told the progress of all questions after each load. */
  onProgress: (progress: number) => void
}

export class QuestionProgressTabState implements ScreenState {
  readonly rows = new QorLoad((_: void, signal) => this.ask(signal))
  readonly head = new QorRefreshListHead(this.rows)
  readonly sort = new QorTableSort({
    progress: (row: MarkingProgressByQuestionModel) => {
      const { marked, total } = questionWorkload(row)
      // nothing is left to do where there is nothing to mark
      return total === 0 ? Infinity : percentOf(marked, total)
    },
  })
  private readonly needs: QuestionProgressNeeds

  constructor(needs: QuestionProgressNeeds) {
    this.needs = needs
  }

  open(signal: AbortSignal): void {
    void this.rows.endWith(signal).start()
  }

  private async ask(signal: AbortSignal) {
    const { scope, leaderQuestionIds, onProgress } = this.needs
    const answer = await askQuestions({ ...scope, questionIds: leaderQuestionIds }, signal)
    if (answer.status === 'done') {
      this.sort.suspend()
      onProgress(overallProgress(answer.value.map(questionWorkload)))
    }
    return answer
  }
}

export type OnClassProgress = (progress: number, startedClassCount: number) => void

export class ClassProgressTabState implements ScreenState {
  readonly rows = new QorLoad((_: void, signal) => this.ask(signal))
  readonly head = new QorRefreshListHead(this.rows)
  private readonly examPaperId: QorId
  private readonly onProgress: OnClassProgress

  constructor(examPaperId: QorId, onProgress: OnClassProgress) {
    this.examPaperId = examPaperId
    this.onProgress = onProgress
  }

  open(signal: AbortSignal): void {
    void this.rows.endWith(signal).start()
  }

  private async ask(signal: AbortSignal) {
    const sender = QorExamcenterNet.post_examcenter_teacher_markingprogress_class_progress(
      this.examPaperId,
    )
    const answer = await ask(sender, kind.list(MarkingProgressByClassModel), signal)
    if (answer.status === 'done') {
      const started = answer.value.filter(({ totalTaskCount }) => totalTaskCount > 0)
      this.onProgress(overallProgress(answer.value.map(classWorkload)), started.length)
    }
    return answer
  }
}
