import { makeAutoObservable } from 'mobx'

/** One scoring item of a student's answer. */
export class StuQuestionItemInfo {
  /** Its place in the answer. */
  readonly indexRow: number
  /** The full score. */
  readonly questionScore: string
  /** Empty: not scored yet. */
  score: string

  constructor(indexRow: number, questionScore: string, score = '') {
    this.indexRow = indexRow
    this.questionScore = questionScore
    this.score = score
    makeAutoObservable(this, { indexRow: false, questionScore: false })
  }

  setScore(score: string): void {
    this.score = score
  }
}
