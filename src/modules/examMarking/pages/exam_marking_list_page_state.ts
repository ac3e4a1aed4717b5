import { makeAutoObservable, observableRef } from 'mobx'
import { QorRouter } from '../../../app/qor_router'
import { qorNoNullMap, qorNoNullValue } from '../../../json/qor_no_null_value'
import { type QorPage, QorRefreshListPages } from '../../../common/list/qor_refresh_list_pages'
import { FilterChoice } from '../../../global/filter/filter_choice'
import type { ScreenState } from '../../../kit/life/use_screen_state'
import { ZVEventBus, type ZVSubscription } from '../../../kit/events/zv_event_bus'
import { MarkingPageBackEvent } from '../../../kit/events/zv_events'
import { ZVToast } from '../../../kit/feedback/zv_toast'
import { requestRecordPage } from '../../../marking/panels/request_record_page'
import { QorUser } from '../../../model/qor_user'
import { QorExamcenterNet } from '../../../net/qor_examcenter_net'
import { QorUsercenterNet } from '../../../net/qor_usercenter_net'
import { ZVNetRequest } from '../../../net/zv_net_request'
import { ExamMarkingTaskModel, type ExamType } from '../models/exam_marking_task_model'
import { ExamMarkingRouter } from '../utils/exam_marking_router'

type TaskList = QorRefreshListPages<ExamMarkingTaskModel>

/** The papers in which the user has work to do, by the way they are marked and by the filter. */
export class ExamMarkingListPageState implements ScreenState {
  examType: ExamType = 'online'
  /** True until the server says otherwise. */
  hasModulePermission = true
  taskList: TaskList
  private filter = FilterChoice.initial()
  private backEvent: ZVSubscription | undefined
  private readonly user = QorUser.instance

  constructor() {
    this.taskList = this.makeTaskList()
    makeAutoObservable<ExamMarkingListPageState, 'filter' | 'backEvent' | 'user'>(
      this,
      { taskList: observableRef, filter: false, backEvent: false, user: false },
      { autoBind: true },
    )
  }

  open(): void {
    this.backEvent = ZVEventBus.on(MarkingPageBackEvent, () => this.refresh())
    this.refresh()
  }

  close(): void {
    if (this.backEvent) ZVEventBus.off(this.backEvent)
    this.backEvent = undefined
    this.taskList.close()
  }

  selectExamType(examType: ExamType): void {
    if (examType === this.examType) return
    this.examType = examType
    this.restart()
  }

  filterChanged(filter: FilterChoice): void {
    this.filter = filter
    this.restart()
  }

  toggle(task: ExamMarkingTaskModel): void {
    task.isExpanded = !task.isExpanded
  }

  async openMarking({ examPaperId, canMarked, isFinished }: ExamMarkingTaskModel): Promise<void> {
    if (!canMarked) ZVToast.show('任务已批阅完毕')
    else if (isFinished) ZVToast.show('本场考试已结束，无法修改')
    else await ExamMarkingRouter.openMarking({ examPaperId })
  }

  /** What is corrected there changes what there is to mark. */
  async openExceptionPapers(task: ExamMarkingTaskModel): Promise<void> {
    const { term, semester } = this.filter
    await QorRouter.jumpToPageWithNavigator('/ExceptionPaperEnterPage', {
      arguments: {
        schoolId: String(this.user.schoolId),
        semester: semester?.semester ?? '',
        year: String(term?.year ?? ''),
        exampaperId: String(task.examPaperId),
        isScanMarking: task.scanMarking,
        exampaperTitle: task.examPaperTitle,
        examStatus: task.examStatus,
      },
    })
    if (this.backEvent) this.refresh()
  }

  private refresh(): void {
    void this.taskList.head.refresh()
  }

  /** Another list begins anew, so that nothing of the former one can show in it. */
  private restart(): void {
    this.taskList.close()
    this.taskList = this.makeTaskList()
    this.refresh()
  }

  private makeTaskList(): TaskList {
    const { examType, filter } = this
    return new QorRefreshListPages(async (pageNum) => {
      const permission = pageNum === 1 ? this.requestModulePermission() : true
      const page = await requestTasks(pageNum, filter, examType)
      return (await permission) ? page : undefined
    })
  }

  private async requestModulePermission(): Promise<boolean> {
    const { session } = this.user
    const sender = QorUsercenterNet.get_usercenter_common_loginuserinfo_modulepermission()
    const { success } = await ZVNetRequest.sendAndRead(sender, (data) => {
      if (session !== this.user.session) return
      this.user.updatePermission(data)
      const module = this.user.isManager() ? 'MY_BUSINESS' : 'MARK_MANAGE'
      this.setModulePermission(qorNoNullValue(qorNoNullMap(data)[module], 'flag'))
    })
    return success
  }

  private setModulePermission(hasModulePermission: boolean): void {
    this.hasModulePermission = hasModulePermission
  }
}

async function requestTasks(
  pageNum: number,
  { grade, subject, semester }: FilterChoice,
  examType: ExamType,
): Promise<QorPage<ExamMarkingTaskModel> | undefined> {
  const sender = QorExamcenterNet.get_examcenter_teacher_marking_myPaperTask(
    pageNum,
    grade.code,
    subject.code,
    String(semester?.startDatetime ?? ''),
    String(semester?.endDatetime ?? ''),
    examType.toUpperCase(),
  )
  const page = await requestRecordPage(sender, (task) => ExamMarkingTaskModel.initWithMap(task))
  const [first] = page?.rows ?? []
  if (first && pageNum === 1) first.isExpanded = true
  return page
}
