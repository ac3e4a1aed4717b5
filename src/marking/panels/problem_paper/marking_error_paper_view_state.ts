/*
 * Holds the reason, the comment and the chosen answers of a problem paper report, and carries the
 * report out. `open` has to come first: it loads the reasons and keeps the signal that `confirm`
 * uses. `confirm` then either notes the report on the chosen answers, in batch mode, or sends it
 * for all answers and changes them only after the server has agreed. A lost reply is remembered as
 * a doubt, which is passed on when the screen ends unless a later attempt succeeds. A separate
 * function tells whether a question can be reported at all.
 */
import { makeAutoObservable, observable } from 'mobx'
import type { QorId } from '../../../json/qor_json'
import { ZVLoading } from '../../../kit/feedback/zv_loading'
import { ExamMarkingNet } from '../../../net/exam_marking_net'
import type { MissionInfo } from '../../models/mission_info'
import type { PaperType } from '../../models/paper_type'
import type { StuQuestionInfo } from '../../models/stu_question_info'
import { QorLoad } from '../../../common/load/qor_load'
import { kind, qorModel, type QorRead } from '../../../json/qor_model'
import { onEnd } from '../../../kit/life/lifetime'
import { Once } from '../../../kit/life/once'
import { ask, type QorAnswer } from '../../../net/ask'
import { silent } from '../../../net/qor_sender'
import { haveBecome, shows, type Truth, write } from '../../../net/write'
import type { QuestionManager } from '../../manager/question_manager'
import type { MarkingPaperStatus } from '../../models/marking_paper_status'

/** A reason for which an answer can't be marked. */
const MarkingErrorpaperModel = qorModel({ key: kind.required(kind.lenient.text), value: kind.text })

type AnswerState = QorRead<typeof AnswerState>
/**
 * Just enough of an answer to see whether a report has arrived. The id is accepted under either of
 * two names.
 */
const AnswerState = qorModel({
  markingMissionDetailId: kind.named(['markingMissionDetailId', 'missionDetailId'], kind.id),
  exception: kind.flag,
})

export interface MarkingErrorPaperAnswers {
  /** The answers on the screen, and their missions. */
  stuQuestionInfos: readonly StuQuestionInfo[]
  groupMissions: readonly MissionInfo[]
  /** Some of several students are reported, with the next submission. Otherwise all, and now. */
  isBatchMode: boolean
  examPaperId: QorId
  paperType: PaperType
}

/** The report of answers that can't be marked. */
export class MarkingErrorPaperViewState {
  /**
   * The question type comes from `start` in `open`, and the signal stops the request with the
   * screen.
   */
  readonly reasons = new QorLoad((questionType: string, signal) => {
    const sender =
      ExamMarkingNet.get_examcenter_teacher_marking_exceptionQuestion_labels(questionType)
    return ask(sender, kind.list(MarkingErrorpaperModel), signal)
  })
  /**
   * Empty means that no reason is chosen, and `canConfirm` relies on this.
   */
  reasonKey = ''
  comment = ''
  /**
   * Holds references to the answers and finds them by identity, so `isChosen` and `toggle` must be
   * given the very objects of `stuQuestionInfos`, not copies.
   */
  private readonly chosen = observable.set<StuQuestionInfo>([], { deep: false })
  private readonly once = new Once()
  private signal: AbortSignal | undefined = undefined
  /** No reply has come: the server may have the report. */
  isDoubted = false
  private readonly answers: MarkingErrorPaperAnswers
  private readonly leftInDoubt: () => void

  constructor(answers: MarkingErrorPaperAnswers, leftInDoubt = () => {}) {
    this.answers = answers
    this.leftInDoubt = leftInDoubt
    // `chosen` is left out because it is already an observable set; `answers` and `signal` are
    // plain fields whose change redraws nothing. `autoBind` lets methods be passed on without
    // losing `this`.
    makeAutoObservable<MarkingErrorPaperViewState, 'answers' | 'chosen' | 'signal'>(
      this,
      { signal: false, chosen: false, answers: false },
      { autoBind: true },
    )
  }

  /**
   * The first answer's question type decides the reasons for all of them. `isDoubted` is read only
   * when the signal ends, so a doubt that a later success has removed is not passed on.
   */
  open(signal: AbortSignal): void {
    const [answer] = this.answers.stuQuestionInfos
    this.signal = signal
    onEnd(signal, () => this.isDoubted && this.leftInDoubt())
    void this.reasons.endWith(signal).start(answer?.questionTypeCode ?? '')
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
    // A label on an exception means that its report was noted here and can still be changed. An
    // exception without one is refused only if its mission is marked: exception true, label empty
    // and `hasMarked` true give false. An answer with no mission in the list can be chosen.
    const isNew = !exception || messageLabel !== ''
    const mission = this.answers.groupMissions.find(({ missionDetailIds }) =>
      missionDetailIds.includes(markingMissionDetailId),
    )
    return isNew || !mission?.hasMarked
  }

  toggle(answer: StuQuestionInfo): void {
    // `delete` tells whether the answer was in the set, so one call both removes a chosen answer
    // and detects one that has to be added.
    if (!this.chosen.delete(answer)) this.chosen.add(answer)
  }

  /**
   * A reason is needed in both modes, a chosen answer only in batch mode. The comment may stay
   * empty.
   */
  get canConfirm(): boolean {
    return this.reasonKey !== '' && (!this.answers.isBatchMode || this.chosen.size > 0)
  }

  /** Whether the report is made. After a failure everything stays as it was. */
  async confirm(): Promise<boolean> {
    // Nothing is sent here. The answers carry the reason and comment until the next submission, so
    // this branch can't fail.
    if (this.answers.isBatchMode) {
      for (const answer of this.chosen) answer.reportAsProblem(this.reasonKey, this.comment)
      return true
    }
    const { signal } = this
    // Lets `write` ask the server whether the report has arrived.
    const isDone = () => this.isReported()
    const send = () => ZVLoading.during(write(this.report(), kind.nothing, { isDone }), { signal })
    // A call made while another is running gets no reply with status 'done', and therefore ends in
    // false below.
    const reply = await this.once.run(send)
    // Only a failure with unknown outcome raises the doubt. A later definite refusal doesn't lower
    // it, since the earlier attempt may still have arrived; only success does.
    if (reply?.status === 'failed' && reply.isUnknown) this.isDoubted = true
    if (reply?.status !== 'done') return false
    this.isDoubted = false
    // Label and comment are left empty because the server has them already. A label here would
    // make `canChoose` treat the answer as a report still to be sent.
    for (const answer of this.answers.stuQuestionInfos) answer.reportAsProblem('', '')
    return true
  }

  /**
   * Reads the same answers back, pairs them with the reported ones by id and takes the exception
   * flag as the sign that the report arrived. The request is a silent one, as it is a check that
   * the user didn't ask for.
   */
  private isReported(): Promise<QorAnswer<Truth>> {
    const { stuQuestionInfos, examPaperId, paperType } = this.answers
    const sender = ExamMarkingNet.getStuQuestionDetailInfo(examPaperId, true, this.ids, paperType)
    const areReported = haveBecome<AnswerState>({
      meant: stuQuestionInfos,
      idOf: (answer) => answer.markingMissionDetailId,
      isSo: ({ exception }) => exception,
    })
    return shows(ask(silent(sender), kind.list(AnswerState)), areReported)
  }

  /**
   * Covers all answers, not the chosen ones, since it serves only the path that reports
   * everything. The report and the check share it, so both speak of the same answers.
   */
  private get ids(): QorId[] {
    return this.answers.stuQuestionInfos.map((answer) => answer.markingMissionDetailId)
  }

  /**
   * Builds the request without sending it. Arbitration has its own endpoint, which takes no exam
   * paper id.
   */
  private report() {
    const { answers, comment, reasonKey, ids } = this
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
          answers.examPaperId,
        )
  }
}

/** Why the current question takes no report. Somebody must be there to decide about it. */
export function whyNoReport(
  questions: QuestionManager,
  paper: MarkingPaperStatus | undefined,
): string | undefined {
  // Comes before the search for a leader, so that this combination is turned down even where
  // somebody could decide about it.
  if (questions.paperType === 'arbitration' && questions.currentQuestionIsFill()) {
    return '仲裁流程暂不支持按组填空题提交问题卷'
  }
  // Each current question must have a leader: with questions 4 and 5 and only 4 led, this is
  // false, and a subject leader or a reviewer is needed instead. Without a paper status no
  // question counts as led. With no current questions `every` gives true, so no objection is
  // raised.
  const isLed = questions.getCurrentQuestionids().every((id) => paper?.ledQuestionIds.includes(id))
  return paper?.hasSubjectLeader || paper?.hasReviewer || isLed
    ? undefined
    : '本题未设置学科组长或题组长'
}
