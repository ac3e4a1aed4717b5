/*
 * Sends the scores of the current group and decides where the teacher goes next. A successful
 * submission leads to the next group, to a check for new missions, or to a question about the
 * chosen score band; a failed one ends in a reset, a reload, an exit or a message. Each move first
 * sets the position in the mission or question manager and then calls the page's loading, which
 * reads that position, so the two steps can't be swapped. Every outcome is tested for its status,
 * and an 'outdated' one changes nothing.
 */
import { ZVToast } from '../../kit/feedback/zv_toast'
import { allScores } from '../manager/mission_groups'
import type { AnswerFlag } from '../manager/mission_submission'
import type { Outcome } from '../manager/outcome'
import { shortScore } from '../models/score_values'
import { isNotPresent, showFailure } from './marking_page_loading'
import type { MarkingPageState } from './marking_page_state'

/** Submitting, and what comes after it: the next students, the next question, or an end. */
export class MarkingPageMoves {
  /**
   * Turns true with the first group that the server accepts, and is not set back in this class.
   */
  hasSubmitted = false
  private readonly page: MarkingPageState
  /**
   * True while the reset alert waits for its answer, so that several loads failing for the same
   * reset ask only once.
   */
  private isResetShown = false

  constructor(page: MarkingPageState) {
    this.page = page
  }

  /**
   * Does nothing until the content is ready. The submitted score is noted before the request,
   * because after a success the current group may already be another one.
   */
  async submitAction(): Promise<void> {
    const { page } = this
    if (!page.markingContentReady) return
    page.noteSubmittedScore()
    const outcome = await page.missionManager.submission.submitMarkingInfo(
      page.boardController,
      this.answerFlag,
    )
    if (outcome.status === 'done') await this.submitNextAxtion()
    if (outcome.status === 'failed') await this.submitFailed(outcome)
  }

  /** Submits complete scores without a tap, unless they would replace saved ones. */
  async submitByItself(): Promise<void> {
    const { questionManager, missionManager } = this.page
    const setting = questionManager.getCurrentSetting()
    // Click marking is left out even when autoSubmit is on; there the teacher has to submit by
    // hand.
    const isWanted = setting?.autoSubmit === true && setting.appealType !== 'click'
    const isSaved = missionManager.getCurrentMissionInfo()?.hasMarked === true
    if (isWanted && !isSaved && missionManager.currentStusAllMarked) await this.submitAction()
  }

  /** The server has the results of the current group. */
  async submitNextAxtion(): Promise<void> {
    const { missionManager } = this.page
    this.hasSubmitted = true
    // Called while the group just sent is still the current one; the index moves only below.
    missionManager.submission.updateMissionInfo()
    // With 3 groups, index 1 is below 2 and moves on to the last group. At index 2 nothing
    // follows: the unfiltered list asks the server for more, a list sifted by score asks the
    // teacher.
    if (missionManager.currentGroupIndex < missionManager.missionGroups.length - 1) {
      await this.nextGroupStu()
    } else if (missionManager.selectedScore === allScores) {
      await this.checkNewMission()
    } else {
      await this.showSiftedMarkingAlert()
    }
  }

  /**
   * Checks no bounds itself. submitNextAxtion compares the index first, and the arrow gets this
   * move only when page.canPassGroup is true.
   */
  async nextGroupStu(): Promise<void> {
    this.page.missionManager.nextGroup()
    await this.page.loading.loadCurrentGroupInfo()
  }

  async lastGroupStu(): Promise<void> {
    this.page.missionManager.lastGroup()
    await this.page.loading.loadCurrentGroupInfo()
  }

  /** The next question group, or the task list when there is none to mark. */
  async nextQuestionAction(): Promise<void> {
    const { questionManager } = this.page
    if (questionManager.hasNextQuestionCanAppeal()) {
      // Adding one is valid only because the check above has found a next group.
      await this.selectQuestion(questionManager.currentGroupIndex + 1)
    } else {
      this.page.backAction()
    }
  }

  async selectQuestion(groupIndex: number): Promise<void> {
    const { questionManager, missionManager, settings, loading } = this.page
    // The missions and the board of the old question are dropped before the index changes, so
    // nothing of them is left when initMissions loads the new one.
    missionManager.resetMissionContext()
    settings.clearWhiteBoard()
    questionManager.selectedQuestionAtIndex(groupIndex)
    await loading.initMissions()
  }

  async stayCurrentMission(): Promise<void> {
    const { page } = this
    const { questionManager, missionManager, loading } = page
    // Answers come back only if the question can be marked and has missions. Otherwise an exam
    // shows its progress view, and the other modes show that nothing waits.
    const canMark = questionManager.getCurrentQuestions()[0]?.canAppeal === true
    if (canMark && missionManager.missions.length > 0) await loading.loadCurrentGroupInfo()
    else if (questionManager.paperType === 'exam') loading.showProgress()
    else page.show('nothing')
  }

  async lockedByOthersAlert(): Promise<void> {
    const { page } = this
    const right = page.questionManager.hasNextQuestionCanAppeal() ? '下一题' : '返回'
    const answer = await page.ask({ message: '剩余任务已被其他教师锁定', left: '留在本题', right })
    // Any answer but these two leaves the page as it is.
    if (answer === 'left') await this.stayCurrentMission()
    if (answer === 'right') await this.nextQuestionAction()
  }

  /** The current question was reset on the server, and all that the screen knows of it is gone. */
  async showResetAlert(): Promise<void> {
    const { page } = this
    const { paperType } = page.questionManager
    if (this.isResetShown) return
    this.isResetShown = true
    // Cleared before the alert opens, so the answers of the reset question are no longer held
    // while the teacher reads it.
    page.missionManager.resetMissionContext()
    page.settings.clearWhiteBoard()
    await page.ask({ message: resetMessages[paperType], right: '确定' })
    this.isResetShown = false
    // An exam always leaves the page. An exception always stays on the reset view, where it can be
    // refreshed, and an arbitration stays only if usable questions remain.
    const canGoOn = paperType !== 'exam' && page.questionManager.hasUsableQuestionData()
    if (canGoOn || paperType === 'exception') page.show('reset')
    else page.backAction()
  }

  private async submitFailed(outcome: Extract<Outcome, { status: 'failed' }>): Promise<void> {
    const { code, message } = outcome
    const { page } = this
    // The order runs from the widest loss to the smallest: the question is gone, the mission was
    // marked by a colleague and the list is loaded again, the arbitration was withdrawn and the
    // page closes. In all other cases the teacher stays on the same answer.
    if (isNotPresent(code)) {
      await this.showResetAlert()
    } else if (code === 'MARKING_MISSION_MARKED') {
      ZVToast.show('任务已被其他教师批阅')
      await page.loading.initMissions()
    } else if (code === 'MARKING_ARBITRATION_REVOKE') {
      await page.ask({ message: '当前仲裁任务已被移除，请重新进入', right: '确定' })
      page.backAction()
    } else {
      const isOver = code === 'MARKING_STATUS_INVALID'
      const reason = isOver ? '考试不在批阅状态' : message
      // An empty message falls back to the general text. The code goes along, since showFailure
      // stays silent for the codes in ignoreToastCode.
      showFailure({ code, message: reason || '提交失败，请稍后再试' })
      // what a keyboard has typed meanwhile is on the keypad only
      page.settings.updateScoreBoardAndColumns()
    }
  }

  private async checkNewMission(): Promise<void> {
    const { loading, missionManager } = this.page
    const outcome = await missionManager.loading.checkNewMission()
    if (outcome.status === 'failed') {
      // The retry repeats only this check. The scores are already saved by now and are not sent
      // again.
      loading.handleFailure(outcome, () => void this.checkNewMission())
    }
    if (outcome.status !== 'done') return
    if (outcome.value) await loading.loadCurrentGroupInfo()
    else await this.finishQuestion()
  }

  /** Nothing is left of the question. In an exam, colleagues may still have some of it. */
  private async finishQuestion(): Promise<void> {
    const { questionManager, missionManager, assisting } = this.page
    if (questionManager.paperType === 'exam') {
      // Refreshes the question first, because the assist flag is read from it below. If the
      // refresh fails, the flag already known decides; only an outdated reply stops here.
      const detail = questionManager.updateCurrentSingleQuestionInfo()
      const outcome = await missionManager.activity.load(detail)
      if (outcome.status === 'outdated') return
    }
    if (questionManager.getCurrentQuestions()[0]?.assist) await assisting.allowAssistAlert()
    else await assisting.notAllowAssistAlert()
  }

  /** The last student whose answer has a certain score was marked again. */
  private async showSiftedMarkingAlert(): Promise<void> {
    // With students left in the band, the teacher may cancel and start again at its first mission.
    // With none left, cancelling is not offered, and confirming continues with the unmarked or
    // last one.
    const { page } = this
    const { missionManager } = page
    const hasMore = missionManager.records.getSiftedMissionsAryCount() > 0
    const score = shortScore(missionManager.selectedScore)
    const state = hasMore ? `当前为${score}分段最后一位学生` : '该分段已无学生'
    const answer = await page.ask({
      message: `${state}，确定后将切换至本题待批阅或最后一题`,
      left: hasMore ? '取消' : undefined,
      right: '确定',
    })
    if (answer === 'left') missionManager.locationFirstMission()
    if (answer === 'right') missionManager.records.continueMarking()
    // Both answers have moved the position, so the group must be loaded; without an answer neither
    // happens.
    if (answer) await page.loading.loadCurrentGroupInfo()
  }

  /**
   * If both tools are selected, 'right' wins. An empty flag means that neither is.
   */
  private get answerFlag(): AnswerFlag {
    const { uiNotify } = this.page
    if (uiNotify.isToolSelected('right')) return 'EXCELLENT'
    return uiNotify.isToolSelected('wrong') ? 'TYPICAL_MISTAKE' : ''
  }
}

/**
 * Keyed by paper type, so a new type needs its own text here.
 */
const resetMessages = {
  exam: '当前题目已重置,任务将重新分配，请重新进入',
  arbitration: '当前题目已重置，仲裁清0，请先处理其他题目待仲裁的任务',
  exception: '当前题目已重置，问题卷清0，请先处理其他题目的问题卷',
}
