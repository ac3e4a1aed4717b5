import type { QorId } from '../../json/qor_json'
import { kind } from '../../json/qor_model'
import { ask, done, type QorAnswer } from '../../net/ask'
import { ExamMarkingNet } from '../../net/exam_marking_net'
import type { StuAnswers, StuQuestionInfo } from '../models/stu_question_info'
import { clickInfoOf, type MarkedBoard, uploadDraw, uploadKeptStrokes } from './marked_board'
import { refusal } from './marking_activity'
import { type MarkingEntry, markingEntry, submissionBody } from './marking_entry'
import type { MissionAnswers } from './mission_answers'
import type { QuestionManager } from './question_manager'

type Shown = Pick<
  MissionAnswers,
  'currentStuQuestionInfos' | 'currentStusAllMarked' | 'isMarked' | 'isReported' | 'shownSetting'
>

/** Sends what the teacher gave the answers on the screen. */
export class MissionSubmission {
  /** What the last submit has changed on the server: nothing that stayed as it was. */
  savedIds: readonly QorId[] = []
  private readonly questions: QuestionManager
  private readonly shown: Shown

  constructor(questions: QuestionManager, shown: Shown) {
    this.questions = questions
    this.shown = shown
  }

  /** A failure changes nothing on the screen, and its message is for the teacher. */
  async send(board: MarkedBoard): Promise<QorAnswer> {
    this.savedIds = []
    const { currentStuQuestionInfos: all, currentStusAllMarked } = this.shown
    const isBatch = this.questions.isBatchMode()
    // one that came as a problem paper stays as it is, and so does what nobody has changed in a list
    const isDue = (answer: StuQuestionInfo) =>
      !this.shown.isReported(answer) &&
      !(isBatch && this.shown.isMarked(answer) && answer.isAsItCame)
    const answers = all.filter((answer) => answer.messageLabel || isDue(answer))
    const isSeen = isBatch || board.pictureState === 'shown'
    const isValid = answers.every(({ isWithinFullScore }) => isWithinFullScore)
    if (!isSeen || !currentStusAllMarked || !isValid) return refusal('提交失败，请检查批阅结果')
    if (answers.length === 0)
      return isBatch || !board.hasNewStrokes ? done(undefined) : refusal('部分学生暂未打分')
    return isBatch ? this.saveBatch(answers) : this.saveBoard(answers, board)
  }

  /** The board is not on the screen: each answer keeps its own strokes. */
  private async saveBatch(answers: StuAnswers): Promise<QorAnswer> {
    const marked = answers.filter(({ messageLabel }) => !messageLabel)
    const urls = await Promise.all(marked.map(uploadKeptStrokes))
    if (urls.includes(undefined)) return refusal('上传失败,请稍后再试')
    const entries = marked.map((answer, at) => ({
      ...markingEntry(answer),
      markingDataUrl: urls[at] ?? '',
    }))
    return this.save(answers, entries)
  }

  private async saveBoard(answers: StuAnswers, board: MarkedBoard): Promise<QorAnswer> {
    const marked = answers.filter(({ messageLabel }) => !messageLabel)
    const [first] = marked
    const setting = this.shown.shownSetting
    // the marks on the board can't be told apart by question
    const isClicked = setting?.appealType === 'click' && marked.length === 1
    const clicks = first && isClicked ? clickInfoOf(board, first, setting.clickType) : {}
    if (clicks === 'wrong') return refusal('点击打分结果异常，请点击重阅按钮重新批阅')
    const answerFlag = first?.canBeFlagged ? first.stuAnswerFlag : ''
    const entries = marked.map((answer) => {
      const stuQuestionTag = { stuQuestionId: answer.record.stuQuestionId, answerFlag }
      return { ...markingEntry(answer), stuQuestionTag, ...clicks }
    })
    const markingDataUrl = first ? await uploadDraw(board, first) : ''
    if (markingDataUrl === undefined) return refusal('上传失败,请稍后再试')
    return this.save(
      answers,
      entries.map((entry) => ({ ...entry, markingDataUrl })),
    )
  }

  private async save(answers: StuAnswers, entries: MarkingEntry[]): Promise<QorAnswer> {
    const { paper, paperType } = this.questions
    const results = submissionBody(paperType, answers, entries)
    const sender = ExamMarkingNet.submitMarkingInfo(paper, results, paperType)
    const reply = await ask(sender, kind.nothing)
    const isUnknown = reply.status === 'failed' && reply.isUnknown
    if (isUnknown) for (const answer of answers) answer.forgetSaved()
    if (reply.status === 'done')
      this.savedIds = answers.map(({ markingMissionDetailId }) => markingMissionDetailId)
    return reply
  }
}
