import { makeAutoObservable } from 'mobx'
import { ZVToast } from '../../../kit/feedback/zv_toast'
import { shortScore } from '../scores/score_values'
import { canAutoNext } from '../scores/can_auto_next'
import type { MarkingScoreItem } from '../scores/marking_score_item'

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
  private appendsDigits = false
  private autoSubmit = false

  constructor() {
    makeAutoObservable(this, {}, { autoBind: true })
  }

  /** Whether the key for half a point has a use. */
  get takesHalf(): boolean {
    return [this.step, ...this.appointScores].some((score) => score.endsWith('.5'))
  }

  /** After most first digits another one may follow. "清空" begins anew, whatever was typed before. */
  actOf(key: MarkingScoreBoardKey): 'part' | 'whole' | undefined {
    if (key === 'clear') return 'whole'
    const score = key === 'maxScore' ? this.fullScore : key
    return canAutoNext(score, this.step, this.fullScore, this.appointScores) ? undefined : 'part'
  }

  /** Another scoring item is under work, or another student's. */
  updateDataSource(item: MarkingScoreItem): void {
    this.step = item.step
    this.appointScores = (item.appointScores ?? []).map(shortScore)
    this.fullScore = shortScore(item.fullScore ?? '')
    this.autoSubmit = item.autoSubmit ?? false
    this.appendsDigits = item.appendsDigits ?? false
    this.showCurrentScore(item.score)
  }

  showCurrentScore(score: string): void {
    this.typed = shortScore(score)
    this.wasTyped = this.appendsDigits
  }

  /** The new score, when the screen is to take it. */
  tapKey(key: MarkingScoreBoardKey): string | undefined {
    if (!this.clickKeyButton(key)) return undefined
    const isFinal = this.appointScores.length === 0 || key === 'clear' || this.isCompleteAppointed()
    return isFinal ? this.typed : undefined
  }

  /** The score to confirm or submit. */
  tapSubmit(savedScore: string): string | undefined {
    const score = this.typed || savedScore
    return this.isAppointed(score) ? score : undefined
  }

  /** Part of an appointed score may be none itself, so that it is not the screen's business yet. */
  private isCompleteAppointed(): boolean {
    const { typed, step, fullScore, appointScores } = this
    return (
      this.autoSubmit &&
      canAutoNext(typed, step, fullScore, appointScores) &&
      this.isAppointed(typed)
    )
  }

  /** Tells the teacher which scores may be given when this is none of them. */
  private isAppointed(score: string): boolean {
    const { appointScores } = this
    if (appointScores.length === 0 || appointScores.includes(shortScore(score))) return true
    ZVToast.show(`仅可提交${appointScores.join(',')}`)
    return false
  }

  /** Whether the key has changed the score. */
  private clickKeyButton(key: MarkingScoreBoardKey): boolean {
    if (key === 'maxScore' && this.fullScore === '') return false
    const before = !this.wasTyped && /^\d$/.test(key) ? '' : this.typed
    const next = this.typedWith(before, key)
    // there, a score that stands is confirmed by giving it again
    const isIdle = next === before && (key === '.5' || !this.appendsDigits)
    if (isIdle || !this.allows(next)) return false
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
