import { makeAutoObservable } from 'mobx'
import type { QorJsonMap } from '../../json/qor_json'
import { readScore } from './score_text'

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

  static initWithAPIMap(map: QorJsonMap, indexRow: number): StuQuestionItemInfo {
    const { questionScore, score } = map
    return new StuQuestionItemInfo(indexRow, readScore(questionScore), readScore(score))
  }

  setScore(score: string): void {
    this.score = score
  }
}
