import { MarkingScoreColumnNotify } from '../../../marking/controls/columns/marking_score_column_notify'
import { MarkingScoreBoardNotify } from '../../../marking/controls/keypad/marking_score_board_notify'
import type { MarkingGate } from '../../../marking/controls/marking_gate'
import type { MarkingUINotify } from '../../../marking/controls/marking_ui_notify'
import { canAutoNext } from '../../../marking/controls/scores/can_auto_next'
import type { HomeworkMarkingMissionManager } from '../manager/homework_marking_mission_manager'
import type { HomeworkMarkingQuestionManager } from '../manager/homework_marking_question_manager'
import type { HomeworkMarkingOutcome } from './homework_marking_outcome'

interface Needs {
  questions: HomeworkMarkingQuestionManager
  missions: HomeworkMarkingMissionManager
  ui: MarkingUINotify
  gate: MarkingGate
}

/** Keypad and columns: what they offer for the answer on the board, and what their scores do. */
export class HomeworkMarkingScoring {
  readonly keypad = new MarkingScoreBoardNotify()
  readonly columns = new MarkingScoreColumnNotify()
  private readonly needs: Needs

  constructor(needs: Needs) {
    this.needs = needs
  }

  /** Another answer, other settings: the controls follow. A verdict is given in the columns only. */
  updateScoreBoardAndColumns(): void {
    const { questions, missions, ui } = this.needs
    if (!missions.answer) return
    const { fullScore, score } = missions.answer
    const { step = '1', pointsStr = '' } = questions.getCurrentSetting() ?? {}
    this.columns.updateDataSource({ fullScore, score, step, pointsStr })
    this.keypad.updateDataSource({ fullScore, score: '', step })
    ui.changeNavButtonState('打分板', true, fullScore !== undefined)
  }

  keypadCallBack(score: string, key: string): HomeworkMarkingOutcome {
    if (!this.updateCurrentScore(score)) return undefined
    this.columns.setCurrentScore(score)
    return key === 'submit' ? 'submitWanted' : this.checkComplete()
  }

  /** A score from the columns is always complete. */
  columnsCallBack(score: string): HomeworkMarkingOutcome {
    if (!this.updateCurrentScore(score)) return undefined
    this.keypad.showCurrentScore('')
    return 'scoreComplete'
  }

  /** Points are complete when no further key could make other points of them. */
  checkComplete(): HomeworkMarkingOutcome {
    const { score = '', fullScore } = this.needs.missions.answer ?? {}
    return fullScore && canAutoNext(score, this.keypad.step, fullScore)
      ? 'scoreComplete'
      : undefined
  }

  private updateCurrentScore(score: string): boolean {
    const { missions, gate } = this.needs
    if (gate.isAnswerShown) missions.answer?.setScore(score)
    return gate.isAnswerShown
  }
}
