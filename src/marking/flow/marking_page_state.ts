import {
  compareStructural,
  computed,
  makeObservable,
  observable,
  observableRef,
  reaction,
  runInAction,
} from 'mobx'
import { host } from '../../host/current_host'
import { ZVEventBus } from '../../kit/events/zv_event_bus'
import type { QorId } from '../../json/qor_json'
import type { ScreenState } from '../../kit/life/use_screen_state'
import type { RouteArguments } from '../../kit/navigation/qor_routes'
import type { ZVLayer } from '../../kit/navigation/zv_navigator'
import { holdsWork } from '../../kit/life/unsent_work'
import type { QorFailure } from '../../net/ask'
import { ZVBoardController } from '../../whiteboard/zv_board_controller'
import { MarkingGate } from '../controls/marking_gate'
import { MarkingSettingDB } from '../manager/marking_setting_db'
import { MissionManager } from '../manager/mission_manager'
import { groupName, type QuestionGroup } from '../manager/question_groups'
import { QuestionManager } from '../manager/question_manager'
import { MarkingPageBackEvent } from '../marking_events'
import type { MarkingSetting } from '../models/marking_setting'
import type { MissionInfo } from '../models/mission_info'
import type { StuQuestionInfo } from '../models/stu_question_info'
import { type KeptAnswers, leaveKept, waitingOf } from './leave_kept'
import { ListRenewal } from './list_renewal'
import { leaveAnswer } from './marking_alerts'
import { MarkingDisplay } from './marking_display'
import {
  isNotPresent,
  type MarkingEvent,
  type MarkingOutcome,
  showFailure,
} from './marking_outcome'
import { MarkingPageAlerts } from './marking_page_alerts'
import { MarkingPageAssist } from './marking_page_assist'
import { MarkingPageBoard } from './marking_page_board'
import { MarkingPageLoading } from './marking_page_loading'
import { MarkingPageMoves } from './marking_page_moves'
import { MarkingPageNotifiers } from './marking_page_notifiers'
import { MarkingPageScoring } from './marking_page_scoring'
import { MarkingPageSettings } from './marking_page_settings'
import { MarkingPageSubmit } from './marking_page_submit'
import { type MarkingStep, runSteps } from './marking_steps'
import { SubmitFates } from './submit_fates'

export type MarkingPageArguments = RouteArguments['/MarkingPage']

/**
 * What lies below the top bar:
 * - `answers`: one student on the board, or several in a list
 * - `progress`: how far everybody is, when the teacher has nothing left to mark
 * - `nothing`: no arbitration or problem paper waits
 * - `reset`: neither, since all work on the question was cancelled
 * - `failed`: something could not be loaded, and can be asked for again
 */
export type MarkingPageView = 'answers' | 'progress' | 'nothing' | 'reset' | 'failed'

type Step = MarkingStep<MarkingEvent>

/**
 * The screen on which an exam paper is marked. Its parts each do one step and say how that ended;
 * what comes next is decided here, in `next`.
 */
export class MarkingPageState implements ScreenState {
  readonly questions: QuestionManager
  readonly missions: MissionManager
  readonly boardController = new ZVBoardController()
  readonly gate: MarkingGate = new MarkingGate({
    isReady: () => this.markingContentReady,
    answer: () => this.answerInSight,
    item: () => this.missions.answers.getCurrentQuestionItemInfo(),
    hasSeveral: () => !this.isBatch && this.missions.answers.itemCount > 1,
  })
  readonly notifiers: MarkingPageNotifiers
  readonly loading: MarkingPageLoading
  readonly moves: MarkingPageMoves
  readonly assisting: MarkingPageAssist
  readonly scoring: MarkingPageScoring
  readonly submit: MarkingPageSubmit
  readonly settings: MarkingPageSettings
  private readonly alerts: MarkingPageAlerts
  private readonly board: MarkingPageBoard
  private readonly display: MarkingDisplay

  view: MarkingPageView = 'answers'
  /** Of the last load that has failed. */
  failure: QorFailure | undefined = undefined
  private readonly entry: MarkingPageArguments
  private readonly layer: Pick<ZVLayer, 'close'>
  signal = AbortSignal.abort()
  /** What could not be loaded. */
  private failedStep: Step = () => {}
  private readonly fates = new SubmitFates()
  private readonly renewal = new ListRenewal()

  private readonly next: Record<MarkingEvent, Step> = {
    questionChosen: () => {
      this.display.applyDirection()
      return this.loading.initMissions()
    },
    groupChosen: () => {
      this.board.keepBoard()
      return this.loading.loadCurrentGroupInfo()
    },
    answersCame: () => this.showGroup(),
    scoresComplete: () => (this.submit.isWantedByItself ? this.submit.submitAction() : undefined),
    submitWanted: () => this.submit.submitAction(),
    saved: () => {
      this.noteSaved()
      return this.moves.submitNextAction()
    },
    reportDoubted: () => {
      this.fates.hasCommitted = true
      this.missions.answers.takeAway()
      return 'groupChosen'
    },
    missionsDone: () => this.loading.checkNewMission(),
    bandDone: () => this.moves.leaveBand(),
    helpWanted: () => this.assisting.offerHelp(),
    questionDone: () => this.alerts.notAllowAssistAlert(),
    stayWanted: () => this.moves.stayCurrentMission(),
    nextQuestionWanted: () => {
      const { nextGroupIndex } = this.questions
      if (nextGroupIndex >= 0) return this.selectQuestion(nextGroupIndex)
      // an open answer that could not be saved; a correction was asked about on the way here
      const isOpen = this.isWaiting('all') && !this.isWaiting('saved')
      return leaveAnswer(this, isOpen, () => 'leaveWanted')
    },
    allMarked: () => {
      this.notifiers.showAssistView(this.missions.list.missions.length > 0)
      this.show('progress')
    },
    nothingWaits: () => {
      // who has asked again sees no other screen
      if (this.view === 'nothing' || this.view === 'reset') this.loading.sayNothingWaits()
      this.show('nothing')
    },
    questionReset: () => {
      this.clear()
      return this.alerts.showResetAlert()
    },
    resetAccepted: () => this.show('reset'),
    leaveWanted: () =>
      this.missions.activity.status === 'submitting' ? undefined : leaveKept(this.kept),
  }

  /** What was given to answers that were left would go with the screen. */
  private readonly kept: KeptAnswers<StuQuestionInfo, MarkingEvent> = {
    left: () =>
      this.questions.groupList.flatMap((group) =>
        this.missions.answers.left.filter((answer) => this.groupOf(answer) === group),
      ),
    read: (answer) => this.missions.readAgain(answer),
    forget: (answer) => this.missions.answers.forget(answer),
    ask: (answers) =>
      this.alerts.keptAlert(answers.map((one) => `第${groupName(this.groupOf(one) ?? [])}题`)),
    leave: () => this.backAction(),
    choose: (answer) =>
      this.selectQuestion(this.questions.groupList.indexOf(this.groupOf(answer) ?? [])),
    load: () => this.next.questionChosen(),
    goTo: (answer) => {
      this.missions.goBackTo(answer)
      return 'groupChosen'
    },
    run: (step) => this.run(step),
  }

  constructor(entry: MarkingPageArguments, layer: Pick<ZVLayer, 'close'>) {
    const paper = { examPaperId: entry.exam_paper_id, classId: entry.class_id }
    const questions = new QuestionManager(paper, entry.paper_type ?? 'exam')
    const missions = new MissionManager(questions)
    const { list, answers } = missions
    const { boardController: board, gate, fates } = this
    const notifiers = new MarkingPageNotifiers({ questions, answers, board })
    const alerts = new MarkingPageAlerts({ questions })
    const display = new MarkingDisplay({
      work: 'exam',
      board,
      wanted: () => questions.getCurrentSetting()?.appealDirection,
    })
    this.entry = entry
    this.layer = layer
    this.questions = questions
    this.missions = missions
    this.notifiers = notifiers
    this.alerts = alerts
    this.board = new MarkingPageBoard({ questions, answers, board })
    this.display = display
    this.settings = new MarkingPageSettings({ questions, list, answers, board, display })
    this.loading = new MarkingPageLoading({ questions, missions, fates })
    this.moves = new MarkingPageMoves({ questions, missions, alerts, fates })
    this.assisting = new MarkingPageAssist({ questions, missions, alerts })
    this.scoring = new MarkingPageScoring({ questions, list, answers, board, notifiers, gate })
    this.submit = new MarkingPageSubmit({ questions, missions, board, gate, alerts, fates })
    makeObservable(this, {
      view: observable,
      failure: observableRef,
      markingContentReady: computed,
      canSubmit: computed,
      isBatch: computed,
    })
  }

  open(signal: AbortSignal): void {
    const { missions, boardController, notifiers, scoring, loading } = this
    this.signal = signal
    for (const part of [missions.activity, this.gate, this.alerts, this.display])
      part.endWith(signal)
    this.board.open(signal)
    holdsWork(() => this.isWaiting('all') || waitingOf(this.kept).length > 0, signal)
    MarkingSettingDB.instance.initDB()
    notifiers.hideUnusedButtons()
    boardController.takesTouch = () => this.gate.takesTouch()
    boardController.takesScore = () => this.gate.takesScore({ act: 'part' })
    boardController.clickTapCallback = (sub) => scoring.selectClickedItem(sub)
    boardController.clickChangeCallback = (score) => scoring.clickMarksChanged(score)
    reaction(
      () => missions.nextImageUrls,
      (urls) => boardController.fetchAhead(urls),
      { equals: compareStructural, signal },
    )
    reaction(
      () => missions.answers.getCurrentQuestionItemInfo(),
      () => notifiers.updateScoreBoardAndColumns(),
      { signal },
    )
    reaction(
      () => missions.records.canContinueMarking(),
      (canContinue) => notifiers.ui.changeNavButtonState('继续批阅', true, canContinue),
      { signal },
    )
    reaction(
      () => loading.paperStatus,
      (status) => status && notifiers.showPaperStatus(status),
      { signal },
    )
    void this.run(() => loading.start(this.entry.entry_pending_count ?? 0))
  }

  /** The answers of the current group are on the screen, and no request is under way. */
  get markingContentReady(): boolean {
    const { activity, answers } = this.missions
    return this.view === 'answers' && activity.status === 'none' && answers.isGroupShown()
  }

  /** Nothing could be loaded, and no other attempt is under way. */
  get isFailed(): boolean {
    return this.view === 'failed' && this.missions.activity.status === 'none'
  }

  /**
   * An answer without a result is only passed over when it, its picture or the save has failed. Where
   * no other can be had, the teacher hears why.
   */
  get canPassGroup(): boolean {
    const { questions, missions, boardController, isBatch, view, submit } = this
    const hasNoPicture = !isBatch && boardController.missing.length > 0
    const hasFailed = view === 'failed' || hasNoPicture || submit.isRefused
    return hasFailed ? questions.hasUsableQuestionData() : missions.list.canPassGroup
  }

  get isBatch(): boolean {
    return this.questions.isBatchMode()
  }

  get canSubmit(): boolean {
    return this.submit.isComplete && this.loading.paperStatus?.isExamFinished === false
  }

  /** Does a step, and then all that follows from it. */
  run(step: Step): Promise<void> {
    const { next, signal } = this
    return runSteps(step, { next, signal, fail: (...failed) => this.fail(...failed) })
  }

  /**
   * To other answers. A correction is asked about, and a result that got no reply; what an open
   * answer was given waits there.
   */
  leave(step: Step): Promise<void> {
    return this.leaveWith('saved', step)
  }

  /** Away, where nothing waits. */
  leaveScreen(): Promise<void> {
    return this.leaveWith('all', () => 'leaveWanted')
  }

  async submitHere(): Promise<MarkingOutcome> {
    const outcome = await this.submit.submitAction()
    if (outcome === 'saved') this.noteSaved()
    return outcome
  }

  // Steps that concern several parts

  retry(): Promise<void> {
    return this.leave(this.failedStep)
  }

  selectQuestion(groupIndex: number): MarkingOutcome {
    this.renewal.end()
    this.clear()
    this.questions.selectedQuestionAtIndex(groupIndex)
    return 'questionChosen'
  }

  /** A record was chosen, under the filter `score`. Nothing is left by staying with who is up. */
  async selectMission(mission: MissionInfo, score: string): Promise<void> {
    const { list, answers } = this.missions
    const isUp = mission === list.getCurrentMissionInfo() && answers.isGroupShown()
    if (isUp && score === list.selectedScore) return
    const step = () => this.moves.selectMission(mission, score)
    await (isUp && !this.isBatch ? this.run(step) : this.leave(step))
  }

  /** Another number of students on the screen leads to other answers. */
  confirmSetting(edited: MarkingSetting): Promise<void> {
    const step = () => this.changeCurrentSetting(edited)
    return this.settings.isOtherLayout(edited) ? this.leave(step) : this.run(step)
  }

  private changeCurrentSetting(edited: MarkingSetting): MarkingOutcome {
    const outcome = this.settings.changeCurrentSetting(edited)
    this.notifiers.updateScoreBoardAndColumns()
    return outcome
  }

  /** "重阅" */
  async markAnew(): Promise<void> {
    // who was scrolled away comes back: the teacher sees whom it is about
    this.gate.takesTouch()
    if (!(await this.alerts.showResetMarkAlert())) return
    runInAction(() => {
      this.questions.jumpToFirstItem()
      this.missions.answers.resetAllItemsScore()
      this.showAnswers()
    })
  }

  /** "置换图片" */
  replacePicture(imageUrls: readonly string[], missionDetailId: QorId): void {
    this.missions.answers.replacePicture(imageUrls, missionDetailId)
    this.showAnswers()
  }

  /** The answers on the screen have changed as a whole: other ones, other pictures, no marks. */
  showAnswers(): void {
    this.board.updateWhiteBoardData()
    this.notifiers.updateScoreBoardAndColumns()
    this.notifiers.showAnswer()
  }

  /** Leaves the screen; the lists then load again. Not while results are on their way. */
  backAction(): void {
    if (this.signal.aborted || this.missions.activity.status === 'submitting') return
    ZVEventBus.fire(new MarkingPageBackEvent())
    this.layer.close()
    // the host's own list of classes
    if (this.fates.hasCommitted && this.entry.class_id !== undefined) {
      void host().commonChannel.invoke('refresh')
    }
  }

  private leaveWith(which: 'saved' | 'all', step: Step): Promise<void> {
    const isWaiting = this.isWaiting(which)
    // what is being read is for a sheet, which must not cover the question
    if (isWaiting) this.missions.activity.cancel()
    return this.run(() => leaveAnswer(this, isWaiting, step))
  }

  private groupOf({ record }: StuQuestionInfo): QuestionGroup | undefined {
    return this.questions.groupList.find((group) =>
      group.some(({ questionId }) => questionId === record.questionId),
    )
  }

  /** An answer on the screen, or one with a saved result, was given what the server doesn't have. */
  private isWaiting(which: 'saved' | 'all'): boolean {
    const { boardController: board, missions, isBatch, view } = this
    const { answers, activity } = missions
    const isShown = view === 'answers' && activity.status !== 'submitting' && answers.isGroupShown()
    const isWaiting = isShown && answers.isWaiting(which, isBatch ? undefined : board)
    return isWaiting || (isShown && this.submit.isInDoubt)
  }

  /** The server has the results of the current group. */
  private noteSaved(): void {
    this.fates.saved(this.missions.answers.shownIds)
    this.boardController.strokesSaved()
    this.missions.updateMissionInfo()
  }

  /** Of the student who is up. In a batch, a problem paper is passed without its picture. */
  private get answerInSight(): unknown {
    const { answers } = this.missions
    if (!this.isBatch) return this.boardController.imagesInSight
    const answer = answers.getCurrentQuestionInfo()
    const id = answer?.markingMissionDetailId
    return answer && (this.gate.hasPicture(id) || answers.isReported(answer)) ? id : undefined
  }

  private showGroup(): void {
    this.renewal.end()
    this.settings.updateCurrentSetting()
    this.showAnswers()
    this.show('answers')
  }

  private show(view: MarkingPageView): void {
    const hasOthers = view === 'failed' && this.missions.list.missions.length > 0
    this.view = view
    this.notifiers.ui.change({
      isOpening: false,
      showNavControllerBtn: view === 'answers' || hasOthers,
    })
  }

  /** Nothing of the former question stays. */
  private clear(): void {
    this.missions.resetMissionContext()
    this.board.clearWhiteBoard()
  }

  /** There is nothing to load, or it could not be loaded. */
  private fail(failure: QorFailure, step: Step): ReturnType<Step> {
    if (isNotPresent(failure)) return 'questionReset'
    if (failure.code === 'ALL_DECIDED') return 'questionDone'
    if (failure.message === '仲裁任务不存在') {
      // asked for new work, the screen would go on with this one
      this.missions.resetMissionContext()
      return 'nothingWaits'
    }
    if (this.renewal.begin(failure)) return 'questionChosen'
    if (failure.code === 'MISSION_LOCKED_BY_OTHERS') return this.askAboutLocked(failure, step)
    showFailure(failure)
    return this.showFailed(failure, step)
  }

  /** In an exam, whoever stays has other students behind this one. */
  private async askAboutLocked(failure: QorFailure, step: Step): Promise<MarkingOutcome> {
    const wish = await this.alerts.lockedByOthersAlert()
    if (wish !== 'stayWanted' || this.questions.paperType !== 'exam') return wish
    return runInAction(() => this.showFailed(failure, step))
  }

  private showFailed(failure: QorFailure, step: Step): undefined {
    this.failure = failure
    this.failedStep = step
    this.missions.answers.showAnswers([])
    this.show('failed')
  }
}
