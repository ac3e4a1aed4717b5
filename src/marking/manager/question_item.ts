import { makeAutoObservable } from 'mobx'
import type { MarkingSetting } from './marking_setting'

/** One scoring item of a question. */
export class QuestionItem {
  /** The full score. */
  readonly score: string
  /** The only scores that may be given. Empty: any. */
  readonly appointScores: readonly string[]
  setting: MarkingSetting

  constructor(score: string, appointScores: readonly string[], setting: MarkingSetting) {
    this.score = score
    this.appointScores = appointScores
    this.setting = setting
    makeAutoObservable(this, { score: false, appointScores: false })
  }

  replaceSetting(setting: MarkingSetting): void {
    this.setting = setting
  }
}
