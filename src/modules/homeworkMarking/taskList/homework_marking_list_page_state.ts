import { makeAutoObservable, observableRef } from 'mobx'
import { pageOf, QorRefreshListPages } from '../../../common/list/qor_refresh_list_pages'
import { FilterChoice } from '../../../global/filter/filter_choice'
import { ModulePermission } from '../../../global/task_tab/module_permission'
import type { QorId } from '../../../json/qor_json'
import { kind } from '../../../json/qor_model'
import { ZVEventBus } from '../../../kit/events/zv_event_bus'
import { Newest } from '../../../kit/life/newest'
import type { ScreenState } from '../../../kit/life/use_screen_state'
import { QorUser } from '../../../model/qor_user'
import { ask, askAll, done, valueOf } from '../../../net/ask'
import { type HomeworkListFilter, QorHomeworkNet } from '../../../net/qor_homework_net'
import { HomeworkMarkingPageBackEvent } from '../homework_marking_events'
import { HolidayTaskModel } from '../models/holiday_task_model'
import { HomeworkMarkingTaskModel } from './homework_marking_task_model'

const pageSize = 10

/** The user's homework by the filter, and above it the school's holiday tasks. */
export class HomeworkMarkingListPageState implements ScreenState {
  holidayTasks: readonly HolidayTaskModel[] = []
  isHolidayGroupExpanded = true
  readonly permission = new ModulePermission(() => 'HOMEWORK_CENTER')
  readonly taskList = new QorRefreshListPages(this.requestPage.bind(this), (task) => task.id)
  private readonly rowRefresh = new Newest()

  constructor() {
    makeAutoObservable<HomeworkMarkingListPageState, 'rowRefresh'>(this, {
      holidayTasks: observableRef,
      permission: false,
      taskList: false,
      rowRefresh: false,
    })
  }

  get offersMyAnswers(): boolean {
    return this.permission.isGranted && !QorUser.instance.isManager()
  }

  open(signal: AbortSignal): void {
    this.rowRefresh.endWith(signal)
    ZVEventBus.on(
      HomeworkMarkingPageBackEvent,
      (back) => void this.refreshRow(back.homeworkId),
      signal,
    )
    void this.taskList.endWith(signal).start(periodOf(FilterChoice.initial()))
  }

  filterChanged(filter: FilterChoice): void {
    const { grade, subject } = filter
    void this.taskList.start({
      ...periodOf(filter),
      gradeCode: grade.code,
      subjectCode: subject.code,
    })
  }

  toggleHolidayGroup(): void {
    this.isHolidayGroupExpanded = !this.isHolidayGroupExpanded
  }

  private async refreshRow(homeworkId: QorId | undefined): Promise<void> {
    const { rows, query } = this.taskList
    if (!rows.some(({ id }) => id === homeworkId)) return
    const page = await requestTasks(1, 1, { ...query, homeworkId }, this.rowRefresh.begin())
    const [task] = valueOf(page)?.rows ?? []
    if (task) this.taskList.replace(task.id, task)
  }

  private async requestPage(pageNum: number, filter: HomeworkListFilter, signal: AbortSignal) {
    const page = requestTasks(pageNum, pageSize, filter, signal)
    if (pageNum > 1) return page
    this.rowRefresh.cancel()
    const sender = QorHomeworkNet.post_teacher_homework_marking_holiday_list()
    const both = askAll([page, ask(sender, kind.list(HolidayTaskModel), signal)])
    const answer = await this.permission.checkWith(both, signal)
    if (answer.status !== 'done') return answer
    const [tasks, holidayTasks] = answer.value
    if (!signal.aborted) this.showHolidayTasks(holidayTasks)
    return done(tasks)
  }

  private showHolidayTasks(tasks: HolidayTaskModel[]): void {
    this.holidayTasks = tasks
    this.isHolidayGroupExpanded = true
  }
}

function periodOf({ term, semester }: FilterChoice): HomeworkListFilter {
  return {
    year: term?.year.toString(),
    semester: semester?.semester,
    startTime: semester?.startDatetime,
    endTime: semester?.endDatetime,
  }
}

function requestTasks(
  pageNum: number,
  size: number,
  filter: HomeworkListFilter,
  signal: AbortSignal,
) {
  const sender = QorHomeworkNet.get_homework_teacher_homework_marking_list(pageNum, size, filter)
  return ask(sender, pageOf(HomeworkMarkingTaskModel), signal)
}
