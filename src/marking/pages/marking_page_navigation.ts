/*
 * Turns taps on the top bar, the choices made in its sheets and the refresh button into calls on
 * the managers. didClickNavBtns sorts the titles: going back and choosing a question work at any
 * time, the others only with answers on the screen. Methods that change the position do so in a
 * manager first and then let the page's loading fetch what is current. Requests made here run
 * through missionManager.activity, and their outcome decides between a sheet, a message and the
 * reset alert.
 */
import { MarkingUtils } from '../../common/media/marking_utils'
import { ZVToast } from '../../kit/feedback/zv_toast'
import { ExamMarkingNet } from '../../net/exam_marking_net'
import type { MissionInfo } from '../manager/mission_info'
import { splitImageUrls, StuQuestionInfo } from '../manager/stu_question_info'
import type { MarkingNavTitle } from '../controls/marking_nav_bar'
import { isNotPresent, showFailure } from './marking_page_loading'
import {
  showErrorPaperView,
  showPictures,
  showQuestionPicker,
  showRecords,
  showSchedule,
  showSettingView,
  showSheetOfStudent,
  showSwapPic,
} from './marking_page_panels'
import type { MarkingPageState } from './marking_page_state'

/** What the buttons of the top bar do, and the sheets that they open. */
export class MarkingPageNavigation {
  private readonly page: MarkingPageState

  constructor(page: MarkingPageState) {
    this.page = page
  }

  didClickNavBtns(title: MarkingNavTitle): void {
    const { page } = this
    if (title === '返回') page.backAction()
    else if (title === '选题') void this.openQuestions()
    // all others are about the answers on the screen
    else if (page.markingContentReady) this.answerActions[title]()
  }

  /**
   * The record type makes the compiler ask for an entry for each new title. The entries are arrow
   * functions that read this.page only when tapped, so it does not matter that the constructor
   * sets it after this field.
   */
  private readonly answerActions: Record<Exclude<MarkingNavTitle, '返回' | '选题'>, () => void> = {
    继续批阅: () => void this.continueMarking(),
    重阅: () => void this.showResetMarkAlert(),
    问题卷: () => this.openErrorPaper(),
    进度: () => showSchedule(this.page),
    记录: () => showRecords(this.page),
    // Without a current answer the tap does nothing.
    原卷: () => {
      const answer = this.page.missionManager.getCurrentQuestionInfo()
      if (answer) showSheetOfStudent(answer)
    },
    打分板: () => {
      const { uiNotify } = this.page
      uiNotify.change({ scoreBoardShow: !uiNotify.scoreBoardShow })
    },
    设置: () => showSettingView(this.page),
  }

  // Another question, another student

  async selectMission(mission: MissionInfo, score: string): Promise<void> {
    const { missionManager, loading } = this.page
    // The manager moves to the chosen mission and tells whether its answers must be loaded. On
    // false the screen stays as it is.
    const isToLoad = missionManager.records.missionListViewDidSelectedMission(mission, score)
    if (isToLoad) await loading.loadCurrentGroupInfo()
  }

  async continueMarking(): Promise<void> {
    const { missionManager, loading } = this.page
    missionManager.records.continueMarking()
    await loading.loadCurrentGroupInfo()
  }

  /** The counts of the questions have changed since. */
  private async openQuestions(): Promise<void> {
    const { page } = this
    const { questionManager, missionManager } = page
    // A tap during another load is ignored, so the two don't compete.
    if (missionManager.activity.status !== 'none') return
    const [question] = questionManager.getCurrentQuestions()
    const load = questionManager.loadDataFromAPI(question?.questionId)
    const outcome = await missionManager.activity.load(load)
    // The picker opens only after the reply, so that it shows the new counts. If the question has
    // vanished meanwhile, the reset alert takes its place.
    if (outcome.status === 'done') showQuestionPicker(page)
    if (outcome.status === 'failed' && isNotPresent(outcome.code)) await page.moves.showResetAlert()
  }

  // The answers on the screen

  private async showResetMarkAlert(): Promise<void> {
    const { page } = this
    const answer = await page.ask({
      message: '确定后，清空当前学生的所有批阅痕迹并重新批阅',
      left: '不清空',
      right: '清空',
    })
    if (answer !== 'right') return
    // The managers are emptied first and the views follow. Board, keypad and columns are updated
    // from that state, so updating them earlier would show the old marks again.
    page.questionManager.jumpToFistItem()
    page.missionManager.resetAllItemsScore()
    page.uiNotify.clearAnswerFlag()
    page.settings.updateWhiteBoardData()
    page.settings.updateScoreBoardAndColumns()
  }

  /** Somebody must be there to decide about the problem paper. */
  private openErrorPaper(): void {
    const { page } = this
    const { questionManager, paperStatus } = page
    // Until the paper status has arrived, nobody counts as a leader.
    const led = paperStatus?.ledQuestionIds ?? []
    // One subject leader or reviewer is enough for any question. Otherwise every question of the
    // group needs its own leader: for questions 5 and 6, a led list with only 5 is not enough.
    const hasLeader =
      paperStatus?.hasSubjectLeader === true ||
      paperStatus?.hasReviewer === true ||
      questionManager.getCurrentQuestionids().every((id) => led.includes(id))
    // Tested before the leaders, since grouped blanks are refused in arbitration whoever leads the
    // question.
    if (questionManager.paperType === 'arbitration' && questionManager.currentQuestionIsFill()) {
      ZVToast.show('仲裁流程暂不支持按组填空题提交问题卷')
    } else if (hasLeader) {
      showErrorPaperView(page)
    } else {
      ZVToast.show('本题未设置学科组长或题组长')
    }
  }

  /** The answer with what lies around it on the scanned sheet. */
  showSurroundings(): void {
    // Takes the first student of the group only, and opens nothing if there is no picture. Each
    // address is changed to that of the original image.
    const [answer] = this.page.missionManager.currentStuQuestionInfos
    const urls = splitImageUrls(answer?.stuAnswerImgUrl ?? '')
    if (urls.length > 0) showPictures(urls.map((url) => MarkingUtils.getOriginImgUrlInExam(url)))
  }

  async swapPicAction(): Promise<void> {
    const { page } = this
    const { questionManager, missionManager } = page
    // Read before the request and passed on afterwards, so the sheet belongs to the student whose
    // pictures were asked for.
    const answer = missionManager.getCurrentQuestionInfo()
    if (!answer) return
    // Asks for all questions of this student on the paper, as the right picture may lie with
    // another one.
    const all = ExamMarkingNet.getStuQuestionList(
      questionManager.paperId,
      answer.stuUserId,
      (map) => new StuQuestionInfo(map),
    )
    const outcome = await missionManager.activity.load(all)
    if (outcome.status === 'done') showSwapPic(page, answer, outcome.value)
    if (outcome.status === 'failed') showFailure(outcome)
  }

  // The view that says that nothing waits

  async refreshAction(): Promise<void> {
    const { page } = this
    const { questionManager, missionManager, loading } = page
    // After a reset, or without usable questions, the question list must be fetched first;
    // checking for missions would still ask about the old question.
    if (page.view === 'reset' || !questionManager.hasUsableQuestionData()) {
      await this.refreshTaskResetQuestions()
      return
    }
    const outcome = await missionManager.loading.checkNewMission()
    if (outcome.status === 'outdated') return
    // Work locked by colleagues counts as nothing waiting and gets the short message. Through
    // handleFailure the same code would open the alert about locked tasks.
    const isEmpty =
      outcome.status === 'done' ? !outcome.value : outcome.code === 'MISSION_LOCKED_BY_OTHERS'
    if (isEmpty) this.sayNothingWaits()
    else if (outcome.status === 'done') await loading.loadCurrentGroupInfo()
    else loading.handleFailure(outcome, () => void this.refreshAction())
  }

  /** The question was reset. Its new work belongs to a question with the same number. */
  private async refreshTaskResetQuestions(): Promise<void> {
    const { questionManager, missionManager, loading, moves } = this.page
    // The names are read before the refresh, while the old list is still there to give them.
    const names = questionManager.getCurrentQuestionSeqNames()
    // An exception list may be empty before the refresh, so there is no name to search for. Then
    // any usable question in the new list counts as found.
    const allowFallback = questionManager.paperType === 'exception' && names.length === 0
    const load = questionManager.refreshQuestionListBySeqNames(names, allowFallback)
    const outcome = await missionManager.activity.load(load)
    if (outcome.status === 'failed') {
      if (isNotPresent(outcome.code)) await moves.showResetAlert()
      else ZVToast.show('批阅数据加载失败，请稍后重试')
    }
    if (outcome.status !== 'done') return
    // Names that are known but not found again give false, even if other questions have work; the
    // teacher is then told that nothing waits.
    const isFound = outcome.value || (allowFallback && questionManager.hasUsableQuestionData())
    if (isFound) await loading.initMissions()
    else this.sayNothingWaits()
  }

  private sayNothingWaits(): void {
    const isException = this.page.questionManager.paperType === 'exception'
    ZVToast.show(`暂无${isException ? '问题卷' : '仲裁任务'}`)
  }
}
