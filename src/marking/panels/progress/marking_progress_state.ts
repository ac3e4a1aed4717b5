/*
 * Loads the progress of all teachers for one fixed set of questions. The load and the refresh head
 * are made with the object, but nothing is requested until `open` supplies the signal that bounds
 * it.
 */
import { QorRefreshListHead } from '../../../common/list/qor_refresh_list_head'
import { QorLoad } from '../../../common/load/qor_load'
import { kind } from '../../../json/qor_model'
import { ask } from '../../../net/ask'
import { ExamMarkingNet, type MarkedQuestions } from '../../../net/exam_marking_net'
import { MarkingProgressModel } from './marking_progress_model'

/** The progress of all teachers with some questions. */
export class MarkingProgressState {
  readonly teachers = new QorLoad((questions: MarkedQuestions, signal) =>
    ask(ExamMarkingNet.getMarkingProgress(questions), kind.list(MarkingProgressModel), signal),
  )
  /**
   * Works on the same load as `teachers`, so a refresh updates the rows that the views already
   * read. It must be declared after that field, because initializers run in order.
   */
  readonly head = new QorRefreshListHead(this.teachers)
  private readonly questions: MarkedQuestions

  constructor(questions: MarkedQuestions) {
    this.questions = questions
  }

  open(signal: AbortSignal): void {
    // The load is tied to the signal before it starts, so the first request already ends with the
    // screen.
    void this.teachers.endWith(signal).start(this.questions)
  }
}
