/*
 * Holds the state of the analysis tab: kind of work, filter, paged list and module permission. The
 * type and filter live in the list's query alone, so a change of either restarts the list with a
 * changed copy. The list then calls `requestPage`, which picks the request and the model by type
 * and checks the permission together with page one. `open` starts the first load and ties the list
 * to the screen's signal.
 */
import { pageOf, QorRefreshListPages } from '../../common/list/qor_refresh_list_pages'
import { FilterChoice } from '../../global/filter/filter_choice'
import { firstUnfolded } from '../../global/task_tab/foldable'
import { ModulePermission } from '../../global/task_tab/module_permission'
import type { QorKind } from '../../json/qor_model'
import type { ScreenState } from '../../kit/life/use_screen_state'
import { QorRouter } from '../../kit/navigation/qor_router'
import { QorUser } from '../../model/qor_user'
import { ask } from '../../net/ask'
import { QorClassworkcenterNet } from '../../net/qor_classworkcenter_net'
import { QorExamcenterNet } from '../../net/qor_examcenter_net'
import { QorHomeworkNet } from '../../net/qor_homework_net'
import type { ZVNetSender } from '../../net/zv_net_sender'
import { showAnalyseTypeSelectorAlert } from './analyse_choosers'
import { analyseAddress, type Analysis } from './analyse_menu'
import {
  AnalyseBindExamModel,
  AnalyseClassworkModel,
  AnalyseExamLevelScoreModel,
  AnalyseExamModel,
  AnalyseHomeworkModel,
  type AnalyseRow,
  type AnalyseType,
} from './analyse_models'

interface AnalyseQuery {
  type: AnalyseType
  filter: FilterChoice
}

const managerModules = {
  exam: 'EXAM_ANALYSIS',
  homework: 'HOMEWORK_ANALYSIS',
  classwork: 'CLASSWORK_ANALYSIS',
  combine: 'BIND_EXAM_ANALYSIS',
  assign: 'ENDOW_SCORE_ANALYSIS',
} as const

/**
 * The spread has to stand first, so that the two keys after it replace the managers' modules.
 */
const teacherModules = {
  ...managerModules,
  homework: 'HOMEWORK_CENTER',
  combine: 'EXAM_ANALYSIS',
} as const

const models: Record<AnalyseType, QorKind<AnalyseRow>> = {
  exam: AnalyseExamModel,
  homework: AnalyseHomeworkModel,
  classwork: AnalyseClassworkModel,
  combine: AnalyseBindExamModel,
  assign: AnalyseExamLevelScoreModel,
}

/** The work that has an analysis, by its kind and by the filter. */
export class LearningAnalysePageState implements ScreenState {
  /**
   * The module is looked up when it is needed, so it follows the current user and the selected
   * type.
   */
  readonly permission = new ModulePermission(
    () => (QorUser.instance.isManager() ? managerModules : teacherModules)[this.type],
  )
  /**
   * Bound because the list calls it as a plain function, while it needs `this.permission`.
   */
  readonly list = new QorRefreshListPages(this.requestPage.bind(this))

  get type(): AnalyseType {
    return this.query.type
  }

  private get query(): AnalyseQuery {
    // Until the first start the list has no query; these defaults then serve both `type` and
    // `open`.
    return this.list.query ?? { type: 'exam', filter: FilterChoice.initial() }
  }

  open(signal: AbortSignal): void {
    void this.list.endWith(signal).start(this.query)
  }

  selectType(type: AnalyseType): void {
    // A tap on the selected segment must not reload the list.
    if (type === this.type) return
    // The next type may hang on another module, so the old answer is dropped before the new
    // request starts.
    this.permission.forget()
    void this.list.start({ ...this.query, type })
  }

  filterChanged(filter: FilterChoice): void {
    // The type stays the same, and so does its module, so the permission is not forgotten here.
    void this.list.start({ ...this.query, filter })
  }

  openAnalysis(row: AnalyseRow, analysis: Analysis): void {
    // Called without an argument, it leaves the scale to the default of `analyseAddress`: true for
    // 联考分析, false for the others.
    const open = (unionLevelScore?: boolean) => {
      const url = analyseAddress(row, analysis, unionLevelScore)
      void QorRouter.jumpToPageWithNavigator('/CommonWebView', {
        arguments: { url, orientation: 'landscape', analysis_source: true },
      })
    }
    // Only an `assign` row with both scales published leaves a choice; otherwise the page opens at
    // once.
    const hasTwoScales =
      row.analyseType === 'assign' && row.schoolLevelScorePublished && row.unionLevelScorePublished
    if (hasTwoScales)
      showAnalyseTypeSelectorAlert(row.title, analysis, (scale) => open(scale === 'union'))
    else open()
  }

  private requestPage(pageNum: number, query: AnalyseQuery, signal: AbortSignal) {
    const page = firstUnfolded(
      pageNum,
      ask(listSender(pageNum, query), pageOf(models[query.type]), signal),
    )
    // Later pages skip the check, since page one has already made it for the same query.
    return pageNum > 1 ? page : this.permission.checkWith(page, signal)
  }
}

function listSender(pageNum: number, { type, filter }: AnalyseQuery): ZVNetSender {
  const period = FilterChoice.period(filter)
  const [grade, subject] = [filter.grade.code, filter.subject.code]
  const { year, semester, startTime: startDayMs, endTime: endDayMs } = period
  const exams = { gradeCode: grade, subject, year, semester, startDayMs, endDayMs }
  switch (type) {
    case 'exam':
      return QorExamcenterNet.get_examcenter_teacher_exam_analysislist_v2(pageNum, exams)
    case 'combine':
      return QorExamcenterNet.get_examcenter_teacher_examinationbind_analysislist(pageNum, exams)
    case 'assign':
      return QorExamcenterNet.get_examcenter_teacher_levelScore_analysis_list(pageNum, exams)
    // Classwork gets the subject twice, as `subject` and as `courseCode`.
    case 'classwork':
      return QorClassworkcenterNet.get_classworkcenter_teacher_classwork_analysislist(pageNum, {
        ...exams,
        courseCode: subject,
      })
    // Homework takes the period under its own names, `startTime` and `endTime`, not as
    // `startDayMs` and `endDayMs`.
    default:
      return QorHomeworkNet.get_homework_teacher_homework_analysis_list(pageNum, {
        grade,
        subject,
        ...period,
        type: filter.type.code,
        status: filter.status.code,
      })
  }
}
