import { host } from '../../host/current_host'
import { keepBoard } from '../manager/marked_board'
import { MarkingSetting, type MarkingSettingValues } from '../manager/marking_setting'
import type { StuQuestionInfo } from '../manager/stu_question_info'
import { canAutoNext } from '../models/can_auto_next'
import { splitValues } from '../models/score_values'
import type { MarkingPageState } from './marking_page_state'

/** Brings the settings of the scoring item under work, and the answers on the screen, to the views. */
export class MarkingPageSettings {
  private readonly page: MarkingPageState
  private answerOnBoard: StuQuestionInfo | undefined = undefined
  private isLandscape = false
  private turning: ReturnType<typeof setTimeout> | undefined = undefined

  constructor(page: MarkingPageState) {
    this.page = page
  }

  /** The answers of the current group have come. */
  showGroup(): void {
    const { page } = this
    this.updateCurrentSetting()
    this.updateWhiteBoardData()
    this.updateScoreBoardAndColumns()
    page.uiNotify.updateDataSource(page.missionManager)
  }

  // The screen's direction

  /** Turns the screen the way in which the current question is marked. */
  applyDirection(): void {
    this.turn(this.page.questionManager.getCurrentSetting()?.appealDirection === 'horizontal')
  }

  restoreDirection(): void {
    clearTimeout(this.turning)
    this.turn(false)
  }

  private turn(isLandscape: boolean): void {
    if (isLandscape === this.isLandscape) return
    this.isLandscape = isLandscape
    const { display } = host()
    display.setSystemBars(!isLandscape)
    display.setOrientation(isLandscape ? 'landscape' : 'portrait').catch(() => {})
    this.page.boardController.initScaleAndTranslate()
  }

  // What follows the current answer

  /** A batch is marked with numbers, and an answer with click marks goes on with them. */
  private updateCurrentSetting(): void {
    const { questionManager, missionManager } = this.page
    const setting = questionManager.getCurrentSetting()
    const isMarked = missionManager.getCurrentMissionInfo()?.hasMarked === true
    const { clickType, isScored = false } = missionManager.getCurrentQuestionInfo() ?? {}
    if (questionManager.isBatchMode()) {
      questionManager.changeAllItemSetting({ appealType: 'score' })
    } else if (isScored && clickType && questionManager.getCurrentQuestions().length === 1) {
      questionManager.changeAllItemSetting({ appealType: 'click', clickType })
    } else if (!isMarked && setting?.appealType === 'click') {
      missionManager.updateAllItemScore(setting.clickType === 'sub')
    }
  }

  /** Puts the student's pictures on the board, with what an earlier marking has left on them. */
  updateWhiteBoardData(): void {
    const { questionManager, missionManager, boardController } = this.page
    const [answer] = missionManager.currentStuQuestionInfos
    const setting = questionManager.getCurrentSetting()
    if (questionManager.isBatchMode() || !answer || !setting) return
    boardController.setAppendType(setting.picDirenction)
    const { traceUrl, clickInfo, replacementMarkingMissionDetailId } = answer
    // nothing was ever drawn on pictures that have taken the place of others
    const traces = replacementMarkingMissionDetailId ? {} : { traceUrl, clickInfo }
    const urls = answer.boardImageUrls(questionManager.paperType)
    boardController.changeImageData(urls, traces)
    this.answerOnBoard = answer
  }

  /** Another answer is wanted. What was drawn on this one waits for the teacher to come back. */
  keepBoard(): void {
    if (this.answerOnBoard) keepBoard(this.page.boardController, this.answerOnBoard)
  }

  /** Nothing of the former question stays while the next one loads. */
  clearWhiteBoard(): void {
    const { boardController } = this.page
    this.keepBoard()
    this.answerOnBoard = undefined
    boardController.clickText = ''
    boardController.changeImageData([])
    boardController.initScaleAndTranslate()
  }

  /** Another scoring item, another student, other settings: the controls follow. */
  updateScoreBoardAndColumns(): void {
    const { questionManager, missionManager, uiNotify } = this.page
    const { scoreBoardNotify, scoreColumnNotify } = this.page
    uiNotify.updateUIData(questionManager)
    scoreBoardNotify.updateDataSource(questionManager, missionManager)
    scoreColumnNotify.updateDataSource(questionManager, missionManager)
    this.updateWhiteBoardClick()
  }

  private updateWhiteBoardClick(): void {
    const { questionManager, missionManager, boardController, scoreColumnNotify } = this.page
    const setting = questionManager.getCurrentSetting()
    const clickType = setting?.clickType === 'sub' ? 'subtraction' : 'addition'
    boardController.clickType = setting?.appealType === 'click' ? clickType : 'none'
    const questionScore = missionManager.getCurrentQuestionItemInfo()?.questionScore ?? ''
    boardController.setQuestionScoreAndSub(questionScore, questionManager.currentIndexPath.row)
    const isOffered = scoreColumnNotify.scores.includes(boardController.clickText)
    if (!isOffered || boardController.clickType === 'none') boardController.clickText = ''
    if (boardController.clickType !== 'none') {
      scoreColumnNotify.setCurrentScore(boardController.clickText)
    }
  }

  // The settings sheet

  changeCurrentSetting(edited: MarkingSetting): void {
    const { questionManager, missionManager } = this.page
    const current = questionManager.getCurrentSetting()
    if (!current) return
    const before = MarkingSetting.newSettingFromSetting(current)
    questionManager.replaceSetting(edited)
    questionManager.changeAllItemSetting(sharedValues(edited))
    // a turn would tear the sheet that is on its way out
    this.turning = setTimeout(() => this.applyDirection(), 300)
    this.page.boardController.setAppendType(edited.picDirenction)
    this.changeMarkingType(before, edited)
    this.checkClickScore(before, edited)
    const isSameDefault =
      edited.defaultValue === before.defaultValue &&
      edited.defaultScoreValue === before.defaultScoreValue
    if (!isSameDefault) missionManager.applyDefaultScore()
    this.updateScoreBoardAndColumns()
    const isSameLayout =
      edited.batchMode === before.batchMode && edited.appealCount === before.appealCount
    if (!isSameLayout) this.regroup()
    else if (edited.autoSubmit && !before.autoSubmit) this.submitComplete(edited)
  }

  /** Click marks make up the score: they begin anew, and go when scores are given in another way. */
  private changeMarkingType(before: MarkingSetting, now: MarkingSetting): void {
    const { questionManager, missionManager, boardController } = this.page
    const isOtherType = now.appealType !== before.appealType
    const isOtherClick = now.clickType !== before.clickType && now.appealType === 'click'
    if (!isOtherType && !isOtherClick) return
    missionManager.clearOtherScores()
    if (before.appealType === 'click') {
      boardController.clearAllClickTrace()
      boardController.clickText = ''
    }
    if (now.appealType === 'click') {
      missionManager.updateAllItemScore(now.clickType === 'sub')
    } else if (before.appealType === 'click') {
      const isMarked = missionManager.getCurrentMissionInfo()?.hasMarked
      if (!isMarked) missionManager.updateAllItemScoreWithScore()
      questionManager.jumpToFistItem()
    }
  }

  /** Other click values are on offer: a chosen deduction must be chosen again in any case. */
  private checkClickScore(before: MarkingSetting, now: MarkingSetting): void {
    const { boardController } = this.page
    const isSame =
      now.selectedClickPlusScoreStr === before.selectedClickPlusScoreStr &&
      now.selectedClickSubScoreStr === before.selectedClickSubScoreStr
    const isPlus = splitValues(now.selectedClickPlusScoreStr).includes(boardController.clickText)
    if (!isSame && !isPlus) boardController.clickText = ''
  }

  /** Another number of students is on the screen. */
  private regroup(): void {
    const { missionManager, assisting, loading } = this.page
    if (missionManager.assist.currentMissionIsUnMarkedAssistMission()) {
      missionManager.assist.removeUnMarkedAssistMissions()
      void assisting.allowAssistAlert()
    } else {
      missionManager.locationFirstMission()
      void loading.loadCurrentGroupInfo()
    }
  }

  /** Scores that were complete before they could submit themselves. */
  private submitComplete({ step }: MarkingSetting): void {
    const { missionManager, moves } = this.page
    const { score = '', questionScore = '' } = missionManager.getCurrentQuestionItemInfo() ?? {}
    if (canAutoNext(score, step, questionScore)) void moves.submitByItself()
  }
}

/** Common scores, their step and the place of the score box belong to one item, all else to all. */
function sharedValues(setting: MarkingSetting): MarkingSettingValues {
  const { appealCount, appealDirection, appealType, autoSubmit, batchMode } = setting
  const { clickPlusScoreStr, clickSubScoreStr, clickType, defaultScoreValue, defaultValue } =
    setting
  const { picDirenction, selectedClickPlusScoreStr, selectedClickSubScoreStr } = setting
  return {
    appealCount,
    appealDirection,
    appealType,
    autoSubmit,
    batchMode,
    clickPlusScoreStr,
    clickSubScoreStr,
    clickType,
    defaultScoreValue,
    defaultValue,
    picDirenction,
    selectedClickPlusScoreStr,
    selectedClickSubScoreStr,
  }
}
