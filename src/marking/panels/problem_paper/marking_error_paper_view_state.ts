import { makeAutoObservable, observable, observableRef } from 'mobx'
import { QorJson, type QorId } from '../../../json/qor_json'
import {
  qorNoNullList,
  qorNoNullMap,
  qorNoNullValue,
  qorRequiredValue,
} from '../../../json/qor_no_null_value'
import { ZVLoading } from '../../../kit/feedback/zv_loading'
import { ExamMarkingNet } from '../../../net/exam_marking_net'
import { ZVNetRequest } from '../../../net/zv_net_request'
import type { MissionInfo } from '../../manager/mission_info'
import type { PaperType } from '../../manager/paper_type'
import type { StuQuestionInfo } from '../../manager/stu_question_info'

/** A reason for which an answer can't be marked. */
export interface MarkingErrorpaperModel {
  readonly key: string
  readonly value: string
}

export interface MarkingErrorPaperAnswers {
  /** The answers on the screen, and their missions. */
  stuQuestionInfos: readonly StuQuestionInfo[]
  groupMissions: readonly MissionInfo[]
  /** Some of several students are reported, with the next submission. Otherwise all, and now. */
  isBatchMode: boolean
  examPaperId: string
  paperType: PaperType
}

/** The report of answers that can't be marked. */
export class MarkingErrorPaperViewState {
  status: 'waiting' | 'ready' | 'failed' = 'waiting'
  reasons: readonly MarkingErrorpaperModel[] = []
  reasonKey = ''
  comment = ''
  private readonly chosen = observable.set<StuQuestionInfo>([], { deep: false })
  private readonly answers: MarkingErrorPaperAnswers

  constructor(answers: MarkingErrorPaperAnswers) {
    this.answers = answers
    makeAutoObservable<MarkingErrorPaperViewState, 'answers' | 'chosen'>(
      this,
      { reasons: observableRef, chosen: false, answers: false },
      { autoBind: true },
    )
  }

  open(): void {
    void this.loadReasons()
  }

  async loadReasons(): Promise<void> {
    this.status = 'waiting'
    const [answer] = this.answers.stuQuestionInfos
    const sender = ExamMarkingNet.get_examcenter_teacher_marking_exceptionQuestion_labels(
      answer?.questionTypeCode ?? '',
    )
    let reasons: MarkingErrorpaperModel[] | undefined
    await ZVNetRequest.sendAndRead(sender, (data) => {
      reasons = qorNoNullList(data).map((one) => {
        const { key, value } = qorNoNullMap(one)
        return {
          key: typeof key === 'string' ? key : String(qorRequiredValue(key, 'id')),
          value: qorNoNullValue(value, 'text'),
        }
      })
    })
    this.setReasons(reasons)
  }

  setReason(key: string): void {
    this.reasonKey = key
  }

  setComment(comment: string): void {
    this.comment = comment
  }

  isChosen(answer: StuQuestionInfo): boolean {
    return this.chosen.has(answer)
  }

  /** Not what the server knows already as a problem paper. */
  canChoose({ markingMissionDetailId, exception, messageLabel }: StuQuestionInfo): boolean {
    const isNew = !exception || messageLabel !== ''
    const mission = this.answers.groupMissions.find(({ missionDetailIds }) =>
      missionDetailIds.includes(markingMissionDetailId),
    )
    return isNew || !mission?.hasMarked
  }

  toggle(answer: StuQuestionInfo): void {
    if (!this.chosen.delete(answer)) this.chosen.add(answer)
  }

  get canConfirm(): boolean {
    return this.reasonKey !== '' && (!this.answers.isBatchMode || this.chosen.size > 0)
  }

  /** Whether the report is made. After a failure everything stays as it was. */
  async confirm(): Promise<boolean> {
    if (this.answers.isBatchMode) {
      for (const answer of this.chosen) answer.reportAsProblem(this.reasonKey, this.comment)
      return true
    }
    ZVLoading.show()
    const { success } = await ZVNetRequest.send(this.report())
    ZVLoading.hide()
    if (success) for (const answer of this.answers.stuQuestionInfos) answer.setAllScores('0')
    return success
  }

  private report() {
    const { answers, comment, reasonKey } = this
    const ids = answers.stuQuestionInfos.map((answer) => answer.markingMissionDetailId)
    return answers.paperType === 'arbitration'
      ? ExamMarkingNet.post_examcenter_teacher_arbitration_exceptionQuestion_submit(
          comment,
          reasonKey,
          ids,
        )
      : ExamMarkingNet.post_examcenter_teacher_marking_exceptionQuestion_submit(
          comment,
          reasonKey,
          ids,
          examPaperIdOf(answers),
        )
  }

  private setReasons(reasons: readonly MarkingErrorpaperModel[] | undefined): void {
    this.reasons = reasons ?? []
    this.status = reasons ? 'ready' : 'failed'
  }
}

function examPaperIdOf({ examPaperId }: MarkingErrorPaperAnswers): QorId {
  return QorJson.id(examPaperId)
}
