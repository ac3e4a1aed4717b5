import { ZVToast } from '../../kit/feedback/zv_toast'
import type { QuestionIndexPath } from '../manager/question_manager'
import { isSameScore } from '../manager/score_text'
import { canAutoNext } from '../models/can_auto_next'
import type { MarkingScoreBoardKey } from '../models/marking_score_board_notify'
import type { MarkingPageState } from './marking_page_state'

type ScoreSource = 'keypad' | 'columns' | 'list'

/** What a score does, wherever it was given: it is noted, and the next item or student is up. */
export class MarkingPageScoring {
  private readonly page: MarkingPageState

  constructor(page: MarkingPageState) {
    this.page = page
  }

  keypadCallBack(score: string, key: MarkingScoreBoardKey | 'submit' | 'finish'): void {
    const { markingContentReady, missionManager, moves } = this.page
    if (!markingContentReady) return
    const { score: before = '' } = missionManager.getCurrentQuestionItemInfo() ?? {}
    const isConfirmed = key === 'finish' || key === 'submit'
    // a problem paper that is confirmed as it stands remains one
    if (!isConfirmed || !isSameScore(score, before)) this.updateCurrentScore(score, 'keypad')
    if (key === 'finish') this.moveOn()
    else if (key !== 'submit') this.goOn(score, 'keypad')
    else if (missionManager.currentStusAllMarked) void moves.submitAction()
    else ZVToast.show('部分学生暂未打分')
  }

  /** `rightWrong` is given when all items become right, or wrong, at once. */
  columnsCallBack(value: string, rightWrong?: boolean): void {
    const { markingContentReady, boardController } = this.page
    if (!markingContentReady) return
    if (/^[+-]/.test(value)) {
      // no score: the next taps on the answer place it
      boardController.clickText = value
      return
    }
    this.updateCurrentScore(value, 'columns', rightWrong)
    if (rightWrong !== undefined) boardController.clearAllClickTrace()
    this.goOn(value, 'columns', rightWrong)
  }

  listCallBack(score: string): void {
    if (!this.page.markingContentReady) return
    this.updateCurrentScore(score, 'list')
    this.goOn(score, 'list')
  }

  /** A score box was tapped. An item without a score is left for another one only in fill-blanks. */
  selectItem(path: QuestionIndexPath): void {
    const { questionManager, missionManager } = this.page
    const answer = missionManager.currentStuQuestionInfos[path.section]
    const items = [missionManager.getCurrentQuestionItemInfo(), answer?.itemInfoList[path.row]]
    const isScored = items.some((item) => item?.score)
    if (isScored || questionManager.currentQuestionIsFill()) {
      questionManager.selectedQuestionItemAtIndexPath(path)
    }
  }

  /** A click mark was tapped: its scoring item is up. */
  selectClickedItem(row: number): void {
    const { questionManager } = this.page
    const { section } = questionManager.currentIndexPath
    questionManager.selectedQuestionItemAtIndexPath({ section, row })
  }

  clickMarksChanged(score: number): void {
    this.page.missionManager.updateCurrentItemScore(String(score))
  }

  /** The views on which it was not given show it, or make room for another one. */
  private updateCurrentScore(score: string, source: ScoreSource, rightWrong?: boolean): void {
    const { missionManager, scoreBoardNotify, scoreColumnNotify } = this.page
    if (source !== 'columns') scoreColumnNotify.setCurrentScore(score)
    if (source !== 'keypad') scoreBoardNotify.showCurrentScore('')
    if (rightWrong === undefined) missionManager.updateCurrentItemScore(score)
    else missionManager.updateAllItemScore(rightWrong)
  }

  /** A typed score may not be complete yet; one from the columns always is. */
  private goOn(score: string, source: ScoreSource, rightWrong?: boolean): void {
    const { questionManager, missionManager, moves } = this.page
    const { step = '' } = questionManager.getCurrentSetting() ?? {}
    const { questionScore = '' } = missionManager.getCurrentQuestionItemInfo() ?? {}
    if (source !== 'columns' && !canAutoNext(score, step, questionScore)) return
    const isLast = questionManager.currentItemIsLast() && missionManager.currentMissionIsLast()
    if (isLast || rightWrong !== undefined) void moves.submitByItself()
    else this.moveOn()
  }

  private moveOn(): void {
    const { questionManager, missionManager } = this.page
    if (questionManager.isBatchMode()) missionManager.selectNextStu()
    else questionManager.jumpToNextItem()
  }
}
