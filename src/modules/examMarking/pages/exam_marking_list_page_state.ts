/*
 * Holds the list of exam papers and decides what its cards may open. The way of marking and the
 * filter live in the query of `taskList`, so a change of either starts the list anew, while a
 * return from another screen renews it with its folds kept. The first page is loaded together with
 * the check of the user's permission; later pages are loaded alone.
 */
import { makeAutoObservable } from 'mobx'
import { onReturn } from '../../../kit/navigation/on_return'
import { QorRouter } from '../../../kit/navigation/qor_router'
import {
  pageOf,
  type QorPage,
  QorRefreshListPages,
} from '../../../common/list/qor_refresh_list_pages'
import { FilterChoice } from '../../../global/filter/filter_choice'
import { firstUnfolded, keepFold } from '../../../global/task_tab/foldable'
import { ModulePermission } from '../../../global/task_tab/module_permission'
import type { ScreenState } from '../../../kit/life/use_screen_state'
import { ZVToast } from '../../../kit/feedback/zv_toast'
import { QorUser } from '../../../model/qor_user'
import { ask, type QorAnswer } from '../../../net/ask'
import { QorExamcenterNet } from '../../../net/qor_examcenter_net'
import { ExamMarkingTaskModel, type ExamType } from '../models/exam_marking_task_model'
import { ExamMarkingRouter } from '../utils/exam_marking_router'

interface TaskQuery {
  examType: ExamType
  filter: FilterChoice
}

/** The papers in which the user has work to do, by the way they are marked and by the filter. */
export class ExamMarkingListPageState implements ScreenState {
  /**
   * A function, so the user's role is read at each check and a role that changes after the page
   * was built is respected.
   */
  readonly permission = new ModulePermission(() =>
    this.user.isManager() ? 'MY_BUSINESS' : 'MARK_MANAGE',
  )
  /**
   * Bound by hand, because fields are set up before the constructor calls `makeAutoObservable`
   * with its `autoBind`.
   */
  readonly taskList = new QorRefreshListPages(
    this.requestPage.bind(this),
    (task) => task.examPaperId,
  )
  private readonly initial: TaskQuery = { examType: 'online', filter: FilterChoice.initial() }
  private readonly user = QorUser.instance

  constructor() {
    // The type argument names the private fields, which MobX's types would otherwise not accept as
    // keys. The four fields are left out because they are never reassigned.
    makeAutoObservable<ExamMarkingListPageState, 'initial' | 'user'>(
      this,
      { permission: false, taskList: false, initial: false, user: false },
      { autoBind: true },
    )
  }

  get examType(): ExamType {
    return this.query.examType
  }

  /**
   * Before the first start the list has no query, and the initial one stands in; that is also what
   * `open` starts with.
   */
  private get query(): TaskQuery {
    return this.taskList.query ?? this.initial
  }

  open(signal: AbortSignal): void {
    // marking, correcting cards, finishing and moving tasks change what a card offers
    onReturn(() => this.renew(), signal)
    void this.taskList.endWith(signal).start(this.query)
  }

  selectExamType(examType: ExamType): void {
    // A tap on the selected type does nothing and keeps the rows. Otherwise the filter is carried
    // over and only the type changes.
    if (examType !== this.examType) void this.taskList.start({ ...this.query, examType })
  }

  /**
   * Starts the list even if the filter equals the old one; the way of marking is kept.
   */
  filterChanged(filter: FilterChoice): void {
    void this.taskList.start({ ...this.query, filter })
  }

  toggle(task: ExamMarkingTaskModel): void {
    task.isExpanded = !task.isExpanded
  }

  /**
   * The order decides the toast: a finished exam that can't be marked either shows the first one.
   * The router gets `renew` as a callback, so that it can refresh a card found to be outdated.
   */
  async openMarking({ examPaperId, canMarked, isFinished }: ExamMarkingTaskModel): Promise<void> {
    if (!canMarked) ZVToast.show('任务已批阅完毕')
    else if (isFinished) ZVToast.show('本场考试已结束，无法修改')
    else await ExamMarkingRouter.openMarking({ examPaperId }, () => this.renew())
  }

  /**
   * `keepFold` carries the open and closed cards over to the new rows, which a plain start would
   * not do.
   */
  private renew(): void {
    void this.taskList.renew(keepFold)
  }

  /**
   * The route takes text, so a missing school becomes '0' and a missing term or semester an empty
   * string.
   */
  openExceptionPapers(task: ExamMarkingTaskModel): void {
    const { term, semester } = this.query.filter
    void QorRouter.jumpToPageWithNavigator('/ExceptionPaperEnterPage', {
      arguments: {
        schoolId: String(this.user.schoolId ?? 0),
        semester: semester?.semester ?? '',
        year: String(term?.year ?? ''),
        exampaperId: String(task.examPaperId),
        isScanMarking: task.scanMarking,
        exampaperTitle: task.examPaperTitle,
        examStatus: task.examStatus,
      },
    })
  }

  private requestPage(pageNum: number, query: TaskQuery, signal: AbortSignal) {
    // The request is already under way when the permission check begins, so the first page doesn't
    // wait for it. Pages after the first skip the check.
    const page = requestTasks(pageNum, query, signal)
    return pageNum > 1 ? page : this.permission.checkWith(page, signal)
  }
}

function requestTasks(
  pageNum: number,
  { filter: { grade, subject, semester }, examType }: TaskQuery,
  signal: AbortSignal,
): Promise<QorAnswer<QorPage<ExamMarkingTaskModel>>> {
  // A filter without a semester sends empty start and end times, and 'online' goes out as
  // 'ONLINE'.
  const sender = QorExamcenterNet.get_examcenter_teacher_marking_myPaperTask(
    pageNum,
    grade.code,
    subject.code,
    String(semester?.startDatetime ?? ''),
    String(semester?.endDatetime ?? ''),
    examType.toUpperCase(),
  )
  // Needs the page number, since only the first card of the first page starts open.
  return firstUnfolded(pageNum, ask(sender, pageOf(ExamMarkingTaskModel), signal))
}
