import { ZVToast } from '../../kit/feedback/zv_toast'
import { ExamMarkingNet } from '../../net/exam_marking_net'
import { ZVNetConfig } from '../../net/zv_net_config'
import type { Outcome } from '../manager/outcome'
import type { MarkingPageState } from './marking_page_state'
import { readPaperStatus } from './marking_paper_status'

type Failure = Pick<Extract<Outcome, { status: 'failed' }>, 'code' | 'message'>

/** The way from the paper's questions to the answers on the screen. */
export class MarkingPageLoading {
  private readonly page: MarkingPageState
  /** A colleague has marked the last answer that was asked for. The missions were loaded again. */
  private wasTakenOver = false

  constructor(page: MarkingPageState) {
    this.page = page
  }

  async start(): Promise<void> {
    const { page } = this
    const { questionManager, missionManager, entry } = page
    const outcome = await missionManager.activity.load(this.requestPaper())
    if (outcome.status === 'outdated') return
    const hasQuestions = outcome.status === 'done' && questionManager.hasUsableQuestionData()
    const isReset =
      questionManager.shouldTreatInitialNoTaskAsReset(entry.entry_pending_count ?? 0) ||
      (questionManager.paperType === 'exception' && !hasQuestions)
    if (outcome.status === 'done' && isReset) await page.moves.showResetAlert()
    else if (hasQuestions) await this.initMissions()
    else page.fail(() => void this.start())
  }

  /** The current question has changed: its missions, and the first answers to mark. */
  async initMissions(): Promise<void> {
    const { page } = this
    const { questionManager, missionManager } = page
    const isExam = questionManager.paperType === 'exam'
    page.settings.applyDirection()
    if (!isExam && !questionManager.getCurrentQuestions()[0]?.canAppeal) {
      await page.assisting.notAllowAssistAlert()
      return
    }
    const isAllDone = questionManager.questionList.every(
      ({ markedCount, totalUnMarkedCount }) => markedCount === 0 && totalUnMarkedCount === 0,
    )
    if (isExam && isAllDone) ZVToast.show('你分配到的所有试题均已批阅完毕')
    const outcome = await missionManager.loading.initManagerWith()
    if (outcome.status === 'failed') this.handleFailure(outcome, () => void this.initMissions())
    if (outcome.status !== 'done') return
    if (isExam && missionManager.missionsAllMarked()) this.showProgress()
    else await this.loadCurrentGroupInfo()
  }

  /** Puts the answers of the mission manager's current group on the screen. */
  async loadCurrentGroupInfo(): Promise<void> {
    const { page } = this
    page.settings.keepBoard()
    const outcome = await page.missionManager.loading.loadCurrentGroupStuQuestionDetail()
    if (outcome.status === 'failed') {
      this.handleFailure(outcome, () => void this.loadCurrentGroupInfo())
    }
    if (outcome.status !== 'done') return
    this.wasTakenOver = false
    page.settings.showGroup()
    page.show('answers')
  }

  /** What the teacher hears when there is nothing to load, or it could not be loaded. */
  handleFailure({ code, message }: Failure, retry: () => void): void {
    const { page } = this
    if (isNotPresent(code)) {
      void page.moves.showResetAlert()
    } else if (code === 'MARKING_MISSION_ASSISTED' && !this.wasTakenOver) {
      this.wasTakenOver = true
      void this.initMissions()
    } else if (code === 'MISSION_LOCKED_BY_OTHERS') {
      void page.moves.lockedByOthersAlert()
    } else if (message === '仲裁任务不存在') {
      page.show('nothing')
    } else {
      showFailure({ code, message })
      page.fail(retry)
    }
  }

  private requestPaper(): Promise<Outcome> {
    const { page } = this
    const { exam_paper_id, paper_type = 'exam', class_id } = page.entry
    const status = ExamMarkingNet.getExampaperStatus(exam_paper_id, readPaperStatus)
    const questions = page.questionManager.initManagerWithPaperid(
      exam_paper_id,
      paper_type,
      class_id,
    )
    return status.then((reply) => {
      if (reply.status === 'failed') return reply
      page.setPaperStatus(reply.value)
      return questions
    })
  }

  /** Nothing of the teacher's own is left to mark. */
  showProgress(): void {
    const { page } = this
    const { missions } = page.missionManager
    const canAssist = page.questionManager.getCurrentQuestions()[0]?.assist === true
    const hasMarked = missions.length > 0
    page.uiNotify.showAssistView(progressMessage(hasMarked, canAssist), hasMarked, canAssist)
    page.show('progress')
  }
}

function progressMessage(hasMarked: boolean, canAssist: boolean): string {
  if (!canAssist) return '暂无分配给你的阅卷任务，可选择其他题目批阅'
  const state = hasMarked ? '本题批阅任务已完成' : '暂无分配给你的阅卷任务'
  return `${state}，可协助批阅本题或选择其他题目批阅`
}

/** The questions were reset, and their missions are gone. */
export function isNotPresent(code: string): boolean {
  return code === 'MARKING_MISSION_NOT_PRESENT' || code === 'MARKING_QUESTION_NOT_PRESENT'
}

/** Tells the server's message, unless it is about the login: an alert says that. */
export function showFailure({ code, message }: Failure): void {
  if (!ZVNetConfig.instance.ignoreToastCode.includes(code)) ZVToast.show(message)
}
