import { makeAutoObservable } from 'mobx'
import { isSameScore } from '../controls/scores/score_text'

/** One scoring item of a student's answer. */
export class StuQuestionItemInfo {
  /** Its place in the answer. */
  readonly indexRow: number
  /** The full score. */
  readonly questionScore: string
  /** Empty: not scored yet. */
  score: string
  /** What the server has. Empty: nothing, or nobody knows. */
  private saved: string
  /** The teacher has scored it since. Otherwise it has what the server has, or what answers begin with. */
  isGiven = false

  constructor(indexRow: number, questionScore: string, score = '') {
    this.indexRow = indexRow
    this.questionScore = questionScore
    this.score = this.saved = score
    makeAutoObservable(this, { indexRow: false, questionScore: false })
  }

  /** By the teacher. */
  setScore(score: string): void {
    this.score = score
    this.isGiven = true
  }

  /** A default, or the start of click marks: nobody has given it. */
  beginWith(score: string): void {
    this.score = score
    this.isGiven = false
  }

  giveUpStart(): void {
    this.score = this.saved
  }

  forgetSaved(): void {
    this.saved = ''
  }

  /** The server has it as it is. */
  settle(): void {
    this.saved = this.score
    this.isGiven = false
  }

  /** The teacher gave it something that was not submitted, or chose to begin anew. */
  get isChanged(): boolean {
    const isMeant = this.isGiven || this.saved !== ''
    return isMeant && !isSameScore(this.score, this.saved)
  }

  /** It has a score of the teacher's, given now or saved before. */
  get isScoredByTeacher(): boolean {
    return this.score !== '' && (this.isGiven || this.saved !== '')
  }
}
