import { makeAutoObservable, runInAction } from 'mobx'
import type { QorId } from '../../../json/qor_json'
import type { MarkingGate } from '../../../marking/controls/marking_gate'
import { isGone, showSubmitFailure } from '../../../marking/flow/marking_outcome'
import type { SubmitFates } from '../../../marking/flow/submit_fates'
import type { HomeworkMarkingMissionManager } from '../manager/homework_marking_mission_manager'
import type { HomeworkMarkingQuestionManager } from '../manager/homework_marking_question_manager'
import type { HomeworkSubmission } from '../manager/homework_submission'
import { verdictOf } from '../models/homework_marking_texts'
import type { HomeworkMarkingOutcome } from './homework_marking_outcome'

interface Needs {
  questions: HomeworkMarkingQuestionManager
  missions: HomeworkMarkingMissionManager
  submission: HomeworkSubmission
  gate: MarkingGate
  fates: SubmitFates
  /** A student has a rate, which only the server can tell. */
  isOnlineHomework: boolean
}

/** Submitting: when it may be, and what a saved result changes. */
export class HomeworkMarkingSubmit {
  /** What the last student got, for the teacher to see that it was meant. */
  submittedScore = ''
  private readonly needs: Needs

  constructor(needs: Needs) {
    this.needs = needs
    makeAutoObservable<HomeworkMarkingSubmit, 'needs'>(this, { needs: false })
  }

  /** The answer was seen, and has its score. */
  get canSubmit(): boolean {
    return this.needs.gate.isAnswerShown && Boolean(this.needs.missions.answer?.score)
  }

  /** The answer on the screen can't be saved, perhaps never. */
  get isRefused(): boolean {
    return this.needs.fates.isRefused(this.shownIds)
  }

  /** The server may have another result than is known here. */
  get isInDoubt(): boolean {
    return this.needs.fates.isInDoubt(this.shownIds)
  }

  private get shownIds(): QorId[] {
    const { answer } = this.needs.missions
    return answer ? [answer.record.id] : []
  }

  /** A complete score is submitted without a tap, unless it would replace a saved one. */
  get isWantedByItself(): boolean {
    const { questions, missions } = this.needs
    return questions.getCurrentSetting()?.autoSubmit === true && !missions.list.current?.hasMarked
  }

  async submitAction(): Promise<HomeworkMarkingOutcome> {
    const { missions, submission, fates } = this.needs
    const { answer, list, activity } = missions
    if (!this.canSubmit || !answer || !list.current) return undefined
    this.submittedScore = answer.fullScore ? `${answer.score}分` : verdictOf(answer.score).name
    const reply = await activity.submit(() => submission.submitMarkingInfo(answer))
    if (reply.status === 'done') {
      fates.saved([answer.record.id])
      return 'saved'
    }
    if (reply.status === 'dropped') return undefined
    runInAction(() => (this.submittedScore = ''))
    fates.failed([answer.record.id], reply)
    showSubmitFailure(reply)
    return isGone(reply) ? 'workGone' : undefined
  }

  /** The counts and totals follow the saved result. */
  noteResult(): void {
    const { questions, missions, isOnlineHomework } = this.needs
    if (missions.answer) missions.noteResult(missions.answer)
    questions.addUp(missions.stuQuestionInfos, isOnlineHomework)
  }
}
