import { ZVToast } from '../../kit/feedback/zv_toast'
import { isNotPresent, showFailure } from './marking_page_loading'
import type { MarkingPageState } from './marking_page_state'

const finished = {
  exam: '您本题任务量已完成',
  arbitration: '本题仲裁任务已处理完成',
  exception: '本题问题卷已处理完成',
}

/** The ways on for a teacher who has finished a question, among them helping others with it. */
export class MarkingPageAssist {
  private readonly page: MarkingPageState

  constructor(page: MarkingPageState) {
    this.page = page
  }

  async notAllowAssistAlert(): Promise<void> {
    const { page } = this
    const hasNext = page.questionManager.hasNextQuestionCanAppeal()
    const answer = await page.ask({
      message: `${finished[page.questionManager.paperType]}，是否${hasNext ? '切换到下一题' : '返回任务列表'}`,
      left: '留在本题',
      right: hasNext ? '下一题' : '返回列表',
    })
    if (answer === 'left') await page.moves.stayCurrentMission()
    if (answer === 'right') await page.moves.nextQuestionAction()
  }

  /** "协助批阅": the teacher has already agreed. */
  async assistAction(): Promise<void> {
    this.page.questionManager.showedAssistAlert()
    await this.allowAssistAlert()
  }

  /** Asks the server for students to help with, and the teacher, once for each question. */
  async allowAssistAlert(): Promise<void> {
    const { page } = this
    const { questionManager, missionManager } = page
    const outcome = await missionManager.assist.loadAssistStuQuestionInfo()
    if (outcome.status === 'failed' && page.view === 'progress' && !isNotPresent(outcome.code)) {
      // the button that asked is still there
      showFailure(outcome)
    } else if (outcome.status === 'failed') {
      page.loading.handleFailure(outcome, () => void this.allowAssistAlert())
    }
    if (outcome.status !== 'done') return
    if (outcome.value.length > 0) {
      if (!questionManager.assistAlertShown && !(await this.isWilling())) return
      missionManager.assist.startAssistMarking(outcome.value)
      await page.loading.loadCurrentGroupInfo()
    } else if (missionManager.missions.length > 0) {
      await this.notAllowAssistAlert()
    } else {
      ZVToast.show('本题已无可协助批阅的任务，可选择其他题目批阅或协助')
      page.loading.showProgress()
    }
  }

  /** "修改已阅得分" */
  async modifyMarkedAction(): Promise<void> {
    const { missionManager, loading } = this.page
    missionManager.jumpToFirstMarkedMission()
    await loading.loadCurrentGroupInfo()
  }

  /** Who would rather go on to the next question goes there. */
  private async isWilling(): Promise<boolean> {
    const { page } = this
    const hasNext = page.questionManager.hasNextQuestionCanAppeal()
    page.questionManager.showedAssistAlert()
    const answer = await page.ask({
      message: `您本题任务量已完成，继续批阅本题或${hasNext ? '切换到下一题' : '返回任务列表'}`,
      left: '继续',
      right: hasNext ? '下一题' : '返回列表',
    })
    if (answer === 'right') await page.moves.nextQuestionAction()
    return answer === 'left'
  }
}
