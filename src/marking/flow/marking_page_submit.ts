import { makeAutoObservable, observable, runInAction } from 'mobx'
import type { QorId } from '../../json/qor_json'
import { ZVToast } from '../../kit/feedback/zv_toast'
import type { QorFailure } from '../../net/ask'
import type { ZVBoardController } from '../../whiteboard/zv_board_controller'
import type { MarkingGate } from '../controls/marking_gate'
import type { MissionManager } from '../manager/mission_manager'
import type { QuestionManager } from '../manager/question_manager'
import type { StuAnswers, StuQuestionInfo } from '../models/stu_question_info'
import {
  belongsToOthers,
  isNotPresent,
  type MarkingOutcome,
  showSubmitFailure,
} from './marking_outcome'
import type { MarkingPageAlerts } from './marking_page_alerts'

interface Needs {
  questions: QuestionManager
  missions: MissionManager
  board: ZVBoardController
  gate: MarkingGate
  alerts: MarkingPageAlerts
}

/** Submitting: when it may be, and what the teacher hears of a failure. */
export class MarkingPageSubmit {
  /** What one student got last, for the teacher to see that it was meant. */
  submittedScore = ''
  /** The answers whose results the server has refused. */
  private readonly refused = observable.set<QorId>()
  /** Those whose results got no reply, until they are submitted or loaded again. */
  private readonly unanswered = observable.set<StuQuestionInfo>([], { deep: false })
  private readonly needs: Needs

  constructor(needs: Needs) {
    this.needs = needs
    makeAutoObservable<MarkingPageSubmit, 'needs' | 'refused' | 'unanswered'>(
      this,
      { needs: false, refused: false, unanswered: false },
      { autoBind: true },
    )
  }

  /** Everything on the screen was seen, and has its score. */
  get isComplete(): boolean {
    const { gate, missions } = this.needs
    return gate.isAnswerShown && missions.answers.currentStusAllMarked && this.hasAllPictures
  }

  /** What is on the screen can't be saved, perhaps never. */
  get isRefused(): boolean {
    return this.shown.some((answer) => this.refused.has(answer.markingMissionDetailId))
  }

  /** The server may have another result than is known here. */
  get isInDoubt(): boolean {
    return this.shown.some((answer) => this.unanswered.has(answer))
  }

  get mayHaveSubmitted(): boolean {
    return this.unanswered.size > 0
  }

  private get shown(): StuAnswers {
    return this.needs.missions.answers.currentStuQuestionInfos
  }

  get isAutomatic(): boolean {
    const setting = this.needs.questions.getCurrentSetting()
    return setting?.autoSubmit === true && setting.appealType !== 'click'
  }

  /** Complete scores are submitted without a tap, unless they would replace saved ones. */
  get isWantedByItself(): boolean {
    const { missions } = this.needs
    const isSaved = missions.list.getCurrentMissionInfo()?.hasMarked === true
    return this.isAutomatic && !isSaved && missions.answers.currentStusAllMarked
  }

  async submitAction(): Promise<MarkingOutcome> {
    const { questions, missions, board, gate } = this.needs
    if (!gate.isAnswerShown) return undefined
    if (!this.hasAllPictures) {
      ZVToast.show('部分作答图片尚未加载，暂不能提交')
      return undefined
    }
    this.submittedScore = questions.isBatchMode() ? '' : `${missions.answers.getAllItemScore()}分`
    const reply = await missions.submitMarkingInfo(board)
    if (reply.status === 'failed') return this.submitFailed(reply)
    if (reply.status !== 'done') return undefined
    runInAction(() => this.shown.forEach((answer) => this.unanswered.delete(answer)))
    return 'saved'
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

  private noteFailure({ response, isUnknown }: QorFailure): void {
    this.submittedScore = ''
    for (const answer of this.shown) {
      if (isUnknown) this.unanswered.add(answer)
      if (response) this.refused.add(answer.markingMissionDetailId)
    }
  }

  private async submitFailed(failure: QorFailure): Promise<MarkingOutcome> {
    this.noteFailure(failure)
    if (isNotPresent(failure)) return 'questionReset'
    if (failure.code === 'MARKING_ARBITRATION_REVOKE') return this.needs.alerts.showRevokedAlert()
    showSubmitFailure(failure)
    return belongsToOthers(failure) ? 'questionChosen' : undefined
  }
}
