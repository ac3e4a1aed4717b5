/*
 * Words the questions and notices of the exam marking screen and turns the pressed button into an
 * outcome for the flow. The texts depend on the paper type and on whether another question group
 * follows, both read from the question manager at the moment of asking. Showing and ending an
 * alert is left to the base class and its signal.
 */
import { ZVConfirm } from '../../kit/alerts/zv_confirm'
import { shortScore } from '../controls/scores/score_values'
import type { QuestionManager } from '../manager/question_manager'
import { MarkingAlerts } from './marking_alerts'
import type { MarkingOutcome } from './marking_outcome'

const finished = {
  exam: '您本题任务量已完成',
  arbitration: '本题仲裁任务已处理完成',
  exception: '本题问题卷已处理完成',
}

const resetMessages = {
  exam: '当前题目已重置,任务将重新分配，请重新进入',
  arbitration: '当前题目已重置，仲裁清0，请先处理其他题目待仲裁的任务',
  exception: '当前题目已重置，问题卷清0，请先处理其他题目的问题卷',
}

interface Needs {
  questions: QuestionManager
}

/** What the screen of an exam asks the teacher. */
export class MarkingPageAlerts extends MarkingAlerts {
  private isResetShown = false
  private readonly needs: Needs

  constructor(needs: Needs) {
    super()
    this.needs = needs
  }

  notAllowAssistAlert(): Promise<MarkingOutcome> {
    return this.askWayOn(finished[this.needs.questions.paperType])
  }

  lockedByOthersAlert(): Promise<MarkingOutcome> {
    const right = this.hasNextQuestion ? '下一题' : '返回'
    const question = { message: '剩余任务已被其他教师锁定', left: '留在本题', right }
    return this.choose(question, 'stayWanted', 'nextQuestionWanted')
  }

  /** The last student whose answer has this score was marked again. */
  showSiftedMarkingAlert(score: string, hasMore: boolean): Promise<'band' | 'all' | undefined> {
    // With a score that others still have, the left button cancels and gives 'band'; without more
    // there is no left title, and confirming gives 'all'.
    const state = hasMore ? `当前为${shortScore(score)}分段最后一位学生` : '该分段已无学生'
    const message = `${state}，确定后将切换至本题待批阅或最后一题`
    return this.choose({ message, left: hasMore ? '取消' : undefined }, 'band', 'all')
  }

  /** Said once, however many requests have found it out. */
  async showResetAlert(): Promise<MarkingOutcome> {
    const { questions } = this.needs
    const { paperType } = questions
    if (this.isResetShown) return undefined
    // Set before the wait, so a second caller meanwhile gets undefined and only the first one's
    // outcome moves the flow.
    this.isResetShown = true
    await ZVConfirm.tell({ message: resetMessages[paperType], signal: this.signal })
    this.isResetShown = false
    // An exam is left in every case and an exception paper stays in every case; arbitration stays
    // only while usable questions remain.
    const canGoOn = paperType !== 'exam' && questions.hasUsableQuestionData()
    return canGoOn || paperType === 'exception' ? 'resetAccepted' : 'leaveWanted'
  }

  async showRevokedAlert(): Promise<MarkingOutcome> {
    await ZVConfirm.tell({ message: '当前仲裁任务已被移除，请重新进入', signal: this.signal })
    return 'leaveWanted'
  }

  /** "重阅" */
  showResetMarkAlert(): Promise<boolean> {
    return this.askToClear('确定后，清空当前学生的所有批阅痕迹并重新批阅')
  }

  protected get hasNextQuestion(): boolean {
    // A negative index means that no group follows, and the buttons then lead back to the list.
    return this.needs.questions.nextGroupIndex >= 0
  }
}
