import { makeAutoObservable, observableRef } from 'mobx'
import { QorRefreshListPages } from '../../../common/list/qor_refresh_list_pages'
import type { ExceptionStatus } from '../../../common/table/table_headers'
import { QorExamcenterNet } from '../../../net/qor_examcenter_net'
import { readExceptionQuestion } from './marking_exception_stu_question_model'
import { requestRecordPage } from '../request_record_page'

/** The problem papers of an exam paper: those that wait, or those that were dealt with. */
export class ExceptionRecordState {
  status: ExceptionStatus = 'submitted'
  /** Every choice of a tab begins a new list, and what comes late for an older one is lost. */
  pages = this.newPages('submitted')
  private readonly examPaperId: string
  private readonly classId: string | undefined

  constructor(examPaperId: string, classId: string | undefined) {
    this.examPaperId = examPaperId
    this.classId = classId
    makeAutoObservable<ExceptionRecordState, 'examPaperId' | 'classId'>(
      this,
      { pages: observableRef, examPaperId: false, classId: false },
      { autoBind: true },
    )
  }

  open(): void {
    void this.pages.head.refresh()
  }

  close(): void {
    this.pages.close()
  }

  choose(status: ExceptionStatus): void {
    this.close()
    this.status = status
    this.pages = this.newPages(status)
    this.open()
  }

  private newPages(status: ExceptionStatus) {
    return new QorRefreshListPages((pageNum) =>
      requestRecordPage(
        QorExamcenterNet.post_examcenter_teacher_marking_exceptionQuestion_history(
          pageNum,
          this.examPaperId,
          status.toUpperCase(),
          this.classId,
        ),
        readExceptionQuestion,
      ),
    )
  }
}
