/*
 * Runs the sampling of marked answers as a chain of three loads: the paper's questions, the chosen
 * question's info, and a draw of its answers. The chosen question and source are read back from
 * the queries of these loads instead of being stored apart. A draw is browsed locally through
 * `SampleDraw`, and the server is asked again when it is used up but the question has more
 * answers. `initManager` has to come first, because it ties the loads to the screen's signal and
 * starts the chain.
 */
import { makeAutoObservable, observableRef } from 'mobx'
import { QorLoad } from '../../../common/load/qor_load'
import { QorCommonDefine } from '../../../common/qor_common_define'
import { kind } from '../../../json/qor_model'
import { ZVEventBus } from '../../../kit/events/zv_event_bus'
import { ZVLoading } from '../../../kit/feedback/zv_loading'
import { ZVToast } from '../../../kit/feedback/zv_toast'
import { Once } from '../../../kit/life/once'
import type { RouteArguments } from '../../../kit/navigation/qor_routes'
import { ask, type QorFailure } from '../../../net/ask'
import { QorExamcenterNet } from '../../../net/qor_examcenter_net'
import { write } from '../../../net/write'
import { SampleQuestionInfoModel, SampleStuQuestionInfoModel } from '../models/sample_models'
import type { MarkingProgressByQuestionModel } from '../monitor/models/monitor_records'
import { askQuestions } from '../monitor/monitor_requests'
import { MarkingExceptionRuleChangeEvent } from '../monitor/exam_monitor_events'
import { type SampledAnswer, SampleDraw } from './sample_draw'

type SampleArguments = RouteArguments['/SamplePage']
type Question = MarkingProgressByQuestionModel

/**
 * The size from which a draw counts as full. `requestDraw` doesn't pass it on, so it has to agree
 * with what the server returns at most.
 */
const drawSize = 50
/**
 * The order matters: the first source that has answers is the one chosen for a new question.
 * `counted` names the question's field with the number of marked answers from that source.
 */
const sources = [
  { name: '评卷', type: 1, counted: 'markingedCount' },
  { name: '仲裁', type: 2, counted: 'markedArbitrationCount' },
] as const
type Source = (typeof sources)[number]

/** As typed. */
interface ScoreRange {
  lowScore?: string | undefined
  highScore?: string | undefined
}

/**
 * All that a draw depends on besides the page's arguments, kept together so that `reload` can
 * repeat the same draw.
 */
interface DrawQuery {
  question: Question
  source: Source
  range: ScoreRange
  isFill: boolean
}

export function hasMarkedAnswers(question: Question): boolean {
  return sources.some(({ counted }) => question[counted] > 0)
}

/** Draws marked answers of one question at random, and sends one back to its marker. */
export class SampleQuestionManager {
  readonly questions
  private readonly info
  private readonly drawn
  private range: ScoreRange = {}
  private readonly args
  private readonly once = new Once()
  private signal: AbortSignal | undefined

  constructor(args: SampleArguments) {
    this.args = args
    const whose = { examPaperId: args.exam_paper_id, teacherId: args.teacher_id }
    this.questions = new QorLoad((_: void, signal) => askQuestions(whose, signal))
    this.info = new QorLoad((question: Question, signal) => requestInfo(args, question, signal))
    this.drawn = new QorLoad((query: DrawQuery, signal) => requestDraw(args, query, signal))
    // Comes last because MobX annotates only fields that already exist. `range` is observed by
    // reference, so it has to be replaced whole, not changed in place.
    makeAutoObservable<SampleQuestionManager, 'range' | 'args' | 'signal'>(
      this,
      { range: observableRef, args: false, signal: false },
      { autoBind: true },
    )
  }

  initManager(signal: AbortSignal): void {
    this.signal = signal
    for (const load of this.steps) load.endWith(signal)
    void this.loadDataFromAPI()
  }

  /**
   * The query is there before the info has arrived and remains when that request fails, which lets
   * `retry` ask for the same question again.
   */
  get question(): Question | undefined {
    return this.info.query
  }

  get isQuestionFixed(): boolean {
    return this.args.question_id !== undefined
  }

  /** Undefined until the question's info has arrived. */
  get fullScore(): number | undefined {
    return kind.lenient.number(this.info.value?.score)
  }

  get currentQuestionIsFill(): boolean {
    return ['FILLBLANK', 'TEXT_COMPLETION'].includes(this.info.value?.questionTypeCode ?? '')
  }

  /** The sources that have marked answers to the question. */
  get typeList(): Source[] {
    const { question, info } = this
    return question && info.value ? sources.filter(({ counted }) => question[counted] > 0) : []
  }

  get source(): Source | undefined {
    return this.drawn.query?.source
  }

  /**
   * With a full score of 10, a lower bound of 1.5 alone gives 1.5-10; an upper bound of 3 alone
   * gives 0-3.
   */
  get scoreFilterText(): string {
    const { lowScore, highScore } = this.range
    if (lowScore === undefined && highScore === undefined) return '全部'
    return `${lowScore ?? 0}-${highScore ?? QorCommonDefine.decimal(this.fullScore ?? 0)}`
  }

  get draw(): SampleDraw | undefined {
    return this.drawn.value
  }

  /** Of the way from the questions to a draw. */
  get status(): 'loading' | 'failed' | 'ready' {
    // Loading is looked for first, so it wins over a failure in another step. A step that still
    // holds a value doesn't count, so a failed new draw leaves the page ready.
    const unfinished = (['loading', 'failed'] as const).find((status) =>
      this.steps.some((load) => load.status === status && !load.value),
    )
    return unfinished ?? 'ready'
  }

  get failure(): QorFailure | undefined {
    return this.steps.find(({ value, failure }) => failure && !value)?.failure
  }

  /** Goes on from the step that has failed. */
  async retry(): Promise<void> {
    if (!this.question) await this.loadDataFromAPI()
    else if (!this.info.value) await this.chooseQuestion(this.question)
    else await this.drawn.reload()
  }

  /**
   * The old draw and range go first, so that neither is carried over to another question. The
   * source has to wait for the info, since `typeList` is empty and the fill-in flag unknown before
   * that.
   */
  async chooseQuestion(question: Question): Promise<void> {
    this.drawn.clear()
    this.range = {}
    const answer = await this.info.start(question)
    if (answer.status === 'done') await this.chooseSource(this.typeList[0])
  }

  /**
   * Without a source nothing is drawn, as when a fixed question has no marked answers.
   */
  async chooseSource(source: Source | undefined): Promise<void> {
    const { question, range, currentQuestionIsFill: isFill } = this
    if (question && source) await this.drawn.start({ question, source, range, isFill })
  }

  /** An empty text is no bound. */
  async setScoreFilter(lScore: string, hScore: string): Promise<void> {
    this.range = { lowScore: boundOf(lScore), highScore: boundOf(hScore) }
    await this.chooseSource(this.source)
  }

  /** Shows another answer. A new draw that fails leaves the old one. */
  async changeNext(): Promise<'exhausted' | undefined> {
    // `passOver` has already moved on when it returns true. The lines below are reached only when
    // no candidate is left.
    if (!this.draw || this.draw.passOver()) return undefined
    if (this.hasDrawnAll) return 'exhausted'
    await ZVLoading.whileReading(this.drawn.reload(), { signal: this.signal })
    return undefined
  }

  async markingRollBack(answer: SampledAnswer, reason: string): Promise<'failed' | undefined> {
    const { signal } = this
    const sender = QorExamcenterNet.get_examcenter_teacher_marking_marking_roll_back(
      this.args.exam_paper_id,
      answer.markingMissionDetailId,
      answer.type,
      reason,
    )
    // A second call while one is still being sent gets no result here, so it neither removes the
    // answer nor reports a failure.
    const sent = await this.once.run(() =>
      ZVLoading.during(write(sender, kind.nothing, { signal }), { signal }),
    )
    // The answer leaves the draw only after the server has accepted; on a failure it stays on the
    // board.
    if (sent?.status === 'done') {
      ZVToast.show('成功')
      this.draw?.remove(answer)
      ZVEventBus.fire(new MarkingExceptionRuleChangeEvent())
    }
    return sent?.status === 'failed' ? 'failed' : undefined
  }

  /** A draw that isn't full holds all answers in the range. */
  private get hasDrawnAll(): boolean {
    const { draw, question, source } = this
    if (!draw || !question || !source) return true
    // 2 drawn: all are here. 50 drawn of 50 marked: likewise. 50 drawn of 51: more are left.
    // `size` is the number first drawn and doesn't shrink when answers are sent back.
    return draw.size < drawSize || question[source.counted] <= drawSize
  }

  /**
   * In the order of the chain, so `failure` gives the earliest failed step that has no value.
   */
  private get steps() {
    return [this.questions, this.info, this.drawn]
  }

  private async loadDataFromAPI(): Promise<void> {
    const answer = await this.questions.start()
    if (answer.status !== 'done') return
    // A question given by the page is taken even without marked answers; otherwise the first one
    // that has some is.
    const first = answer.value.find((one) =>
      this.isQuestionFixed ? one.questionId === this.args.question_id : hasMarkedAnswers(one),
    )
    if (first) await this.chooseQuestion(first)
  }
}

/** Deleting the 8 of "8." leaves a point. */
function boundOf(text: string): string | undefined {
  // A lone point has no digit and so is no bound, while "0" is one.
  return /\d/.test(text) ? text : undefined
}

function requestInfo(args: SampleArguments, { questionId }: Question, signal: AbortSignal) {
  const sender = QorExamcenterNet.get_examcenter_teacher_marking_sample_question_info(
    args.exam_paper_id,
    questionId,
  )
  return ask(sender, SampleQuestionInfoModel, signal)
}

function requestDraw(args: SampleArguments, query: DrawQuery, signal: AbortSignal) {
  // Each answer is stamped with the source it was drawn from, because sending it back needs that
  // type.
  const { type } = query.source
  const sender = QorExamcenterNet.post_examcenter_teacher_marking_extract_stu_question_info(
    args.exam_paper_id,
    query.question.questionId,
    type,
    query.isFill,
    { teacherId: args.teacher_id, ...query.range },
  )
  const answers = kind.list(kind.into(SampleStuQuestionInfoModel, (one) => ({ ...one, type })))
  return ask(
    sender,
    kind.into(answers, (list) => new SampleDraw(list)),
    signal,
  )
}
