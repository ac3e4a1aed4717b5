/*
 * Loads the reported problem papers page by page for one exam paper, optionally narrowed to a
 * class. The constructor only sets up how a page is fetched; open begins the first load, and a
 * later start with another status switches the list.
 */
import { pageOf, QorRefreshListPages } from '../../../common/list/qor_refresh_list_pages'
import { ask } from '../../../net/ask'
import { QorExamcenterNet } from '../../../net/qor_examcenter_net'
import { MarkingExceptionStuQuestionModel } from './marking_exception_stu_question_model'
import type { QorId } from '../../../json/qor_json'
import type { ExceptionStatus } from '../../controls/sheets/marking_exception_history'

/** The problem papers of an exam paper: those that wait, or those that were dealt with. */
export class ExceptionRecordState {
  readonly pages

  constructor(examPaperId: QorId, classId: QorId | undefined) {
    // The signal goes on to ask, which ties each request to the load that wanted it.
    this.pages = new QorRefreshListPages((pageNum, status: ExceptionStatus, signal) => {
      const sender = QorExamcenterNet.post_examcenter_teacher_marking_exceptionQuestion_history(
        pageNum,
        examPaperId,
        status.toUpperCase(),
        classId,
      )
      return ask(sender, pageOf(MarkingExceptionStuQuestionModel), signal)
    })
  }

  /**
   * Submitted papers come first, and the signal bounds the life of the pages.
   */
  open(signal: AbortSignal): void {
    void this.pages.endWith(signal).start('submitted')
  }
}
