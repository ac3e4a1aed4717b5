import { makeAutoObservable } from 'mobx'
import { ZVToast } from '../../kit/feedback/zv_toast'
import type { MissionManager } from '../manager/mission_manager'
import type { QuestionManager } from '../manager/question_manager'
import { shortScore } from './score_values'

export type MarkingDigit = '0' | '1' | '2' | '3' | '4' | '5' | '6' | '7' | '8' | '9'
export type MarkingScoreBoardKey = MarkingDigit | 'maxScore' | '.5' | 'clear'

/** What was typed on the keypad, and the limits of the scoring item under work. */
export class MarkingScoreBoardNotify {
  /** Empty or a decimal number. */
  typed = ''
  fullScore = ''
  step = '0.5'
  /** The only scores that may be given. Empty: any. */
  appointScores: readonly string[] = []
  /** A digit takes the place of a score that was there before, instead of going on with it. */
  private wasTyped = false

  constructor() {
    makeAutoObservable(this, {}, { autoBind: true })
  }

  /** Whether the key for half a point has a use. */
  get takesHalf(): boolean {
    return [this.step, ...this.appointScores].some((score) => score.endsWith('.5'))
  }

  /** Another scoring item is under work, or another student's. */
  updateDataSource(
    questionManager: Pick<QuestionManager, 'getCurrentQuestionItem'>,
    missionManager: Pick<MissionManager, 'getCurrentQuestionItemInfo'>,
  ): void {
    const item = questionManager.getCurrentQuestionItem()
    const answer = missionManager.getCurrentQuestionItemInfo()
    this.step = item?.setting.step ?? '0.5'
    this.appointScores = (item?.appointScores ?? []).map(shortScore)
    this.fullScore = shortScore(answer?.questionScore ?? '')
    this.showCurrentScore(answer?.score ?? '')
  }

  showCurrentScore(score: string): void {
    this.typed = shortScore(score)
    this.wasTyped = false
  }

  /** Whether the key has changed the score. */
  clickKeyButton(key: MarkingScoreBoardKey): boolean {
    const before = !this.wasTyped && /^\d$/.test(key) ? '' : this.typed
    const next = this.typedWith(before, key)
    if (next === before || !this.allows(next)) return false
    this.typed = next
    this.wasTyped = true
    return true
  }

  private typedWith(typed: string, key: MarkingScoreBoardKey): string {
    if (key === 'clear') return ''
    if (key === 'maxScore') return this.fullScore
    if (key === '.5') return typed.includes('.') || !this.takesHalf ? typed : `${typed || '0'}.5`
    return typed === '0' ? key : typed + key
  }

  private allows(score: string): boolean {
    if (score !== '' && this.fullScore === '') return false
    if (Number(score) > Number(this.fullScore)) {
      ZVToast.show(`当前最大分值为${this.fullScore}分`)
      return false
    }
    // one decimal place
    return !/\.\d\d/.test(score)
  }
}
