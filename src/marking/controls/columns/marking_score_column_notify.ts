import { makeAutoObservable } from 'mobx'
import { isClickValue, scoreSteps, shortScore, splitValues } from '../scores/score_values'
import type { MarkingScoreItem } from '../scores/marking_score_item'

/** The values that the score columns offer, and the one that is chosen. */
export class MarkingScoreColumnNotify {
  /** The item's score; in click marking the value that the next taps on the answer place. */
  currentScore = ''
  /** Undefined: the question has no points. */
  fullScore: string | undefined = ''
  scores: readonly string[] = []
  /** When each of them has taken another one's place. */
  private changes: readonly number[] = []

  constructor() {
    makeAutoObservable<MarkingScoreColumnNotify, 'changes'>(
      this,
      { changes: false },
      { autoBind: true },
    )
  }

  setCurrentScore(score: string): void {
    this.currentScore = score
  }

  /** Another scoring item is under work, or another student's. */
  updateDataSource(item: MarkingScoreItem): void {
    this.fullScore = item.fullScore && shortScore(item.fullScore)
    this.offer(item.values ?? scoresOnOffer(item, this.fullScore ?? ''))
    this.currentScore = item.score
  }

  allCorrect(): void {
    this.markAll(this.fullScore ?? '')
  }

  allWrong(): void {
    this.markAll('0')
  }

  /** Since when a finger that wants another score can no longer hit it. */
  sinceOf(score: string): number {
    return this.changes[this.scores.indexOf(score)] ?? -Infinity
  }

  private offer(scores: readonly string[]): void {
    const { scores: former, changes } = this
    const isOther = (score: string, at: number) => at < former.length && score !== former[at]
    this.changes = scores.map((score, at) =>
      isOther(score, at) ? performance.now() : (changes[at] ?? -Infinity),
    )
    this.scores = scores
  }

  /** In click marking, what the next taps place stays as it was chosen. */
  private markAll(score: string): void {
    if (!this.scores.some(isClickValue)) this.currentScore = score
  }
}

function scoresOnOffer(item: MarkingScoreItem, fullScore: string): string[] {
  const { appointScores = [], pointsStr = '', step } = item
  if (appointScores.length > 0) return appointScores.map(shortScore)
  // a student's common scores serve questions of any worth
  const points = splitValues(pointsStr).filter(
    (point) => fullScore && Number(point) <= Number(fullScore),
  )
  return [...new Set([...points, ...scoreSteps(step, fullScore)])]
}
