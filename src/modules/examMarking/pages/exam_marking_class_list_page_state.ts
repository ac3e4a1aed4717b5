import { makeAutoObservable, observableRef } from 'mobx'
import type { RouteArguments } from '../../../kit/navigation/qor_routes'
import { qorNoNullList } from '../../../json/qor_no_null_value'
import type { ScreenState } from '../../../kit/life/use_screen_state'
import { ZVEventBus, type ZVSubscription } from '../../../kit/events/zv_event_bus'
import { MarkingPageBackEvent } from '../../../marking/marking_events'
import { QorExamcenterNet } from '../../../net/qor_examcenter_net'
import { ClassProgressModel } from '../models/class_progress_model'
import { sendWithLoading } from '../utils/send_with_loading'

type ExamMarkingClassListArguments = RouteArguments['/ExamMarkingClassListPage']

/** The classes of one exam paper, and how far their marking has come. */
export class ExamMarkingClassListPageState implements ScreenState {
  classProgressList: readonly ClassProgressModel[] = []
  /** Of the first load. A later one that fails leaves what is there. */
  status: 'loading' | 'ready' | 'failed' = 'loading'
  readonly examPaperId
  private readonly classIds
  private backEvent: ZVSubscription | undefined

  constructor({ exam_paper_id, class_ids = [] }: ExamMarkingClassListArguments) {
    this.examPaperId = exam_paper_id
    this.classIds = new Set(class_ids)
    makeAutoObservable<ExamMarkingClassListPageState, 'classIds' | 'backEvent'>(
      this,
      { classProgressList: observableRef, classIds: false, backEvent: false },
      { autoBind: true },
    )
  }

  open(): void {
    this.backEvent = ZVEventBus.on(MarkingPageBackEvent, () => void this.refreshClassLists())
    void this.refreshClassLists()
  }

  close(): void {
    if (this.backEvent) ZVEventBus.off(this.backEvent)
  }

  /** Whether a class that the user could finish is not marked yet. */
  get hasUnmarkedClass(): boolean {
    return this.classProgressList.some(
      ({ unMarkedTaskCount, canOperation }) => unMarkedTaskCount > 0 && canOperation,
    )
  }

  isOwnClass({ classId }: ClassProgressModel): boolean {
    return this.classIds.has(classId)
  }

  async refreshClassLists(): Promise<void> {
    const loaded = await sendWithLoading(
      QorExamcenterNet.post_examcenter_teacher_markingProgress_my_class_progress(this.examPaperId),
      (data) => this.setList(qorNoNullList(data).map((one) => ClassProgressModel.initWithMap(one))),
    )
    if (!loaded) this.fail()
  }

  private setList(classProgressList: ClassProgressModel[]): void {
    this.classProgressList = classProgressList
    this.status = 'ready'
  }

  private fail(): void {
    if (this.status === 'loading') this.status = 'failed'
  }
}
