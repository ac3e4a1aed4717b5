import { makeAutoObservable } from 'mobx'
import { QorLoad } from '../../../../common/load/qor_load'
import { kind } from '../../../../json/qor_model'
import { ZVLoading } from '../../../../kit/feedback/zv_loading'
import { ZVToast } from '../../../../kit/feedback/zv_toast'
import { Once } from '../../../../kit/life/once'
import type { ScreenState } from '../../../../kit/life/use_screen_state'
import { ask, valueOf } from '../../../../net/ask'
import { QorExamcenterNet as Net } from '../../../../net/qor_examcenter_net'
import { ExamPaperInfoModel, ScoreMarkQuestionSeqModel } from '../models/monitor_records'
import type { MonitorScope } from '../monitor_requests'

/** The head of a monitor page: the paper's summary, and what the first tab has worked out. */
export class MonitorPageState implements ScreenState {
  readonly scope: MonitorScope
  readonly summary = new QorLoad((_: void, signal) => this.askSummary(signal))
  /** Of the objective questions. */
  readonly average = new QorLoad((_: void, signal) => this.askAverage(signal))
  /** In per cent. */
  progress = 0
  startedClassCount = 0
  private readonly showsAverage: boolean
  private readonly fetchingRules = new Once()
  private signal: AbortSignal | undefined = undefined

  constructor(scope: MonitorScope, { showsAverage = true } = {}) {
    this.scope = scope
    this.showsAverage = showsAverage
    makeAutoObservable<this, 'signal'>(this, { scope: false, signal: false })
  }

  open(signal: AbortSignal): void {
    this.signal = signal
    this.average.endWith(signal)
    void this.summary.endWith(signal).start()
  }

  readonly report = (progress: number, startedClassCount = 0): void => {
    this.progress = progress
    this.startedClassCount = startedClassCount
  }

  /** The questions with two markers. Undefined: there are none to show, and the user knows why. */
  fetchRules(): Promise<ScoreMarkQuestionSeqModel[] | undefined> {
    return this.fetchingRules.run(async () => {
      const sender = Net.get_examcenter_teacher_markingprogress_monitoring_doubleMarkQuestionInfo(
        this.scope.examPaperId,
      )
      const { signal } = this
      const asked = ask(sender, kind.list(ScoreMarkQuestionSeqModel), signal)
      // or the sheet would open over whatever was tapped meanwhile
      const rules = valueOf(await ZVLoading.whileReading(asked, { signal }))
      if (rules?.length !== 0) return rules
      ZVToast.show('本场考试未设置双评试题')
      return undefined
    })
  }

  private async askSummary(signal: AbortSignal) {
    const { scope } = this
    const sender = Net.get_examcenter_teacher_exampaper_exampaperinfo(scope.examPaperId, scope)
    const answer = await ask(sender, ExamPaperInfoModel, signal)
    if (this.showsAverage && valueOf(answer)?.objectiveCount) void this.average.start()
    return answer
  }

  private askAverage(signal: AbortSignal) {
    const sender = Net.get_examcenter_teacher_markingprogress_monitoring_stu_avg_score(
      this.scope.examPaperId,
      this.scope,
    )
    return ask(sender, kind.lenient.number, signal)
  }
}
