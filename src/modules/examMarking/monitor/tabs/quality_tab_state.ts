/*
 * Keeps the quality cards of one scope and the questions they can be narrowed to. Opening ties
 * both loads to the screen's signal and starts them side by side, the cards with all questions. A
 * change of the exception rules reloads the cards but not the question list.
 */
import { QorLoad } from '../../../../common/load/qor_load'
import { kind } from '../../../../json/qor_model'
import { ZVEventBus } from '../../../../kit/events/zv_event_bus'
import { ZVLoading } from '../../../../kit/feedback/zv_loading'
import type { ScreenState } from '../../../../kit/life/use_screen_state'
import { ask } from '../../../../net/ask'
import { QorExamcenterNet } from '../../../../net/qor_examcenter_net'
import { MarkingExceptionRuleChangeEvent } from '../exam_monitor_events'
import { allQuestions } from '../models/monitor_figures'
import { MarkQuestionSeqModel } from '../models/monitor_records'
import { askReview, type MonitorScope } from '../monitor_requests'

/** The cards of all questions, or of the teachers of one. */
export class QualityTabState implements ScreenState {
  readonly scope: MonitorScope
  readonly cards = new QorLoad(({ questionId }: MarkQuestionSeqModel, signal) =>
    askReview(this.scope, questionId, signal),
  )
  private readonly questions = new QorLoad((_: void, signal) => {
    const { examPaperId, classId } = this.scope
    const sender = QorExamcenterNet.get_examcenter_teacher_markingprogress_monitoring_question_ids(
      examPaperId,
      classId,
    )
    return ask(sender, kind.list(MarkQuestionSeqModel), signal)
  })

  constructor(scope: MonitorScope) {
    this.scope = scope
  }

  open(signal: AbortSignal): void {
    void this.cards.endWith(signal).start(allQuestions)
    void this.questions.endWith(signal).start()
    ZVEventBus.on(MarkingExceptionRuleChangeEvent, () => void this.cards.reload(), signal)
  }

  /** To which the cards belong. */
  get question(): MarkQuestionSeqModel {
    // Before the first start there is no query, and allQuestions fills in, so callers need no
    // undefined case.
    return this.cards.query ?? allQuestions
  }

  /**
   * The entry for all questions is there even while the list hasn't loaded, so its length doesn't
   * tell whether questions came; hasQuestions does.
   */
  get questionList(): MarkQuestionSeqModel[] {
    return [allQuestions, ...(this.questions.value ?? [])]
  }

  /** Whether there are questions to choose from. Those that didn't come are asked for again. */
  async hasQuestions(): Promise<boolean> {
    // An empty list counts as loaded, since an array is truthy. Only a missing value is asked for
    // again.
    if (this.questions.value) return true
    return (await ZVLoading.whileReading(this.questions.reload())).status === 'done'
  }
}
