/*
 * Turns the state of the managers into what the controls display, so that data flows one way: from
 * the current answer, item and setting into the three notifiers and the board. Whoever changes one
 * of these calls the matching method afterwards, for nothing here listens for changes.
 * `updateScoreBoardAndColumns` builds one scoring item and hands it to keypad and columns alike,
 * and then brings the board's click marking into line. Where no answer, item or setting is there,
 * empty values are shown instead of the old ones.
 */
import type { ZVBoardController } from '../../whiteboard/zv_board_controller'
import { MarkingScoreColumnNotify } from '../controls/columns/marking_score_column_notify'
import { MarkingScoreBoardNotify } from '../controls/keypad/marking_score_board_notify'
import {
  MarkingUINotify,
  type MBCButtonName,
  type MNButtonTitle,
} from '../controls/marking_ui_notify'
import { type MarkingScoreItem, noScoreItem } from '../controls/scores/marking_score_item'
import { splitValues } from '../controls/scores/score_values'
import type { MissionAnswers } from '../manager/mission_answers'
import type { QuestionManager } from '../manager/question_manager'
import type { MarkingPaperStatus } from '../models/marking_paper_status'
import type { MarkingSetting } from '../models/marking_setting'
import type { PaperType } from '../models/paper_type'

/** What each way of marking has no use for. */
const unusedButtons: Record<
  PaperType,
  { navButtons: readonly MNButtonTitle[]; tools?: readonly MBCButtonName[] }
> = {
  exam: { navButtons: ['原卷'] },
  arbitration: { navButtons: ['进度', '原卷'] },
  exception: { navButtons: ['问题卷', '进度'], tools: ['pen', 'eraser'] },
}

interface Needs {
  questions: QuestionManager
  answers: MissionAnswers
  board: ZVBoardController
}

/** Tells the controls, which know no manager, of the answer and the scoring item under work. */
export class MarkingPageNotifiers {
  readonly ui = new MarkingUINotify()
  readonly keypad = new MarkingScoreBoardNotify()
  readonly columns = new MarkingScoreColumnNotify()
  private readonly needs: Needs

  constructor(needs: Needs) {
    this.needs = needs
  }

  hideUnusedButtons(): void {
    // `tools` is given for problem papers only, so the empty default lets the second loop pass for
    // the other types.
    const { navButtons, tools = [] } = unusedButtons[this.needs.questions.paperType]
    for (const title of navButtons) this.ui.changeNavButtonState(title, true, false)
    for (const name of tools) this.ui.changeControllerButtonState(name, false, false)
  }

  showPaperStatus({ showMarkingCount, isExamFinished }: MarkingPaperStatus): void {
    this.ui.change({ showMarkingCount })
    if (isExamFinished) this.ui.changeNavButtonState('问题卷', false)
  }

  /** Another answer is up. */
  showAnswer(): void {
    const answer = this.needs.answers.getCurrentQuestionInfo()
    this.ui.updateDataSource({
      flag: answer?.canBeFlagged ? answer.stuAnswerFlag : undefined,
      hasComment: Boolean(answer?.record.comment),
      hasEarlierMarkers: Boolean(answer?.record.teacherMarkingInfos.length),
    })
  }

  /** Nothing of the teacher's own is left of the question. */
  showAssistView(hasMarked: boolean): void {
    // Only a plain true offers help; a question that is absent or says nothing about it counts as
    // no.
    const canAssist = this.needs.questions.getCurrentQuestions()[0]?.assist === true
    this.ui.showAssistView(progressMessage(hasMarked, canAssist), hasMarked, canAssist)
  }

  /** Another scoring item, another student, other settings: the controls follow. */
  updateScoreBoardAndColumns(): void {
    const item = this.scoreItem()
    this.ui.updateUIData(this.needs.answers.shownSetting?.appealType === 'score')
    this.keypad.updateDataSource(item)
    this.columns.updateDataSource(item)
    this.updateWhiteBoardClick()
  }

  private scoreItem(): MarkingScoreItem {
    const { questions, answers } = this.needs
    const item = questions.getCurrentQuestionItem()
    const setting = answers.shownSetting
    // Keypad and columns get the empty item rather than undefined, which clears what they showed
    // of the last one.
    if (!item || !setting) return noScoreItem
    const { step, pointsStr, autoSubmit } = setting
    const { questionScore: fullScore = '', score = '' } = answers.getCurrentQuestionItemInfo() ?? {}
    return {
      fullScore,
      score,
      step,
      pointsStr,
      autoSubmit,
      appointScores: item.appointScores,
      values: valuesOf(setting),
    }
  }

  private updateWhiteBoardClick(): void {
    // Runs after the columns have taken their item, because `columns.scores` decides whether the
    // chosen click value is still on offer.
    const { questions, answers, board } = this.needs
    const setting = answers.shownSetting
    const clickType = setting?.clickType === 'sub' ? 'subtraction' : 'addition'
    board.clickType = setting?.appealType === 'click' ? clickType : 'none'
    const questionScore = answers.getCurrentQuestionItemInfo()?.questionScore ?? ''
    board.setQuestionScoreAndSub(questionScore, questions.currentIndexPath.row)
    const isOffered = this.columns.scores.includes(board.clickText)
    // A "-2" that was chosen for deductions isn't among "+1" and "+2", so it is emptied; the
    // columns then lose their highlight too.
    if (!isOffered || board.clickType === 'none') board.clickText = ''
    if (board.clickType !== 'none') {
      this.columns.setCurrentScore(board.clickText)
    }
  }
}

/** What the columns offer where they offer no scores. */
function valuesOf(setting: MarkingSetting): string[] | undefined {
  // Three results have to be told apart: undefined for plain scores, an empty list for right or
  // wrong, and the split values for clicks, such as "+1,+2" into two entries.
  const { appealType, clickType, selectedClickPlusScoreStr, selectedClickSubScoreStr } = setting
  if (appealType !== 'click') return appealType === 'right' ? [] : undefined
  return splitValues(clickType === 'plus' ? selectedClickPlusScoreStr : selectedClickSubScoreStr)
}

/**
 * Whether the teacher's own work is done matters only when help is possible; without it one text
 * serves both cases.
 */
function progressMessage(hasMarked: boolean, canAssist: boolean): string {
  if (!canAssist) return '暂无分配给你的阅卷任务，可选择其他题目批阅'
  const state = hasMarked ? '本题批阅任务已完成' : '暂无分配给你的阅卷任务'
  return `${state}，可协助批阅本题或选择其他题目批阅`
}
