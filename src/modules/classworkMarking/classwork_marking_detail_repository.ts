/*
 * Builds the requests for marking one class's classwork and reads the replies into models. Both
 * ids are fixed at construction, so another class needs another instance. Each method pairs a
 * sender with a reader and passes them to ask along with the caller's signal; replies that must be
 * lists go through a reader that refuses anything else.
 */
import type { QorId } from '../../json/qor_json'
import { kind, type QorKind } from '../../json/qor_model'
import { ask, type QorAnswer } from '../../net/ask'
import {
  type ClassworkMarkingRecord,
  QorClassworkcenterNet,
} from '../../net/qor_classworkcenter_net'
import { recordsOf } from './models/classwork_kinds'
import { ClassworkMarkingAnswer } from './models/classwork_marking_answer'
import {
  ClassworkMarkingDetailTask,
  ClassworkStudentQuestionsResult,
} from './models/classwork_marking_detail'

const Tasks = listOf(ClassworkMarkingDetailTask)
const Answers = listOf(ClassworkMarkingAnswer)

/** What the marking screen asks the server about one class's classwork. */
export class ClassworkMarkingDetailRepository {
  private readonly classworkId: QorId
  private readonly classId: QorId

  constructor({ classworkId, classId }: Record<'classworkId' | 'classId', QorId>) {
    this.classworkId = classworkId
    this.classId = classId
  }

  loadStudentQuestions(
    stuId: QorId,
    signal: AbortSignal,
    { showToast = true } = {},
  ): Promise<QorAnswer<ClassworkStudentQuestionsResult>> {
    // Asks by classwork and student alone; the class id plays no part here. The showToast of the
    // caller, true unless given, is laid over the sender's own fields.
    const sender = QorClassworkcenterNet.getClassworkStudentQuestions(this.classworkId, stuId)
    return ask({ ...sender, showToast }, ClassworkStudentQuestionsResult, signal)
  }

  loadQuestionTasks(
    questionSeqs: number[],
    signal: AbortSignal,
  ): Promise<QorAnswer<ClassworkMarkingDetailTask[]>> {
    const { classworkId, classId } = this
    const sender = QorClassworkcenterNet.getClassworkMarkingMissions(
      classworkId,
      classId,
      questionSeqs,
    )
    return ask(sender, Tasks, signal)
  }

  loadAnswers(
    { missionDetailIds }: ClassworkMarkingDetailTask,
    signal: AbortSignal,
    { showToast = true } = {},
  ): Promise<QorAnswer<ClassworkMarkingAnswer[]>> {
    // Of the task only its missionDetailIds are used, so the answers belong to exactly those and
    // not to a whole question.
    const sender = QorClassworkcenterNet.getClassworkStudentAnswers(
      this.classworkId,
      missionDetailIds,
    )
    return ask({ ...sender, showToast }, Answers, signal)
  }

  /** A failure is for the caller to tell. */
  saveMarkings(markings: ClassworkMarkingRecord[], signal: AbortSignal): Promise<QorAnswer> {
    // The reply carries nothing to read, so only the status of the answer matters to the caller.
    const sender = QorClassworkcenterNet.saveClassworkMarkingInfo(this.classworkId, markings)
    return ask(sender, kind.nothing, signal)
  }
}

/** A reply that is no list has failed. */
function listOf<T>(read: QorKind<T>): QorKind<T[]> {
  // The check stands before recordsOf, which therefore never meets a reply of another shape. An
  // empty array passes as an empty list, while null or a plain object throws.
  return (sent) => {
    if (!Array.isArray(sent)) throw new TypeError('expected a list')
    return recordsOf(read)(sent)
  }
}
