import { makeAutoObservable, runInAction } from 'mobx'
import type { QorId } from '../../json/qor_json'
import { ZVToast } from '../../kit/feedback/zv_toast'
import type { QorFailure } from '../../net/ask'
import type { ZVBoardController } from '../../whiteboard/zv_board_controller'
import type { MarkingGate } from '../controls/marking_gate'
import { scoreWithUnit } from '../controls/scores/score_values'
import type { MissionManager } from '../manager/mission_manager'
import type { QuestionManager } from '../manager/question_manager'
import {
  belongsToOthers,
  isNotPresent,
  type MarkingOutcome,
  showSubmitFailure,
} from './marking_outcome'
import type { MarkingPageAlerts } from './marking_page_alerts'
import type { SubmitFates } from './submit_fates'

interface Needs {
  questions: QuestionManager
  missions: MissionManager
  board: ZVBoardController
  gate: MarkingGate
  alerts: MarkingPageAlerts
  fates: SubmitFates
}

/** Submitting: when it may be, and what the teacher hears of a failure. */
export class MarkingPageSubmit {
  /** What one student got last, for the teacher to see that it was meant. */
  submittedScore = ''
  private readonly needs: Needs

  constructor(needs: Needs) {
    this.needs = needs
    makeAutoObservable<MarkingPageSubmit, 'needs'>(this, { needs: false }, { autoBind: true })
  }

  /** Everything on the screen was seen, and has its score. */
  get isComplete(): boolean {
    const { gate, missions } = this.needs
    const isReady = gate.isAnswerShown && missions.answers.currentStusAllMarked
    return isReady && this.hasAllPictures && !this.isReportDrawnOn
  }

  /** Strokes go out with a score only. */
  private get isReportDrawnOn(): boolean {
    const { questions, missions, board } = this.needs
    const { currentStuQuestionInfos: answers } = missions.answers
    const isDrawnOn = !questions.isBatchMode() && board.hasNewStrokes
    return isDrawnOn && answers.some((answer) => missions.answers.isReported(answer))
  }

  /** What is on the screen can't be saved, perhaps never. */
  get isRefused(): boolean {
    return this.needs.fates.isRefused(this.shownIds)
  }

  /** The server may have another result than is known here. */
  get isInDoubt(): boolean {
    return this.needs.fates.isInDoubt(this.shownIds)
  }

  private get shownIds(): readonly QorId[] {
    return this.needs.missions.answers.shownIds
  }

  get isAutomatic(): boolean {
    const setting = this.needs.missions.answers.shownSetting
    return setting?.autoSubmit === true && setting.appealType !== 'click'
  }

  /** Complete scores are submitted without a tap, unless they would replace saved ones. */
  get isWantedByItself(): boolean {
    const { missions } = this.needs
    const isSaved = missions.list.getCurrentMissionInfo()?.hasMarked === true
    const { currentStusAllMarked, areAllScoredByTeacher } = missions.answers
    return this.isAutomatic && !isSaved && currentStusAllMarked && areAllScoredByTeacher
  }

  async submitAction(): Promise<MarkingOutcome> {
    const { questions, missions, board, gate } = this.needs
    if (!gate.isAnswerShown) return undefined
    if (!this.hasAllPictures) {
      ZVToast.show('部分作答图片尚未加载，暂不能提交')
      return undefined
    }
    this.submittedScore = questions.isBatchMode()
      ? ''
      : scoreWithUnit(missions.answers.getAllItemScore())
    const reply = await missions.submitMarkingInfo(board)
    if (reply.status === 'failed') return this.submitFailed(reply)
    return reply.status === 'done' ? 'saved' : undefined
  }

  /** A problem paper needs none. */
  private get hasAllPictures(): boolean {
    const { questions, missions, gate } = this.needs
    const { answers } = missions
    if (!questions.isBatchMode()) return true
    return answers.currentStuQuestionInfos.every(
      (answer) => gate.hasPicture(answer.markingMissionDetailId) || answers.isReported(answer),
    )
  }

  private async submitFailed(failure: QorFailure): Promise<MarkingOutcome> {
    runInAction(() => (this.submittedScore = ''))
    this.needs.fates.failed(this.shownIds, failure)
    if (isNotPresent(failure)) return 'questionReset'
    if (failure.code === 'MARKING_ARBITRATION_REVOKE') return this.needs.alerts.showRevokedAlert()
    showSubmitFailure(failure)
    return belongsToOthers(failure) ? 'questionChosen' : undefined
  }
}
