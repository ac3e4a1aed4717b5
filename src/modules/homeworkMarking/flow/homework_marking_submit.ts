import { makeAutoObservable, observable, runInAction } from 'mobx'
import type { QorId } from '../../../json/qor_json'
import type { MarkingGate } from '../../../marking/controls/marking_gate'
import { showSubmitFailure } from '../../../marking/flow/marking_outcome'
import type { QorFailure } from '../../../net/ask'
import type { HomeworkMarkingMissionManager } from '../manager/homework_marking_mission_manager'
import type { HomeworkMarkingQuestionManager } from '../manager/homework_marking_question_manager'
import type { HomeworkSubmission } from '../manager/homework_submission'
import { verdictOf } from '../models/homework_marking_texts'
import { type HomeworkMarkingOutcome, isGone } from './homework_marking_outcome'

interface Needs {
  questions: HomeworkMarkingQuestionManager
  missions: HomeworkMarkingMissionManager
  submission: HomeworkSubmission
  gate: MarkingGate
  /** A student has a rate, which only the server can tell. */
  isOnlineHomework: boolean
}

/** Submitting: when it may be, and what a saved result changes. */
export class HomeworkMarkingSubmit {
  /** What the last student got, for the teacher to see that it was meant. */
  submittedScore = ''
  private hasSaved = false
  /** The answers whose results the server has refused. */
  private readonly refused = observable.set<QorId>()
  /** Those whose results got no reply, until they are submitted again. */
  private readonly unanswered = observable.set<QorId>()
  private readonly needs: Needs

  constructor(needs: Needs) {
    this.needs = needs
    makeAutoObservable<HomeworkMarkingSubmit, 'needs' | 'refused' | 'unanswered'>(this, {
      needs: false,
      refused: false,
      unanswered: false,
    })
  }

  /** The answer was seen, and has its score. */
  get canSubmit(): boolean {
    return this.needs.gate.isAnswerShown && Boolean(this.needs.missions.answer?.score)
  }

  /** The answer on the screen can't be saved, perhaps never. */
  get isRefused(): boolean {
    const { answer } = this.needs.missions
    return answer !== undefined && this.refused.has(answer.record.id)
  }

  /** The server may have another result than is known here. */
  get isInDoubt(): boolean {
    const { answer } = this.needs.missions
    return answer !== undefined && this.unanswered.has(answer.record.id)
  }

  /** The server has a result, or may have one. */
  get hasCommitted(): boolean {
    return this.hasSaved || this.unanswered.size > 0
  }

  /** A complete score is submitted without a tap, unless it would replace a saved one. */
  get isWantedByItself(): boolean {
    const { questions, missions } = this.needs
    return questions.getCurrentSetting()?.autoSubmit === true && !missions.list.current?.hasMarked
  }

  async submitAction(): Promise<HomeworkMarkingOutcome> {
    const { missions, submission } = this.needs
    const { answer, list, activity } = missions
    if (!this.canSubmit || !answer || !list.current) return undefined
    const { missionDetailIds } = list.current
    this.submittedScore = answer.fullScore ? `${answer.score}分` : verdictOf(answer.score).name
    const reply = await activity.submit(() =>
      submission.submitMarkingInfo(answer, missionDetailIds),
    )
    if (reply.status === 'done') {
      runInAction(() => this.unanswered.delete(answer.record.id))
      return 'saved'
    }
    if (reply.status === 'dropped') return undefined
    this.noteFailure(reply, answer.record.id)
    return isGone(reply) ? 'workChosen' : undefined
  }

  private noteFailure(failure: QorFailure, answerId: QorId): void {
    this.submittedScore = ''
    if (failure.isUnknown) this.unanswered.add(answerId)
    if (failure.response) this.refused.add(answerId)
    showSubmitFailure(failure)
  }

  /** The counts and totals follow the saved result. */
  noteResult(): void {
    const { questions, missions, isOnlineHomework } = this.needs
    this.hasSaved = true
    if (!missions.list.current?.hasMarked) questions.countMarked()
    missions.list.updateMissionInfo(missions.answer?.savedScore ?? '')
    questions.addUp(missions.stuQuestionInfos, isOnlineHomework)
  }
}
