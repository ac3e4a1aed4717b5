import { makeAutoObservable } from 'mobx'
import { ZVClickGap } from '../../kit/buttons/zv_click_gap'
import { ZVToast } from '../../kit/feedback/zv_toast'
import type { MarkingContextValue } from '../pages/marking_context'
import { canAutoNext } from '../models/can_auto_next'
import type { MarkingScoreBoardKey } from '../models/marking_score_board_notify'
import { shortScore } from '../models/score_values'

const submitGap = 1000

/** What the keys of the keypad do to the scoring item under work. */
export class MarkingScoreBoardState {
  private readonly marking: MarkingContextValue
  private gap = new ZVClickGap()

  constructor(marking: MarkingContextValue) {
    this.marking = marking
    makeAutoObservable<MarkingScoreBoardState, 'marking' | 'gap'>(
      this,
      { marking: false, gap: false },
      { autoBind: true },
    )
  }

  /** The last score of the group is submitted; one before it is confirmed, and the next one is up. */
  get submitKey(): 'submit' | 'finish' {
    const { missionManager } = this.marking
    if (missionManager.currentStuIndex < 0) return 'finish'
    const mission = missionManager.getCurrentMissionInfo()
    return this.isLast || (mission?.hasMarked && mission.remarked) ? 'submit' : 'finish'
  }

  get canSubmit(): boolean {
    const { questionManager, missionManager, scoreBoardNotify } = this.marking
    if (questionManager.currentGroupIndex < 0 || missionManager.currentStuIndex < 0) return false
    const isScored = this.savedScore !== ''
    if (scoreBoardNotify.appointScores.length > 0) return scoreBoardNotify.typed !== '' || isScored
    return this.isLast ? missionManager.currentStusAllMarked : isScored
  }

  /** The new score, when the screen is to take it. */
  tapKey(key: MarkingScoreBoardKey): string | undefined {
    this.gap = new ZVClickGap()
    const { scoreBoardNotify } = this.marking
    if (!scoreBoardNotify.clickKeyButton(key)) return undefined
    const { typed, appointScores } = scoreBoardNotify
    return appointScores.length === 0 || this.isCompleteAppointed(typed) ? typed : undefined
  }

  /** The score to confirm or submit. */
  tapSubmit(): string | undefined {
    if (!this.canSubmit || !this.gap.accepts(submitGap)) return undefined
    const score = this.marking.scoreBoardNotify.typed || this.savedScore
    return this.isAppointed(score) ? score : undefined
  }

  private get isLast(): boolean {
    const { questionManager, missionManager } = this.marking
    return questionManager.currentItemIsLast() && missionManager.currentMissionIsLast()
  }

  private get savedScore(): string {
    return this.marking.missionManager.getCurrentQuestionItemInfo()?.score ?? ''
  }

  /** Part of an appointed score may be none itself, so that it is not the screen's business yet. */
  private isCompleteAppointed(typed: string): boolean {
    const { questionManager, scoreBoardNotify } = this.marking
    const { step, fullScore, appointScores } = scoreBoardNotify
    return (
      questionManager.getCurrentSetting()?.autoSubmit === true &&
      canAutoNext(typed, step, fullScore, appointScores) &&
      this.isAppointed(typed)
    )
  }

  /** Tells the teacher which scores may be given when this is none of them. */
  private isAppointed(score: string): boolean {
    const { appointScores } = this.marking.scoreBoardNotify
    if (appointScores.length === 0 || appointScores.includes(shortScore(score))) return true
    ZVToast.show(`仅可提交${appointScores.join(',')}`)
    return false
  }
}
