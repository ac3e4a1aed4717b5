import { makeAutoObservable, observableRef } from 'mobx'
import type { QorId } from '../../../json/qor_json'
import { QorRefreshListHead } from '../../../common/list/qor_refresh_list_head'
import { Newest } from '../../../kit/life/newest'
import { done, type QorAnswer } from '../../../net/ask'
import { ExamMarkingNet } from '../../../net/exam_marking_net'
import { MarkingProgressModel } from './marking_progress_model'

export interface MarkingProgressQuestions {
  examPaperId: string
  questionIds: readonly QorId[]
  /** Empty: all classes. */
  classId: string
}

/** The progress of all teachers with some questions. */
export class MarkingProgressState {
  /** The last answer of the server stays when a later request fails. */
  rows: readonly MarkingProgressModel[] = []
  status: 'waiting' | 'ready' | 'failed' = 'waiting'
  readonly head = new QorRefreshListHead({ reload: () => this.load(this.newest.begin()) })
  private readonly newest = new Newest()
  private readonly questions: MarkingProgressQuestions

  constructor(questions: MarkingProgressQuestions) {
    this.questions = questions
    makeAutoObservable<MarkingProgressState, 'questions'>(
      this,
      { rows: observableRef, head: false, questions: false },
      { autoBind: true },
    )
  }

  open(): void {
    void this.head.refresh()
  }

  close(): void {
    this.newest.cancel()
  }

  retry(): void {
    this.status = 'waiting'
    void this.head.refresh()
  }

  private async load(signal: AbortSignal): Promise<QorAnswer<unknown>> {
    const reply = await ExamMarkingNet.getMarkingProgress(this.questions, (map) =>
      MarkingProgressModel.initWithMap(map),
    )
    const rows = reply.status === 'done' ? reply.value : undefined
    if (!signal.aborted) this.end(rows)
    return rows ? done(rows) : { status: 'failed', code: '', message: '' }
  }

  private end(rows: readonly MarkingProgressModel[] | undefined): void {
    if (rows) {
      this.rows = rows
      this.status = 'ready'
    } else if (this.status === 'waiting') {
      this.status = 'failed'
    }
  }
}
