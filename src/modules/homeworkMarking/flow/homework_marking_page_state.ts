import {
  compareStructural,
  computed,
  makeObservable,
  observable,
  observableRef,
  reaction,
  runInAction,
} from 'mobx'
import { QorJson } from '../../../json/qor_json'
import { ZVEventBus } from '../../../kit/events/zv_event_bus'
import type { ScreenState } from '../../../kit/life/use_screen_state'
import type { RouteArguments } from '../../../kit/navigation/qor_routes'
import type { ZVLayer } from '../../../kit/navigation/zv_navigator'
import { holdsWork } from '../../../kit/life/unsent_work'
import { MarkingGate } from '../../../marking/controls/marking_gate'
import { MarkingUINotify } from '../../../marking/controls/marking_ui_notify'
import { type KeptAnswers, leaveKept, waitingOf } from '../../../marking/flow/leave_kept'
import { ListRenewal } from '../../../marking/flow/list_renewal'
import { leaveAnswer } from '../../../marking/flow/marking_alerts'
import { MarkingDisplay } from '../../../marking/flow/marking_display'
import { showFailure } from '../../../marking/flow/marking_outcome'
import { type MarkingStep, runSteps } from '../../../marking/flow/marking_steps'
import { SubmitFates } from '../../../marking/flow/submit_fates'
import type { QorFailure } from '../../../net/ask'
import { ZVBoardController } from '../../../whiteboard/zv_board_controller'
import { HomeworkMarkingPageBackEvent } from '../homework_marking_events'
import { HomeworkMarkingMissionManager } from '../manager/homework_marking_mission_manager'
import { HomeworkMarkingQuestionManager } from '../manager/homework_marking_question_manager'
import {
  HomeworkMarkingRequests,
  type HomeworkMarkingWork,
} from '../manager/homework_marking_requests'
import { HomeworkSubmission } from '../manager/homework_submission'
import type { HomeworkMarkingStuQuestionInfoModel as Answer } from '../models/homework_marking_stu_question_info_model'
import type { HomeworkMarkingSetting } from '../settings/homework_marking_setting'
import { HomeworkMarkingSettingDB } from '../settings/homework_marking_setting_db'
import { HomeworkMarkingAlerts } from './homework_marking_alerts'
import { HomeworkMarkingBoard } from './homework_marking_board'
import { HomeworkMarkingLoading } from './homework_marking_loading'
import { HomeworkMarkingMoves } from './homework_marking_moves'
import type { HomeworkMarkingEvent, HomeworkMarkingOutcome } from './homework_marking_outcome'
import { HomeworkMarkingScoring } from './homework_marking_scoring'
import { HomeworkMarkingSubmit } from './homework_marking_submit'

export type HomeworkMarkingArguments = RouteArguments['/HomeworkMarkingPage']

/**
 * What lies below the top bar:
 * - `answers`: one answer on the board
 * - `assist`: the quota is done, and the ways on are offered
 * - `nothing`: the question, or the student, has no answer for this teacher
 * - `failed`: something could not be loaded, and can be asked for again
 */
type View = 'answers' | 'assist' | 'nothing' | 'failed'

type Step = MarkingStep<HomeworkMarkingEvent>

/**
 * The screen on which a homework is marked. Its parts each do one step and say how that ended;
 * what comes next is decided here, in `next`.
 */
export class HomeworkMarkingPageState implements ScreenState {
  readonly entry: HomeworkMarkingArguments
  readonly work: HomeworkMarkingWork
  readonly questions: HomeworkMarkingQuestionManager
  readonly missions: HomeworkMarkingMissionManager
  readonly ui = new MarkingUINotify()
  readonly boardController = new ZVBoardController()
  readonly gate = new MarkingGate({
    isReady: () => this.isReady,
    answer: () => this.boardController.imagesInSight,
  })
  readonly board: HomeworkMarkingBoard
  readonly loading: HomeworkMarkingLoading
  readonly moves: HomeworkMarkingMoves
  readonly scoring: HomeworkMarkingScoring
  readonly submit: HomeworkMarkingSubmit
  private readonly alerts: HomeworkMarkingAlerts
  private readonly display: MarkingDisplay

  view: View = 'answers'
  /** Of the last load that has failed. */
  failure: QorFailure | undefined = undefined
  private readonly layer: Pick<ZVLayer, 'close'>
  signal = AbortSignal.abort()
  /** What could not be loaded. */
  private failedStep: Step = () => {}
  /** The last result has replaced an earlier one. */
  private isCorrecting = false
  /** By student: the list was asked for since the last result was saved. */
  private isListNew = false
  private readonly fates = new SubmitFates()
  private readonly renewal = new ListRenewal()

  private readonly next: Record<HomeworkMarkingEvent, Step> = {
    workChosen: () => this.beginWork(),
    workGone: () => {
      this.renewal.isUnderWay = true
      return 'workChosen'
    },
    missionChosen: () => {
      this.board.putAway()
      return this.loading.requestStuQuestionInfo()
    },
    newWorkWanted: () => {
      this.board.putAway()
      return this.loading.requestNewWork()
    },
    answerCame: () => {
      const isLastGone = this.renewal.isUnderWay && !this.missions.list.hasUnmarked
      this.renewal.end()
      this.showAnswer()
      this.missions.fetchNext()
      this.show('answers')
      return isLastGone ? 'workDone' : undefined
    },
    scoreComplete: () => (this.submit.isWantedByItself ? 'submitWanted' : undefined),
    submitWanted: () => this.submit.submitAction(),
    saved: () => {
      const { following } = this.missions.list
      this.noteSaved()
      return this.moves.submitNextAction(following)
    },
    missionsDone: () => this.loading.checkNewMission(),
    helpWanted: () => this.loading.requestAssistData(),
    workDone: () => {
      this.renewal.end()
      const student = this.questions.studentAfter(this.isCorrecting)
      if (student !== undefined) return this.goOnWith(student)
      if (this.isListNew || !this.questions.isByPerson) return 'studentsDone'
      this.isListNew = true
      return this.loading.checkNewStudents()
    },
    studentsDone: () => this.alerts.notAllowAssistAlert(),
    workBarred: () => {
      const { stuList, currentStuIndex } = this.questions
      const student = this.fates.nextPast(stuList, currentStuIndex, ({ isDone }) => !isDone)
      return student < 0
        ? this.alerts.barredAlert(this.missions.isHandedOut)
        : this.moves.selectStudent(student)
    },
    stayWanted: () => this.moves.stayCurrentMission(),
    nextQuestionWanted: () => {
      const outcome = this.moves.nextQuestionAction()
      if (outcome !== 'leaveWanted') return outcome
      // an open answer that could not be saved; any other was asked about on the way here
      return leaveAnswer(this, this.isWaiting && !this.isResultWaiting, () => outcome)
    },
    quotaDone: () => {
      this.renewal.end()
      this.ui.showAssistView(
        '',
        this.missions.list.missionList.length > 0,
        this.loading.allowAssist,
      )
      this.show('assist')
    },
    // whose work is gone from the screen does not end the marking
    nothingWaits: () => {
      this.show('nothing')
      return this.renewal.isUnderWay ? 'workDone' : undefined
    },
    leaveWanted: () =>
      this.missions.activity.status === 'submitting' ? undefined : leaveKept(this.kept),
  }

  /** What was given to answers that were left would go with the screen. */
  private readonly kept: KeptAnswers<Answer, HomeworkMarkingEvent> = {
    left: () => this.missions.left.toSorted((a, b) => a.place.totalSeq - b.place.totalSeq),
    read: (answer) => this.missions.readAgain(answer),
    forget: (answer) => this.missions.forget(answer),
    ask: (answers) => this.alerts.keptAlert(answers.map(({ record }) => record.questionName)),
    leave: () => this.backAction(),
    choose: ({ place }) => this.questions.choose(place),
    load: () => this.next.workChosen(),
    goTo: (answer) => {
      this.missions.goBackTo(answer)
      return 'missionChosen'
    },
    run: (step) => this.run(step),
  }

  constructor(entry: HomeworkMarkingArguments, layer: Pick<ZVLayer, 'close'>) {
    this.entry = entry
    this.layer = layer
    this.work = {
      homeworkId: QorJson.id(entry.homework_id),
      classId: entry.class_id,
      markingMode: entry.marking_mode ?? 'byQuestion',
      markingType: entry.marking_type,
    }
    const { boardController: board, gate, ui, fates } = this
    const requests = new HomeworkMarkingRequests(this.work)
    const questions = new HomeworkMarkingQuestionManager(this.work, requests)
    const missions = new HomeworkMarkingMissionManager(questions, requests, fates)
    const submission = new HomeworkSubmission(requests, board)
    const isOnlineHomework = entry.is_online_homework === true
    this.questions = questions
    this.missions = missions
    this.alerts = new HomeworkMarkingAlerts(questions)
    this.display = new MarkingDisplay({
      work: 'homework',
      board,
      wanted: () => questions.getCurrentSetting()?.appealDirection,
    })
    this.board = new HomeworkMarkingBoard({ questions, missions, board })
    this.loading = new HomeworkMarkingLoading({
      questions,
      missions,
      requests,
      alerts: this.alerts,
      fates,
    })
    this.moves = new HomeworkMarkingMoves({ questions, missions, fates })
    this.scoring = new HomeworkMarkingScoring({ questions, missions, ui, gate })
    this.submit = new HomeworkMarkingSubmit({
      questions,
      missions,
      submission,
      gate,
      fates,
      isOnlineHomework,
    })
    makeObservable(this, { view: observable, failure: observableRef, isReady: computed })
  }

  open(signal: AbortSignal): void {
    const { missions, ui, work } = this
    this.signal = signal
    for (const part of [missions.activity, this.gate, this.alerts, this.display])
      part.endWith(signal)
    this.board.open(signal)
    this.boardController.takesTouch = () => this.gate.takesTouch()
    holdsWork(() => this.isWaiting || waitingOf(this.kept).length > 0, signal)
    HomeworkMarkingSettingDB.instance.initDB()
    this.initButtons()
    reaction(
      () => missions.nextImageUrls,
      (urls) => this.boardController.fetchAhead(urls),
      { equals: compareStructural, signal },
    )
    reaction(
      () => missions.list.canContinueMarking && work.markingMode !== 'exception',
      (canContinue) => ui.changeNavButtonState('继续批阅', true, canContinue),
      { signal },
    )
    const { question_seq: questionSeq, stu_list: stuList = [], stu_id: stuId } = this.entry
    void this.run(() => this.loading.start({ questionSeq, stuList, stuId }))
  }

  /** The answer of the current mission is on the screen, and no request is under way. */
  get isReady(): boolean {
    const { activity, answer } = this.missions
    return this.view === 'answers' && activity.status === 'none' && answer !== undefined
  }

  /**
   * An answer that is not marked is only passed over when it, a picture or the save has failed. Where
   * no other can be had, the teacher hears why.
   */
  get canPassOver(): boolean {
    const { current, next, hasMoreDue } = this.missions.list
    if (current?.hasMarked) return next !== undefined || hasMoreDue
    const hasFailed =
      this.view === 'failed' || this.boardController.missing.length > 0 || this.submit.isRefused
    return hasFailed && this.questions.sections.length > 0
  }

  /** Does a step, and then all that follows from it. */
  run(step: Step): Promise<void> {
    const { next, signal } = this
    return runSteps(step, { next, signal, fail: (...failed) => this.fail(...failed) })
  }

  /**
   * To another answer. A correction is asked about, and a result that got no reply; what an open
   * answer was given waits there.
   */
  leave(step: Step): Promise<void> {
    return this.leaveWith(this.isResultWaiting, step)
  }

  /** A student in "记录". Nobody leaves a correction by staying with who is up. */
  chooseRecord(index: number): void {
    const { moves, questions, missions } = this
    const { isByPerson, currentStuIndex } = questions
    const current = isByPerson ? currentStuIndex : missions.list.currentMissionIndex
    if (index === current && this.isResultWaiting) return
    void this.leave(() => (isByPerson ? moves.selectStudent(index) : moves.selectMission(index)))
  }

  /** Away, where nothing waits. */
  leaveScreen(): Promise<void> {
    return this.leaveWith(this.isWaiting, () => 'leaveWanted')
  }

  get canSubmit(): boolean {
    return this.submit.canSubmit
  }

  async submitHere(): Promise<HomeworkMarkingOutcome> {
    const outcome = await this.submit.submitAction()
    if (outcome === 'saved') this.noteSaved()
    return outcome
  }

  // Steps that concern several parts

  retry(): Promise<void> {
    return this.leave(this.failedStep)
  }

  /** Switching automatic submission on submits a score that is complete already. */
  changeCurrentSetting(edited: HomeworkMarkingSetting): HomeworkMarkingOutcome {
    const wasAutomatic = this.questions.getCurrentSetting()?.autoSubmit
    this.questions.changeSetting(edited)
    this.display.applyAfterSheet()
    this.board.applyJoining()
    this.scoring.updateScoreBoardAndColumns()
    return wasAutomatic ? undefined : this.scoring.checkComplete()
  }

  /** "重批" */
  async markAnew(): Promise<HomeworkMarkingOutcome> {
    if (!(await this.alerts.showResetMarkAlert())) return undefined
    this.missions.answer?.clearMarking()
    return 'answerCame'
  }

  /** Leaves the screen; the lists then load again. Not while a result is on its way. */
  backAction(): void {
    if (this.signal.aborted || this.missions.activity.status === 'submitting') return
    const marked = this.fates.hasCommitted ? this.work.homeworkId : undefined
    ZVEventBus.fire(new HomeworkMarkingPageBackEvent(marked))
    this.layer.close()
  }

  private beginWork(coming?: readonly Answer[]): ReturnType<Step> {
    this.board.putAway()
    this.boardController.initScaleAndTranslate()
    this.display.applyDirection()
    return this.loading.initMissions(coming)
  }

  /**
   * The answer that was marked last stays, with name and score, until the next student's is there. Who
   * turns out to have nothing open is passed over.
   */
  private async goOnWith(student: number): Promise<HomeworkMarkingOutcome | void> {
    const reply = await this.missions.prepareStudent(student, ({ imageUrls }) =>
      this.boardController.prepare(imageUrls),
    )
    if (reply.status === 'dropped') return undefined
    return runInAction(() => {
      const coming = this.questions.stuList[student]
      const mayBeOpen = reply.status !== 'done' || reply.value.some(({ isOpen }) => isOpen)
      if (coming && !coming.isDone && !mayBeOpen) {
        coming.isDone = true
        return 'workDone'
      }
      const outcome = this.moves.selectStudent(student)
      return reply.status === 'done' ? this.beginWork(reply.value) : outcome
    })
  }

  private leaveWith(isWaiting: boolean, step: Step): Promise<void> {
    // what is being read is for a sheet, which must not cover the question
    if (isWaiting) this.missions.activity.cancel()
    return this.run(() => leaveAnswer(this, isWaiting, step))
  }

  /** The answer on the screen was given what the server doesn't have. */
  private get isWaiting(): boolean {
    const isShown = this.view === 'answers' && this.missions.activity.status !== 'submitting'
    return isShown && (this.board.isAnswerChanged || this.submit.isInDoubt)
  }

  /** The same where the server has a result, or may have one. */
  private get isResultWaiting(): boolean {
    const isMarked = Boolean(this.missions.answer?.savedScore)
    return (isMarked || this.submit.isInDoubt) && this.isWaiting
  }

  /** The server has the result of the current mission. */
  private noteSaved(): void {
    this.isCorrecting = this.missions.list.current?.hasMarked === true
    this.isListNew = false
    this.boardController.strokesSaved()
    this.submit.noteResult()
  }

  private initButtons(): void {
    const { ui } = this
    ui.changeNavButtonState('问题卷', true, false)
    ui.changeNavButtonState('原卷', true, false)
    ui.changeNavButtonState('进度', true, this.work.markingMode === 'unified')
    // homework takes no flags
    ui.updateDataSource({})
    ui.changeControllerButtonState('rotate_left', false)
    ui.changeControllerButtonState('rotate_right', false)
  }

  private showAnswer(): void {
    this.board.updateWhiteBoardData()
    this.scoring.updateScoreBoardAndColumns()
  }

  /** The record leads on from an answer that can't be loaded, and from a student without any. */
  private show(view: View): void {
    const { questions, missions } = this
    const hasOthers = view === 'failed' && missions.list.missionList.length > 0
    this.view = view
    this.ui.change({
      isOpening: false,
      showNavControllerBtn: view === 'answers' || hasOthers || questions.stuList.length > 0,
    })
    for (const title of ['重阅', '打分板', '设置'] as const)
      this.ui.changeNavButtonState(title, view === 'answers')
  }

  /** What is gone can't be loaded again: the work that is left can. */
  private fail(failure: QorFailure, step: Step): HomeworkMarkingOutcome {
    showFailure(failure)
    if (this.missions.list.current && this.renewal.begin(failure)) return 'workChosen'
    this.failedStep = step
    this.failure = failure
    this.show('failed')
    return undefined
  }
}
