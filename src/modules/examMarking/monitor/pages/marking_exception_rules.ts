import { observable, runInAction } from 'mobx'
import { kind } from '../../../../json/qor_model'
import { ZVEventBus } from '../../../../kit/events/zv_event_bus'
import { ZVLoading } from '../../../../kit/feedback/zv_loading'
import { Once } from '../../../../kit/life/once'
import { QorExamcenterNet } from '../../../../net/qor_examcenter_net'
import { write } from '../../../../net/write'
import { MarkingExceptionRuleChangeEvent } from '../exam_monitor_events'
import type { ScoreMarkQuestionSeqModel } from '../models/monitor_records'

/** The differences as they are being typed. */
export class MarkingExceptionRules {
  private readonly questions: readonly ScoreMarkQuestionSeqModel[]
  private readonly typed = observable.map<ScoreMarkQuestionSeqModel, string>()
  private readonly saving = new Once()

  constructor(questions: readonly ScoreMarkQuestionSeqModel[]) {
    this.questions = questions
  }

  textOf(question: ScoreMarkQuestionSeqModel): string {
    return this.typed.get(question) ?? String(question.arbitrationScoreRange ?? '')
  }

  /** Not while they are being saved: the sheet would close as if this were saved too. */
  type(question: ScoreMarkQuestionSeqModel, text: string): void {
    if (!this.saving.isRunning) runInAction(() => this.typed.set(question, text))
  }

  /** Whether they are saved. The tabs hear of it also when the sheet was closed meanwhile. */
  async save(signal?: AbortSignal): Promise<boolean> {
    const rules = this.questions.map((question) => ({
      questionId: question.questionId,
      score: kind.lenient.number(this.textOf(question)) ?? null,
    }))
    const sender =
      QorExamcenterNet.post_examcenter_teacher_markingprogress_monitoring_saveDoubleMarkQuestionInfo(
        rules,
      )
    const answer = await this.saving.run(() =>
      ZVLoading.during(write(sender, kind.nothing, { isRepeatable: true }), { signal }),
    )
    if (answer?.status !== 'done') return false
    ZVEventBus.fire(new MarkingExceptionRuleChangeEvent())
    return true
  }
}
