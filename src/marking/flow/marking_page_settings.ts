import type { ZVBoardController } from '../../whiteboard/zv_board_controller'
import { canAutoNext } from '../controls/scores/can_auto_next'
import { splitValues } from '../controls/scores/score_values'
import type { MissionAnswers } from '../manager/mission_answers'
import type { MissionList } from '../manager/mission_list'
import type { QuestionManager } from '../manager/question_manager'
import { MarkingSetting, type MarkingSettingValues } from '../models/marking_setting'
import type { MarkingSettingQuestion } from '../settings/marking_setting_view_state'
import type { MarkingDisplay } from './marking_display'
import type { MarkingOutcome } from './marking_outcome'

interface Needs {
  questions: QuestionManager
  list: MissionList
  answers: MissionAnswers
  board: ZVBoardController
  display: MarkingDisplay
}

/** What the settings of the scoring item under work do to the screen and to the answers on it. */
export class MarkingPageSettings {
  private readonly needs: Needs

  constructor(needs: Needs) {
    this.needs = needs
  }

  /** A batch is marked with numbers; click marks of a new answer begin with a score. */
  updateCurrentSetting(): void {
    const { questions, list, answers } = this.needs
    const setting = answers.shownSetting
    const isMarked = list.getCurrentMissionInfo()?.hasMarked === true
    if (questions.isBatchMode()) {
      questions.changeAllItemSetting({ appealType: 'score' })
    } else if (!isMarked && setting?.appealType === 'click') {
      answers.startClickScores(setting.clickType)
    }
  }

  /** What the settings sheet depends on. Undefined: there is nothing to set. */
  get sheetQuestion(): MarkingSettingQuestion | undefined {
    const { questions, list } = this.needs
    const item = questions.getCurrentQuestionItem()
    return (
      item && {
        paperType: questions.paperType,
        fullScore: item.score,
        appointScores: item.appointScores,
        isFill: questions.currentQuestionIsFill(),
        isGroup: questions.getCurrentQuestions().length > 1,
        canClickMarking: questions.currentQuestionCanClickMarking(),
        doubleMarking: questions.getCurrentQuestionInfo()?.record.doubleMarking === true,
        hasMarked: list.getCurrentMissionInfo()?.hasMarked === true,
      }
    )
  }

  /** Another number of students is to be on the screen. */
  isOtherLayout({ batchMode, appealCount }: MarkingSetting): boolean {
    const current = this.needs.questions.getCurrentSetting()
    return batchMode !== current?.batchMode || appealCount !== current.appealCount
  }

  /** The settings sheet was confirmed. */
  changeCurrentSetting(edited: MarkingSetting): MarkingOutcome {
    const { questions, answers } = this.needs
    const current = questions.getCurrentSetting()
    const shown = answers.shownSetting
    if (!current || !shown) return undefined
    const before = MarkingSetting.newSettingFromSetting(shown)
    const isOtherLayout = this.isOtherLayout(edited)
    // the way in which a saved result was marked is the question's only when it was chosen
    const isSameWay =
      edited.appealType === before.appealType && edited.clickType === before.clickType
    const isKept = isSameWay && edited.batchMode === '0'
    const { appealType, clickType } = isKept ? current : edited
    if (isOtherWay(current, { appealType, clickType })) answers.clearOtherScores()
    questions.replaceSetting(edited)
    questions.changeAllItemSetting({ ...sharedValues(edited), appealType, clickType })
    this.needs.display.applyAfterSheet()
    this.needs.board.setAppendType(edited.picDirenction)
    this.changeMarkingType(before, edited)
    this.checkClickScore(before, edited)
    const isSameDefault =
      edited.defaultValue === before.defaultValue &&
      edited.defaultScoreValue === before.defaultScoreValue
    if (!isSameDefault) answers.applyDefaultScore()
    if (isOtherLayout) return this.regroup()
    return edited.autoSubmit && !before.autoSubmit ? this.checkComplete(edited) : undefined
  }

  /** Click marks make up the score: they begin anew, and go when scores are given in another way. */
  private changeMarkingType(before: MarkingSetting, now: MarkingSetting): void {
    const { questions, answers, board } = this.needs
    if (!isOtherWay(before, now)) return
    if (before.appealType === 'click') {
      board.clearAllClickTrace()
      board.clickText = ''
    }
    for (const answer of answers.currentStuQuestionInfos) answer.forgetOwnWay()
    if (now.appealType === 'click') {
      answers.startClickScores(now.clickType, false)
    } else if (before.appealType === 'click') {
      answers.updateAllItemScoreWithScore()
      questions.jumpToFirstItem()
    }
  }

  /** Other click values are on offer: a chosen deduction must be chosen again in any case. */
  private checkClickScore(before: MarkingSetting, now: MarkingSetting): void {
    const { board } = this.needs
    const isSame =
      now.selectedClickPlusScoreStr === before.selectedClickPlusScoreStr &&
      now.selectedClickSubScoreStr === before.selectedClickSubScoreStr
    const isPlus = splitValues(now.selectedClickPlusScoreStr).includes(board.clickText)
    if (!isSame && !isPlus) board.clickText = ''
  }

  /** Another number of students is on the screen. */
  private regroup(): MarkingOutcome {
    const { list } = this.needs
    if (list.currentMissionIsUnMarkedAssistMission()) {
      list.removeUnMarkedAssistMissions()
      return 'helpWanted'
    }
    list.locationFirstMission()
    return 'groupChosen'
  }

  /** Scores that were complete before they could submit themselves. */
  private checkComplete({ step }: MarkingSetting): MarkingOutcome {
    const { score = '', questionScore = '' } = this.needs.answers.getCurrentQuestionItemInfo() ?? {}
    return canAutoNext(score, step, questionScore) ? 'scoresComplete' : undefined
  }
}

type Way = Pick<MarkingSetting, 'appealType' | 'clickType'>

/** What is given as right or wrong is a score as any other; click marks make up their own. */
function isOtherWay(before: Way, now: Way): boolean {
  const [wasClick, isClick] = [before, now].map(({ appealType }) => appealType === 'click')
  return wasClick !== isClick || (isClick === true && now.clickType !== before.clickType)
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
