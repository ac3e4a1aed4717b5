import { makeAutoObservable } from 'mobx'
import { QorLoad } from '../../../../common/load/qor_load'
import { kind } from '../../../../json/qor_model'
import { ZVEventBus } from '../../../../kit/events/zv_event_bus'
import { ZVLoading } from '../../../../kit/feedback/zv_loading'
import { ZVToast } from '../../../../kit/feedback/zv_toast'
import { Once } from '../../../../kit/life/once'
import type { ScreenState } from '../../../../kit/life/use_screen_state'
import { ask, type QorAnswer, valueOf } from '../../../../net/ask'
import { QorExamcenterNet as Net } from '../../../../net/qor_examcenter_net'
import { MarkingExceptionRuleChangeEvent } from '../exam_monitor_events'
import { overallProgress, type Workload } from '../models/monitor_figures'
import { ExamPaperInfoModel, ScoreMarkQuestionSeqModel } from '../models/monitor_records'
import type { MonitorScope } from '../monitor_requests'

/** What the first tab lists, and the ring adds up. */
export interface MonitorWork<Row> {
  ask: (signal: AbortSignal) => Promise<QorAnswer<Row[]>>
  workloadOf: (row: Row) => Workload
}

/** The head of a monitor page, and the rows of its first tab: so ring and rows always agree. */
export class MonitorPageState<Row> implements ScreenState {
  readonly scope: MonitorScope
  readonly summary = new QorLoad((_: void, signal) => this.askSummary(signal))
  /** Of the objective questions. */
  readonly average = new QorLoad((_: void, signal) => this.askAverage(signal))
  readonly rows
  readonly workloadOf: (row: Row) => Workload
  private readonly showsAverage: boolean
  private readonly fetchingRules = new Once()
  private signal: AbortSignal | undefined = undefined

  constructor(
    scope: MonitorScope,
    { ask, workloadOf }: MonitorWork<Row>,
    { showsAverage = true } = {},
  ) {
    this.scope = scope
    this.rows = new QorLoad((_: void, signal) => ask(signal))
    this.workloadOf = workloadOf
    this.showsAverage = showsAverage
    makeAutoObservable<this, 'signal'>(this, { scope: false, workloadOf: false, signal: false })
  }

  open(signal: AbortSignal): void {
    this.signal = signal
    this.average.endWith(signal)
    this.rows.endWith(signal)
    void this.summary.endWith(signal).start()
    ZVEventBus.on(MarkingExceptionRuleChangeEvent, () => void this.renew(), signal)
  }

  /** In per cent. */
  get progress(): number {
    return overallProgress((this.rows.value ?? []).map(this.workloadOf))
  }

  /** Everything that is seen above every tab. Its answer is that of the first tab's rows. */
  readonly renew = (): Promise<QorAnswer<Row[]>> => {
    void this.summary.reload()
    return this.rows.reload()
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
