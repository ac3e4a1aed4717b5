import { when } from 'mobx'
import type { QorJsonMap } from '../../json/qor_json'
import { ExamMarkingNet, type ExamMarkingReply } from '../../net/exam_marking_net'
import { clickInfoOf, type MarkedBoard, uploadDraw } from './marked_board'
import { markingEntry, submissionBody } from './marking_entry'
import type { StuAnswers } from './marking_requests'
import type { MissionManager } from './mission_manager'
import type { Outcome } from './outcome'
import { sumScores } from './score_text'

export type AnswerFlag = 'EXCELLENT' | 'TYPICAL_MISTAKE' | ''

/** Sends what the teacher gave the answers on the screen. */
export class MissionSubmission {
  private readonly missions: MissionManager

  constructor(missions: MissionManager) {
    this.missions = missions
  }

  /**
   * Sends once, however often it is called. A failure changes nothing on the screen, and its message
   * is for the teacher.
   */
  submitMarkingInfo(board: MarkedBoard, answerFlag: AnswerFlag): Promise<Outcome> {
    return this.missions.activity.submit(() => this.send(board, answerFlag))
  }

  /** The server has accepted the results: the missions and the question's counts follow. */
  updateMissionInfo(): void {
    const { missions } = this
    const unmarked = missions.getCurrentGroup().filter(({ hasMarked }) => !hasMarked)
    for (const mission of missions.getCurrentGroup()) {
      const answers = missions.answersOf(mission)
      if (answers.length > 0) mission.save(sumScores(answers.map(({ totalScore }) => totalScore)))
    }
    missions.forgetShownAnswers()
    const saved = unmarked.filter(({ hasMarked }) => hasMarked).length
    for (const question of missions.manager.getCurrentQuestions()) question.countMarked(saved)
  }

  private async send(board: MarkedBoard, answerFlag: AnswerFlag): Promise<ExamMarkingReply> {
    const { missions } = this
    const isBatch = missions.manager.isBatchMode()
    const answers = missions.currentStuQuestionInfos
    if (!isBatch) await when(() => board.loadState !== 'loading')
    // the board may have gone on to another student
    const isShown = answers === missions.currentStuQuestionInfos
    const isValid = answers.every(({ isWithinFullScore }) => isWithinFullScore)
    if (!isShown || !missions.currentStusAllMarked || !isValid) {
      return refusal('提交失败，请检查批阅结果')
    }
    return isBatch ? this.saveBatch(answers) : this.saveBoard(answers, board, answerFlag)
  }

  /** The board is not on the screen: each answer keeps its own strokes. */
  private async saveBatch(all: StuAnswers): Promise<ExamMarkingReply> {
    // one that came as a problem paper stays as it is
    const answers = all.filter((answer) => answer.messageLabel || !this.missions.isReported(answer))
    if (answers.length === 0) return { status: 'done', value: undefined }
    const marked = answers.filter(({ messageLabel }) => !messageLabel)
    const entries = marked.map((answer) => {
      return { ...markingEntry(answer), markingDataUrl: answer.tchMarkingDataUrl }
    })
    return this.save(answers, entries)
  }

  private async saveBoard(
    answers: StuAnswers,
    board: MarkedBoard,
    answerFlag: AnswerFlag,
  ): Promise<ExamMarkingReply> {
    const [first] = answers
    const setting = this.missions.manager.getCurrentSetting()
    // the marks on the board can't be told apart by question
    const isClicked = setting?.appealType === 'click' && answers.length === 1
    const clicks = first && isClicked ? clickInfoOf(board, first, setting.clickType) : {}
    if (clicks === 'wrong') return refusal('点击打分结果异常，请点击重阅按钮重新批阅')
    const entries = answers.map((answer) => {
      const stuQuestionTag = { stuQuestionId: answer.stuQuestionId, answerFlag }
      return { ...markingEntry(answer), stuQuestionTag, ...clicks }
    })
    const markingDataUrl = first && (await uploadDraw(board, first))
    if (markingDataUrl === undefined) return refusal('上传失败,请稍后再试')
    return this.save(
      answers,
      entries.map((entry) => ({ ...entry, markingDataUrl })),
    )
  }

  private save(answers: StuAnswers, entries: QorJsonMap[]): Promise<ExamMarkingReply> {
    const { manager } = this.missions
    const body = submissionBody(manager, answers, entries)
    return ExamMarkingNet.submitMarkingInfo(body, manager.paperType)
  }
}

function refusal(message: string): ExamMarkingReply {
  return { status: 'failed', code: '', message }
}
