import { compareStructural, makeAutoObservable, observableRef, reaction } from 'mobx'
import type { RouteArguments } from '../../kit/navigation/qor_routes'
import { host } from '../../host/current_host'
import type { ScreenState } from '../../kit/life/use_screen_state'
import { ZVEventBus } from '../../kit/events/zv_event_bus'
import { MarkingPageBackEvent } from '../marking_events'
import type { ZVLayer } from '../../kit/navigation/zv_navigator'
import { ZVBoardController } from '../../whiteboard/zv_board_controller'
import { MarkingSettingDB } from '../manager/marking_setting_db'
import { MissionManager } from '../manager/mission_manager'
import type { PaperType } from '../manager/paper_type'
import { QuestionManager } from '../manager/question_manager'
import type { MarkingContextValue } from './marking_context'
import { MarkingScoreBoardNotify } from '../models/marking_score_board_notify'
import { MarkingScoreColumnNotify } from '../models/marking_score_column_notify'
import {
  MarkingUINotify,
  type MBCButtonName,
  type MNButtonTitle,
} from '../models/marking_ui_notify'
import { type ZVAnswer, ZVConfirm, type ZVQuestion } from '../../kit/alerts/zv_confirm'
import { MarkingPageAssist } from './marking_page_assist'
import { MarkingPageLoading } from './marking_page_loading'
import { MarkingPageMoves } from './marking_page_moves'
import { MarkingPageNavigation } from './marking_page_navigation'
import { MarkingPageScoring } from './marking_page_scoring'
import { MarkingPageSettings } from './marking_page_settings'
import type { MarkingPaperStatus } from './marking_paper_status'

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

/** What each way of marking has no use for. */
const unusedButtons: Record<
  PaperType,
  { navButtons: readonly MNButtonTitle[]; tools?: readonly MBCButtonName[] }
> = {
  exam: { navButtons: ['原卷'] },
  arbitration: { navButtons: ['进度', '原卷'] },
  exception: { navButtons: ['问题卷', '进度'], tools: ['pen', 'eraser'] },
}

/** The screen on which an exam paper is marked. What happens on it is told by its parts. */
export class MarkingPageState implements ScreenState, MarkingContextValue {
  readonly entry: MarkingPageArguments
  readonly questionManager = new QuestionManager()
  readonly missionManager = new MissionManager(this.questionManager)
  readonly boardController = new ZVBoardController()
  readonly uiNotify = new MarkingUINotify()
  readonly scoreBoardNotify = new MarkingScoreBoardNotify()
  readonly scoreColumnNotify = new MarkingScoreColumnNotify()

  readonly loading = new MarkingPageLoading(this)
  readonly moves = new MarkingPageMoves(this)
  readonly assisting = new MarkingPageAssist(this)
  readonly settings = new MarkingPageSettings(this)
  readonly scoring = new MarkingPageScoring(this)
  readonly navigation = new MarkingPageNavigation(this)

  view: MarkingPageView = 'answers'
  /** Asks again for what could not be loaded. */
  retry = () => {}
  paperStatus: MarkingPaperStatus | undefined = undefined
  /** What one student got last, for the teacher to see that it was meant. */
  submittedScore = ''
  private readonly layer: Pick<ZVLayer, 'close' | 'isLive'>
  private stopFollowing: (() => void)[] = []

  constructor(entry: MarkingPageArguments, layer: Pick<ZVLayer, 'close' | 'isLive'>) {
    this.entry = entry
    this.layer = layer
    makeAutoObservable<MarkingPageState, 'layer' | 'stopFollowing'>(
      this,
      {
        entry: false,
        questionManager: false,
        missionManager: false,
        boardController: false,
        uiNotify: false,
        scoreBoardNotify: false,
        scoreColumnNotify: false,
        loading: false,
        moves: false,
        assisting: false,
        settings: false,
        scoring: false,
        navigation: false,
        retry: observableRef,
        paperStatus: observableRef,
        layer: false,
        stopFollowing: false,
      },
      { autoBind: true },
    )
  }

  open(): void {
    const { missionManager, boardController, uiNotify, settings, scoring, navigation } = this
    MarkingSettingDB.instance.initDB()
    this.hideUnusedButtons()
    boardController.clickTapCallback = (sub) => scoring.selectClickedItem(sub)
    boardController.clickChangeCallback = (score) => scoring.clickMarksChanged(score)
    boardController.scanCallback = () => navigation.showSurroundings()
    this.stopFollowing = [
      reaction(
        () => missionManager.loading.nextImageUrls,
        (urls) => boardController.fetchAhead(urls),
        { equals: compareStructural },
      ),
      reaction(
        () => missionManager.getCurrentQuestionItemInfo(),
        () => settings.updateScoreBoardAndColumns(),
      ),
      reaction(
        () => missionManager.records.canContinueMarking(),
        (canContinue) => uiNotify.changeNavButtonState('继续批阅', true, canContinue),
      ),
    ]
    void this.loading.start()
  }

  close(): void {
    this.missionManager.activity.cancel()
    for (const stop of this.stopFollowing) stop()
  }

  private hideUnusedButtons(): void {
    const { uiNotify, entry } = this
    const { navButtons, tools = [] } = unusedButtons[entry.paper_type ?? 'exam']
    for (const title of navButtons) uiNotify.changeNavButtonState(title, true, false)
    for (const name of tools) uiNotify.changeControllerButtonState(name, false, false)
  }

  /** A request is under way, or the pictures of the answer are. */
  get isWaiting(): boolean {
    const { missionManager, boardController, view } = this
    const showsBoard = view === 'answers' && !this.questionManager.isBatchMode()
    return (
      missionManager.activity.status !== 'none' ||
      (showsBoard && boardController.loadState === 'loading')
    )
  }

  /** What is on the screen is complete: it can be scored and submitted. */
  get markingContentReady(): boolean {
    return this.view === 'answers' && !this.isWaiting && this.missionManager.isGroupShown()
  }

  get canSubmit(): boolean {
    return (
      this.markingContentReady &&
      this.missionManager.currentStusAllMarked &&
      this.paperStatus?.isExamFinished === false
    )
  }

  /** Undefined: the screen was left before there was an answer. */
  async ask(question: ZVQuestion): Promise<ZVAnswer> {
    return this.layer.isLive ? ZVConfirm.choose(question) : undefined
  }

  show(view: MarkingPageView): void {
    this.view = view
    this.uiNotify.change({ showNavControllerBtn: view === 'answers' })
  }

  fail(retry: () => void): void {
    this.retry = retry
    this.show('failed')
  }

  setPaperStatus(status: MarkingPaperStatus): void {
    this.paperStatus = status
    this.uiNotify.change({ showMarkingCount: status.showMarkingCount })
    if (status.isExamFinished) this.uiNotify.changeNavButtonState('问题卷', false)
  }

  noteSubmittedScore(): void {
    const isBatch = this.questionManager.isBatchMode()
    this.submittedScore = isBatch ? '' : `${this.missionManager.getAllItemScore()}分`
  }

  /** Leaves the screen; the lists then load again. Not while results are on their way. */
  backAction(): void {
    if (!this.layer.isLive || this.missionManager.activity.status === 'submitting') return
    ZVEventBus.fire(new MarkingPageBackEvent())
    this.settings.restoreDirection()
    // the host's own list of classes
    if (this.moves.hasSubmitted && this.entry.class_id) {
      host()
        .commonChannel.invoke('refresh')
        .catch(() => {})
    }
    this.layer.close()
  }
}
