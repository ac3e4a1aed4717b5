import { makeAutoObservable } from 'mobx'
import { MarkingScoreColumnNotify } from '../../../../marking/controls/columns/marking_score_column_notify'
import { MarkingScoreBoardNotify } from '../../../../marking/controls/keypad/marking_score_board_notify'
import { canAutoNext } from '../../../../marking/controls/scores/can_auto_next'
import { isSameScore } from '../../../../marking/controls/scores/score_text'
import { splitValues } from '../../../../marking/controls/scores/score_values'
import { isFillBlank } from '../../../../marking/models/question_type'
import type { ClassworkLocalState } from './classwork_local_state'
import { classworkMarkingDraftTotalScore, flagOf, verdicts } from './classwork_markings'
import type { ClassworkOutcome } from './classwork_outcome'
import type { ClassworkPlace } from './classwork_place'

interface Needs {
  place: ClassworkPlace
  local: ClassworkLocalState
}

type Verdict = keyof typeof verdicts

/** The scores that the teacher gives to the group on the screen, until they are submitted. */
export class ClassworkScoring {
  readonly keypad = new MarkingScoreBoardNotify()
  readonly columns = new MarkingScoreColumnNotify()
  /** By the item's place in the group. They are never stored. */
  private readonly drafts = new Map<number, string>()
  private readonly needs: Needs

  constructor(needs: Needs) {
    this.needs = needs
    makeAutoObservable<ClassworkScoring, 'needs'>(this, { needs: false })
  }

  /** One for each item: what was given here, or else what is saved. Empty: nothing yet. */
  get currentDraftScores(): string[] {
    return this.needs.place.savedScores.map((saved, at) => this.drafts.get(at) ?? saved)
  }

  get scoreText(): string {
    return this.currentDraftScores[this.needs.place.itemIndex] ?? ''
  }

  /** Some scores are others than the saved ones. */
  get hasDrafts(): boolean {
    const { savedScores } = this.needs.place
    return [...this.drafts].some(([at, score]) => !isSameScore(score, savedScores[at] ?? ''))
  }

  get isComplete(): boolean {
    return this.currentDraftScores.length > 0 && this.currentDraftScores.every(Boolean)
  }

  get total(): string | undefined {
    const { currentMarkingItems } = this.needs.place
    return classworkMarkingDraftTotalScore(currentMarkingItems, this.currentDraftScores)
  }

  /** A blank is right or wrong. */
  get allowsHalf(): boolean {
    return !isFillBlank(this.needs.place.currentQuestionType)
  }

  /** What all items without points come to. Empty: not all are judged. */
  get groupVerdict(): string | undefined {
    if (this.needs.place.currentMarkingItem?.question.hasScore) return undefined
    const { right, half, wrong } = verdicts
    const flag = flagOf(this.needs.place.currentMarkingItems, this.currentDraftScores)
    return this.isComplete ? { CORRECT: right, HALF_CORRECT: half, ERROR: wrong }[flag] : ''
  }

  get supportsAutoSubmit(): boolean {
    const question = this.needs.place.currentMarkingItem?.question
    return question?.hasScore === true && !isFillBlank(question.questionType)
  }

  /** Saved results are only replaced by hand. */
  get isSubmittedByItself(): boolean {
    const { place, local } = this.needs
    const hasSaved = place.savedScores.some(Boolean)
    return this.supportsAutoSubmit && local.setting.autoSubmit && !hasSaved
  }

  /** What the large key of the keypad does. */
  get submitKey(): 'submit' | 'finish' {
    const { isMarked, itemIndex, currentMarkingItems } = this.needs.place
    return isMarked || itemIndex >= currentMarkingItems.length - 1 ? 'submit' : 'finish'
  }

  /** What was not submitted does not go along to another answer, nor wait for a return. */
  dropDrafts(): void {
    this.drafts.clear()
    this.showItem()
  }

  /** Keypad and columns show the current item. */
  showItem(): void {
    const { place, local } = this.needs
    const { question, fullScore } = place.currentMarkingItem ?? {}
    const { step, pointsStr } = local.setting
    const item =
      fullScore === undefined
        ? { fullScore: question?.hasScore ? '' : undefined, score: '' }
        : { fullScore, score: this.scoreText }
    this.keypad.updateDataSource({ ...item, step: this.typingStep, appendsDigits: true })
    this.columns.updateDataSource({ ...item, step, pointsStr })
  }

  selectItem(index: number): void {
    this.needs.place.selectItem(index)
    this.showItem()
  }

  keypadCallBack(score: string, key: string): ClassworkOutcome {
    const { itemIndex, currentMarkingItem } = this.needs.place
    const fullScore = currentMarkingItem?.fullScore ?? ''
    if (key === 'submit') return 'submitWanted'
    if (key === 'finish') return this.setItemScore(itemIndex, this.scoreText)
    if (key === 'maxScore') return this.setItemScore(itemIndex, fullScore)
    return this.setItemScore(itemIndex, score, canAutoNext(score, this.typingStep, fullScore))
  }

  columnsCallBack(score: string, rightWrong?: boolean): ClassworkOutcome {
    const { itemIndex, currentMarkingItem } = this.needs.place
    if (rightWrong !== undefined) return this.setAllScores(rightWrong ? 'right' : 'wrong')
    if (!currentMarkingItem?.question.hasScore) return this.setAllScores('half')
    const isCommon = splitValues(this.needs.local.setting.pointsStr).includes(score)
    return this.setItemScore(itemIndex, isCommon || score.includes('.') ? score : `${score}.0`)
  }

  /** A score that is final leads on to the next item. */
  setItemScore(index: number, score: string, isFinal = true): ClassworkOutcome {
    const { place, local } = this.needs
    const isLast = index === place.currentMarkingItems.length - 1
    this.drafts.set(index, score)
    this.selectItem(isFinal && !isLast ? index + 1 : index)
    local.persistLocalState()
    return isFinal && isLast ? 'scoresComplete' : undefined
  }

  setAllScores(verdict: Verdict): ClassworkOutcome {
    const { place, local } = this.needs
    for (const [at, { fullScore }] of place.currentMarkingItems.entries()) {
      const right = fullScore ?? verdicts.right
      const half = fullScore === undefined ? verdicts.half : ''
      this.drafts.set(at, { right, half, wrong: verdicts.wrong }[verdict])
    }
    this.showItem()
    local.persistLocalState()
    return 'scoresComplete'
  }

  /** Wherever half a point can be given, a whole number waits for it. */
  private get typingStep(): string {
    const { step, pointsStr } = this.needs.local.setting
    return [step, ...splitValues(pointsStr)].some((one) => Number(one) % 1 > 0) ? '0.5' : step
  }
}
