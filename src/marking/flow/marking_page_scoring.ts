import { ZVToast } from '../../kit/feedback/zv_toast'
import type { ZVBoardController } from '../../whiteboard/zv_board_controller'
import type { MarkingScoreBoardKey } from '../controls/keypad/marking_score_board_notify'
import type { MarkingGate } from '../controls/marking_gate'
import type { MBCButtonName } from '../controls/marking_ui_notify'
import { canAutoNext } from '../controls/scores/can_auto_next'
import { isSameScore } from '../controls/scores/score_text'
import { isClickValue } from '../controls/scores/score_values'
import type { MissionAnswers } from '../manager/mission_answers'
import type { MissionList } from '../manager/mission_list'
import type { QuestionIndexPath, QuestionManager } from '../manager/question_manager'
import type { StuQuestionInfo } from '../models/stu_question_info'
import type { MarkingOutcome } from './marking_outcome'
import type { MarkingPageNotifiers } from './marking_page_notifiers'

type ScoreSource = 'keypad' | 'columns' | 'list'

interface Needs {
  questions: QuestionManager
  list: MissionList
  answers: MissionAnswers
  board: ZVBoardController
  notifiers: MarkingPageNotifiers
  gate: MarkingGate
}

/** What a score does, wherever it was given: it is noted, and the next item or student is up. */
export class MarkingPageScoring {
  private readonly needs: Needs

  constructor(needs: Needs) {
    this.needs = needs
  }

  /** The last score of the group is submitted; one before it is confirmed, and the next one is up. */
  get submitKey(): 'submit' | 'finish' {
    const mission = this.needs.list.getCurrentMissionInfo()
    if (!mission) return 'finish'
    return this.isLast || (mission.hasMarked && mission.remarked) ? 'submit' : 'finish'
  }

  /** Whether the keypad's submit key has a use. */
  get canConfirm(): boolean {
    const { list, answers, notifiers } = this.needs
    const { appointScores, typed } = notifiers.keypad
    if (list.currentStuIndex < 0) return false
    if (appointScores.length > 0) return typed !== '' || this.savedScore !== ''
    return this.isLast ? answers.currentStusAllMarked : this.savedScore !== ''
  }

  get savedScore(): string {
    return this.needs.answers.getCurrentQuestionItemInfo()?.score ?? ''
  }

  keypadCallBack(score: string, key: MarkingScoreBoardKey | 'submit' | 'finish'): MarkingOutcome {
    if (key !== 'finish' && key !== 'submit') return this.give(score, 'keypad')
    if (!this.needs.gate.isAnswerShown) return undefined
    // a problem paper that is confirmed as it stands remains one
    if (!isSameScore(score, this.savedScore)) this.updateCurrentScore(score, 'keypad')
    if (key === 'finish') this.moveOn()
    else if (this.needs.answers.currentStusAllMarked) return 'submitWanted'
    else ZVToast.show('部分学生暂未打分')
    return undefined
  }

  /** `rightWrong` is given when all items become right, or wrong, at once. */
  columnsCallBack(value: string, rightWrong?: boolean): MarkingOutcome {
    const { questions, answers, board, notifiers, gate } = this.needs
    if (isClickValue(value)) {
      board.clickText = value
      return undefined
    }
    if (!gate.isAnswerShown) return undefined
    if (rightWrong === undefined) return this.give(value, 'columns')
    answers.updateAllItemScore(
      rightWrong,
      (one) => !questions.isBatchMode() || gate.takesScoreOf(one.markingMissionDetailId),
    )
    // a problem paper of a list has kept its own
    notifiers.updateScoreBoardAndColumns()
    notifiers.keypad.showCurrentScore('')
    board.clearAllClickTrace()
    return 'scoresComplete'
  }

  listCallBack(score: string): MarkingOutcome {
    return this.give(score, 'list')
  }

  /** A tool of the strip was tapped. */
  toolCallBack(name: MBCButtonName, isOn: boolean): void {
    const { answers, board, notifiers } = this.needs
    if (name === 'pen') board.startDrawing(isOn)
    if (name === 'eraser') board.withdrawLastTrace()
    if (name === 'right' || name === 'wrong') answers.setFlag(notifiers.ui.answerFlag)
  }

  /** A score box was tapped. An item without a score is left for another one only in fill-blanks. */
  selectItem(path: QuestionIndexPath): void {
    const { questions, answers } = this.needs
    const answer = answers.currentStuQuestionInfos[path.section]
    const items = [answers.getCurrentQuestionItemInfo(), answer?.itemInfoList[path.row]]
    const isScored = items.some((item) => item?.score)
    if (isScored || questions.currentQuestionIsFill()) {
      questions.selectedQuestionItemAtIndexPath(path)
    }
  }

  /** A click mark was tapped: its scoring item is up. */
  selectClickedItem(row: number): void {
    const { questions } = this.needs
    const { section } = questions.currentIndexPath
    questions.selectedQuestionItemAtIndexPath({ section, row })
  }

  clickMarksChanged(score: number): void {
    this.needs.answers.updateCurrentItemScore(String(score))
  }

  /** A typed score may not be complete yet; one from the columns always is. */
  private give(score: string, source: ScoreSource): MarkingOutcome {
    const { questions, answers } = this.needs
    if (!this.updateCurrentScore(score, source)) return undefined
    const { step = '' } = questions.getCurrentSetting() ?? {}
    const { questionScore = '' } = answers.getCurrentQuestionItemInfo() ?? {}
    if (source !== 'columns' && !canAutoNext(score, step, questionScore)) return undefined
    if (this.isLast) return 'scoresComplete'
    this.moveOn()
    return undefined
  }

  /** Whether the answer takes it. The other controls show it, or make room for another one. */
  private updateCurrentScore(score: string, source: ScoreSource): boolean {
    const { answers, notifiers, gate } = this.needs
    const answer = answers.getCurrentQuestionInfo()
    if (!gate.isAnswerShown || !answer || !this.isSeen(answer)) {
      notifiers.updateScoreBoardAndColumns()
      return false
    }
    if (source !== 'columns') notifiers.columns.setCurrentScore(score)
    if (source !== 'keypad') notifiers.keypad.showCurrentScore('')
    answers.updateCurrentItemScore(score)
    return true
  }

  private isSeen({ markingMissionDetailId }: StuQuestionInfo): boolean {
    const { questions, gate } = this.needs
    return !questions.isBatchMode() || gate.hasPicture(markingMissionDetailId)
  }

  /** Some students of a list were reported. Whoever scores on means one who still needs a score. */
  passReported(): MarkingOutcome {
    const { list, answers, notifiers } = this.needs
    const { firstToScore } = answers
    const answer = answers.getCurrentQuestionInfo()
    if (firstToScore < 0) {
      if (!this.takesScore(list.currentStuIndex)) this.moveOn()
    } else if (!answer || !answers.needsScore(answer)) {
      list.selectStuQuestionAtIndex(firstToScore)
    }
    notifiers.updateScoreBoardAndColumns()
    return firstToScore < 0 ? 'scoresComplete' : undefined
  }

  private get isLast(): boolean {
    const { questions, list } = this.needs
    return questions.currentItemIsLast() && list.currentMissionIsLast((at) => this.takesScore(at))
  }

  /** Of a list: a problem paper would lose its report to the next score. */
  private takesScore(index: number): boolean {
    const { answers } = this.needs
    const answer = answers.currentStuQuestionInfos[index]
    return !answer || !answers.keepsReport(answer)
  }

  /** Who is up now may have been up before the tap, which scored another one of the list. */
  private moveOn(): void {
    const { questions, list, notifiers } = this.needs
    if (questions.isBatchMode()) list.selectNextStu((at) => this.takesScore(at))
    else questions.jumpToNextItem()
    notifiers.updateScoreBoardAndColumns()
  }
}
