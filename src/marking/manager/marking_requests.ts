import type { QorId } from '../../json/qor_json'
import { kind, type QorKind, qorModel } from '../../json/qor_model'
import { ask, type QorAnswer } from '../../net/ask'
import { ExamMarkingNet } from '../../net/exam_marking_net'
import { type MissionInfo, readMission } from '../models/mission_info'
import { type StuAnswers, StuQuestionInfo, StuQuestionRecord } from '../models/stu_question_info'
import type { QuestionManager } from './question_manager'

const Missions = kind.whole(readMission)
const ArbitrationMissions = kind.into(
  kind.optional(qorModel({ myMissions: Missions })),
  (reply) => reply?.myMissions ?? [],
)

/** Asks the server for work on the current question group. */
export class MarkingRequests {
  private readonly questions: QuestionManager

  constructor(questions: QuestionManager) {
    this.questions = questions
  }

  /** One student comes with the answers to all questions, of several each has one answer. */
  get isFullPicture(): boolean {
    return !this.questions.isBatchMode()
  }

  missions(signal: AbortSignal): Promise<QorAnswer<MissionInfo[]>> {
    const { currentSubject, paperType } = this.questions
    const read = paperType === 'arbitration' ? ArbitrationMissions : Missions
    return ask(ExamMarkingNet.getMissionInfo(currentSubject, paperType), read, signal)
  }

  answers(ids: readonly QorId[]): Promise<QorAnswer<StuAnswers>> {
    const { paper, paperType } = this.questions
    const sender = ExamMarkingNet.getStuQuestionDetailInfo(
      paper.examPaperId,
      this.isFullPicture,
      ids,
      paperType,
    )
    return ask(sender, this.answersKind(ids))
  }

  /** The next answers that nobody works on. */
  nextAnswers(mode: 'arbitration' | 'exception'): Promise<QorAnswer<StuAnswers>> {
    const { currentSubject } = this.questions
    const sender = ExamMarkingNet.getStuQuestionDetailInfoEfficient(
      currentSubject,
      this.isFullPicture,
      mode,
    )
    return ask(sender, this.answersKind())
  }

  /** Students from the remaining work of others; `onlyNew` leaves out those handed out before. */
  assistAnswers(onlyNew: boolean): Promise<QorAnswer<readonly StuAnswers[]>> {
    const { questions, isFullPicture } = this
    const wish = { fetchCount: questions.currentGroupSize(), onlyNew, isFullPicture }
    const reply = qorModel({
      hasAssistMission: kind.flag,
      stuAnswers: kind.whole(this.answersKind()),
    })
    return ask(
      ExamMarkingNet.getAssistStuQuestionInfo(questions.currentSubject, wish),
      kind.into(reply, ({ hasAssistMission, stuAnswers }) => (hasAssistMission ? stuAnswers : [])),
    )
  }

  /** The answers come in the order of the questions, and to one question as they were asked for. */
  private answersKind(ids: readonly QorId[] = []): QorKind<StuAnswers> {
    const { isFullPicture, questions } = this
    const type = questions.getCurrentQuestions()[0]?.questionTypeCode ?? ''
    const questionIds = questions.getCurrentQuestionids()
    const inOrder = (one: StuQuestionRecord, other: StuQuestionRecord) =>
      questionIds.indexOf(one.questionId) - questionIds.indexOf(other.questionId) ||
      ids.indexOf(one.markingMissionDetailId) - ids.indexOf(other.markingMissionDetailId)
    return kind.into(kind.whole(StuQuestionRecord), (records) =>
      records
        .toSorted(inOrder)
        .map((record, index) => new StuQuestionInfo(record, type, isFullPicture ? index : 0)),
    )
  }
}
