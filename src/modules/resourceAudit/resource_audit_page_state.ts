import { compareShallow } from 'mobx'
import { pageOf, QorRefreshListPages } from '../../common/list/qor_refresh_list_pages'
import { platformAddress, type PlatformValues } from '../../common/web/platform_address'
import { FilterChoice } from '../../global/filter/filter_choice'
import { FilterRefreshEvent } from '../../global/filter/filter_events'
import { refreshSchoolYears } from '../../global/refresh_school_years'
import { firstUnfolded } from '../../global/task_tab/foldable'
import { kind } from '../../json/qor_model'
import { ZVEventBus } from '../../kit/events/zv_event_bus'
import { ZVLoading } from '../../kit/feedback/zv_loading'
import { ZVToast } from '../../kit/feedback/zv_toast'
import { Once } from '../../kit/life/once'
import type { ScreenState } from '../../kit/life/use_screen_state'
import { QorRouter } from '../../kit/navigation/qor_router'
import type { RouteArguments } from '../../kit/navigation/qor_routes'
import { ask } from '../../net/ask'
import { QorResourcesNet, type RecommendTaskFilter } from '../../net/qor_resources_net'
import { showExamPaperSelectorAlert } from '../analyse/analyse_choosers'
import type { ExamPaperModel } from '../analyse/exam_paper_model'
import { type RecommendAction, RecommendTaskModel } from './recommend_task_model'

const scopes = { 年级推题: 'school', 班级推题: 'class' } as const
type PageAction = keyof typeof scopes

/** The recommendation tasks of a semester, and the ways to their pages. */
export class ResourceAuditPageState implements ScreenState {
  readonly list = new QorRefreshListPages(requestTasks)
  private readonly versionCheck = new Once()
  private signal: AbortSignal | undefined

  open(signal: AbortSignal): void {
    this.signal = signal
    const period = currentPeriod()
    void this.list.endWith(signal).start(period)
    void this.requestTerms(period)
  }

  filterChanged(filter: FilterChoice): void {
    const { grade, subject } = filter
    void this.list.start({
      ...FilterChoice.period(filter),
      grade: grade.code,
      subject: subject.code,
    })
  }

  choose(task: RecommendTaskModel, action: RecommendAction): void {
    if (task.recommendType === 'EXAM') this.examMenuItemClick(task, action)
    else if (task.recommendType === 'MIXED') mixedMenuItemClick(task, action)
    else if (task.recommendType === 'CLASSIC' && action === '年级推题') {
      openPage('general-school-recommend', { recommendId: task.id })
    }
  }

  /** Bar and list go on to the current semester, unless the user has chosen another meanwhile. */
  private async requestTerms(period: RecommendTaskFilter): Promise<void> {
    if ((await refreshSchoolYears(this.signal)).status !== 'done') return
    if (!compareShallow({ ...this.list.query, ...period }, this.list.query)) return
    ZVEventBus.fire(new FilterRefreshEvent())
    const query = { ...this.list.query, ...currentPeriod() }
    if (!compareShallow(query, this.list.query)) void this.list.start(query)
  }

  private examMenuItemClick(task: RecommendTaskModel, action: RecommendAction): void {
    if (action === '推题汇总') {
      openSummary(task, {
        examination_id: task.examId,
        summary_exam_papers: task.summaryExampapers,
      })
      return
    }
    const papers = task.exampapers.filter((paper) =>
      action === '年级推题' ? paper.showSchoolRecommend : paper.showClassRecommend,
    )
    const open = (paper: ExamPaperModel) =>
      void this.versionCheck.run(() => this.openPaper(task, paper, action))
    const [first] = papers
    if (!first) ZVToast.show('当前无权限查看')
    else if (papers.length === 1) open(first)
    else showExamPaperSelectorAlert(action, task.name, papers, open)
  }

  /** Only once the platform has worked the paper's results in. */
  private async openPaper(task: RecommendTaskModel, paper: ExamPaperModel, action: PageAction) {
    const { signal } = this
    const sender = QorResourcesNet.get_recommend_recommendType_data_version(paper.id)
    const version = await ZVLoading.whileReading(ask(sender, dataVersion, signal), { signal })
    if (version.status !== 'done') return
    const values = { examinationId: task.examId, code: paper.courseCode, exampaperId: paper.id }
    if (version.value > 0) openPage(`${scopes[action]}-recommend`, values)
    else ZVToast.show('最新数据同步中，请等待10分钟后再操作')
  }
}

/** Any number: as long as an id, or with a fraction. */
const dataVersion = kind.into(kind.any, Number)

function currentPeriod() {
  return FilterChoice.period(FilterChoice.initial())
}

function requestTasks(pageNum: number, filter: RecommendTaskFilter, signal: AbortSignal) {
  const sender = QorResourcesNet.get_resources_recommend_complex_task_search(pageNum, filter)
  return firstUnfolded(pageNum, ask(sender, pageOf(RecommendTaskModel), signal))
}

function mixedMenuItemClick(task: RecommendTaskModel, action: RecommendAction): void {
  const { id, subject, subjectName, grade, name } = task
  if (action === '推题汇总') {
    openSummary(task, {
      summary_exam_papers: [{ id, courseCode: subject, courseName: subjectName }],
    })
  } else {
    openPage(`combine-${scopes[action]}-recommend`, { mixedId: id, code: subject, grade, name })
  }
}

function openSummary(task: RecommendTaskModel, of: RouteArguments['/RecommendGatherPage']): void {
  void QorRouter.jumpToPageWithNavigator('/RecommendGatherPage', {
    arguments: { ...of, recommend_type: task.recommendType },
  })
}

function openPage(type: string, values: PlatformValues): void {
  const url = platformAddress(type, values)
  void QorRouter.jumpToPageWithNavigator('/CommonWebView', { arguments: { url } })
}
