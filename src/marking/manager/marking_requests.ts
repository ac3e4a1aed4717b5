import type { QorId, QorJsonMap } from '../../json/qor_json'
import { qorNoNullList, qorNoNullValue, qorRequiredValue } from '../../json/qor_no_null_value'
import { ExamMarkingNet, type ExamMarkingReply } from '../../net/exam_marking_net'
import { MissionInfo } from './mission_info'
import type { QuestionManager } from './question_manager'
import { StuQuestionInfo } from './stu_question_info'

export type StuAnswers = readonly StuQuestionInfo[]

/** Asks the server for work on the current question group. */
export class MarkingRequests {
  private readonly manager: QuestionManager

  constructor(manager: QuestionManager) {
    this.manager = manager
  }

  missions(): Promise<ExamMarkingReply<MissionInfo[]>> {
    return ExamMarkingNet.getMissionInfo(this.subject(), this.manager.paperType, (map) =>
      MissionInfo.initWithAPI(map),
    )
  }

  answers(ids: readonly QorId[]): Promise<ExamMarkingReply<StuAnswers>> {
    const { paperId, paperType } = this.manager
    const { isFullPicture, read } = this.form()
    return ExamMarkingNet.getStuQuestionDetailInfo(paperId, isFullPicture, ids, paperType, read)
  }

  /** The next answers that nobody works on. */
  nextAnswers(): Promise<ExamMarkingReply<StuAnswers>> {
    const { isFullPicture, read } = this.form()
    const request = { ...this.subject(), isFullPicture }
    return ExamMarkingNet.getStuQuestionDetailInfoEfficient(request, this.manager.paperType, read)
  }

  /** Students from the remaining work of others; `onlyNew` leaves out those handed out before. */
  assistAnswers(onlyNew: boolean): Promise<ExamMarkingReply<readonly StuAnswers[]>> {
    const { isFullPicture, read } = this.form()
    const fetchCount = String(this.manager.currentGroupSize())
    const request = { ...this.subject(), fetchCount, onlyNew, isFullPicture }
    return ExamMarkingNet.getAssistStuQuestionInfo(request, ({ hasAssistMission, stuAnswers }) =>
      qorNoNullValue(hasAssistMission, 'flag')
        ? qorNoNullList(stuAnswers).map((student) =>
            qorNoNullList(student).map((map, index) => read(qorRequiredValue(map, 'map'), index)),
          )
        : [],
    )
  }

  private subject() {
    const { paperId, classId } = this.manager
    return { examPaperId: paperId, classId, questionIds: this.manager.getCurrentQuestionids() }
  }

  /** One student comes with the answers to all questions, of several each has one answer. */
  get isFullPicture(): boolean {
    return !this.manager.isBatchMode()
  }

  private form() {
    const { isFullPicture } = this
    const type = this.manager.getCurrentQuestions()[0]?.questionTypeCode ?? ''
    const read = (map: QorJsonMap, index: number) =>
      new StuQuestionInfo(map, type, isFullPicture ? index : 0)
    return { isFullPicture, read }
  }
}
