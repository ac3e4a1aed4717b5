/*
 * Holds the list of classwork tasks and carries out what can be done with one. The list's query, a
 * kind and a filter, is the single record of what is shown: choosing either starts the list again
 * with the other kept. The first page is loaded together with the module's permission. Reopening
 * and the class list only open a page, whereas a download first asks for a choice and then for an
 * address.
 */
import { pageOf, QorRefreshListPages } from '../../../common/list/qor_refresh_list_pages'
import { FilterChoice } from '../../../global/filter/filter_choice'
import { firstUnfolded } from '../../../global/task_tab/foldable'
import { ModulePermission } from '../../../global/task_tab/module_permission'
import { kind } from '../../../json/qor_model'
import { ZVLoading } from '../../../kit/feedback/zv_loading'
import { Once } from '../../../kit/life/once'
import type { ScreenState } from '../../../kit/life/use_screen_state'
import { QorRouter } from '../../../kit/navigation/qor_router'
import { QorUser } from '../../../model/qor_user'
import { ask } from '../../../net/ask'
import { QorClassworkcenterNet } from '../../../net/qor_classworkcenter_net'
import type { QorFileInfo } from '../../../sql/qor_file_info'
import { chooseHandbook } from '../handbooks/choose_handbook'
import { handbookFileInfo } from '../handbooks/handbook_file_info'
import { ClassworkMarkingTaskModel } from './classwork_marking_task_model'

/** Offline classwork, or review handbooks. */
export type WorkType = 'normal' | 'effect'

interface TaskQuery {
  workType: WorkType
  filter: FilterChoice
}

/** The user's classwork by its kind and by the filter, and the ways on from a task. */
export class ClassworkMarkingListPageState implements ScreenState {
  readonly permission = new ModulePermission(() => 'CLASSWORK_CENTER')
  /**
   * Bound because the list calls requestPage as a plain function, and it reads this.permission.
   */
  readonly taskList = new QorRefreshListPages(
    this.requestPage.bind(this),
    (task) => task.classworkId,
  )
  private readonly initial: TaskQuery = { workType: 'normal', filter: FilterChoice.initial() }
  /**
   * Taps on download while one is under way start no second dialog or request.
   */
  private readonly downloading = new Once()
  private signal: AbortSignal | undefined

  get workType(): WorkType {
    return this.query.workType
  }

  /**
   * The list has no query before its first start, so the initial one stands in; open starts with
   * exactly that.
   */
  private get query(): TaskQuery {
    return this.taskList.query ?? this.initial
  }

  open(signal: AbortSignal): void {
    // Kept for download, which is called later without a signal of its own.
    this.signal = signal
    void this.taskList.endWith(signal).start(this.query)
  }

  selectWorkType(workType: WorkType): void {
    // The kind already shown is not loaded again, whereas filterChanged starts the list on every
    // call.
    if (workType !== this.workType) void this.taskList.start({ ...this.query, workType })
  }

  filterChanged(filter: FilterChoice): void {
    void this.taskList.start({ ...this.query, filter })
  }

  openReopening({ classworkId, classworkName }: ClassworkMarkingTaskModel): void {
    void QorRouter.jumpToPageWithNavigator('/ClassworkMarkingReopenPage', {
      arguments: { classwork_id: classworkId, classwork_name: classworkName },
    })
  }

  openClassList(task: ClassworkMarkingTaskModel): void {
    const { scopeType, groupOperation, classworkRoleInfo } = task
    // Leading is needed but not sufficient: a subject leader opening a normal task with scopeType
    // "GROUP" still gets show_setting false, as does a manager under the handbooks.
    const leads =
      QorUser.instance.isManager() || classworkRoleInfo.roleTypes.includes('SUBJECT_LEADER')
    void QorRouter.jumpToPageWithNavigator('/ClassworkMarkingClassListPage', {
      arguments: {
        classwork_id: task.classworkId,
        classwork_name: task.classworkName,
        pad_support: task.padSupport,
        groupOperation,
        scopeType,
        show_setting: leads && scopeType !== 'GROUP' && this.workType === 'normal',
      },
    })
  }

  /** The download itself starts there. */
  openDownloads(...files: QorFileInfo[]): void {
    void QorRouter.jumpToPageWithNavigator('/ClassworkMarkingEffectDownloadPage', {
      arguments: files,
    })
  }

  /**
   * Runs in a fixed order: choice, address, page. Leaving the dialog without a choice ends it
   * before anything is requested, and a missing address ends it before the download page opens.
   */
  async download(task: ClassworkMarkingTaskModel): Promise<void> {
    const { signal } = this
    await this.downloading.run(async () => {
      const choice = await chooseHandbook(task.createMode, signal)
      if (!choice) return
      const sender =
        QorClassworkcenterNet.post_classworkcenter_teacher_classwork_recommend_download({
          classworkId: task.classworkId,
          ...choice,
        })
      const url = await ZVLoading.whileReading(ask(sender, kind.required(kind.text), signal), {
        signal,
      })
      if (url.status !== 'done') return
      // Read after the dialog and the request, so the year is that of the filter at this moment,
      // not at the tap.
      const schoolTerm = FilterChoice.period(this.query.filter).year
      this.openDownloads(handbookFileInfo(task, choice, url.value, schoolTerm))
    })
  }

  /**
   * Only the first page goes through the permission check; later pages are reached from a list
   * that has passed it.
   */
  private requestPage(pageNum: number, query: TaskQuery, signal: AbortSignal) {
    const page = requestTasks(pageNum, query, signal)
    return pageNum > 1 ? page : this.permission.checkWith(page, signal)
  }
}

/**
 * Turns the query into the request's fields. The page number also goes to firstUnfolded, so that a
 * later page does not unfold its own first task: with pages [1, 2] and [3] only task 1 is open.
 */
function requestTasks(pageNum: number, query: TaskQuery, signal: AbortSignal) {
  const { grade, subject } = query.filter
  const { startTime, endTime } = FilterChoice.period(query.filter)
  const sender = QorClassworkcenterNet.post_classworkcenter_teacher_marking_myClassworkTask(
    pageNum,
    {
      gradeCode: grade.code,
      courseCode: subject.code,
      startDateTime: startTime,
      endDateTime: endTime,
      type: query.workType === 'normal' ? 'REGULAR' : 'QUICK_REVIEW',
    },
  )
  return firstUnfolded(pageNum, ask(sender, pageOf(ClassworkMarkingTaskModel), signal))
}
