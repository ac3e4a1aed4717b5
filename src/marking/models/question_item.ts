import type { MarkingSetting } from './marking_setting'

/** One scoring item of a question. */
export interface QuestionItem {
  /** The full score. */
  readonly score: string
  /** The only scores that may be given. Empty: any. */
  readonly appointScores: readonly string[]
  readonly setting: MarkingSetting
}
