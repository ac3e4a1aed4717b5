import { makeAutoObservable } from 'mobx'
import type { MarkingSetting } from '../manager/marking_setting'
import type { MissionManager } from '../manager/mission_manager'
import type { QuestionManager } from '../manager/question_manager'
import { scoreSteps, shortScore, splitValues } from './score_values'

/** The values that the score columns offer, and the one that is chosen. */
export class MarkingScoreColumnNotify {
  /** The item's score; in click marking the value that the next taps on the answer place. */
  currentScore = ''
  fullScore = ''
  scores: readonly string[] = []

  constructor() {
    makeAutoObservable(this, {}, { autoBind: true })
  }

  setCurrentScore(score: string): void {
    this.currentScore = score
  }

  /** Another scoring item is under work, or another student's. */
  updateDataSource(
    questionManager: Pick<QuestionManager, 'getCurrentQuestionItem'>,
    missionManager: Pick<MissionManager, 'getCurrentQuestionItemInfo'>,
  ): void {
    const item = questionManager.getCurrentQuestionItem()
    const answer = missionManager.getCurrentQuestionItemInfo()
    this.fullScore = shortScore(answer?.questionScore ?? '')
    this.scores = item ? scoresOnOffer(item.setting, item.appointScores, this.fullScore) : []
    this.currentScore = answer?.score ?? ''
  }

  allCorrect(): void {
    this.markAll(this.fullScore)
  }

  allWrong(): void {
    this.markAll('0')
  }

  /** In click marking, what the next taps place stays as it was chosen. */
  private markAll(score: string): void {
    if (!this.scores.some((one) => /^[+-]/.test(one))) this.currentScore = score
  }
}

function scoresOnOffer(
  setting: MarkingSetting,
  appointScores: readonly string[],
  fullScore: string,
): string[] {
  const { appealType, clickType, selectedClickPlusScoreStr, selectedClickSubScoreStr } = setting
  if (appealType === 'right') return []
  if (appealType === 'click') {
    return splitValues(clickType === 'plus' ? selectedClickPlusScoreStr : selectedClickSubScoreStr)
  }
  if (appointScores.length > 0) return appointScores.map(shortScore)
  return [...new Set([...splitValues(setting.pointsStr), ...scoreSteps(setting.step, fullScore)])]
}
