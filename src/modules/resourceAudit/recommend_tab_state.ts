/*
 * Loads the rows of one summary tab for one paper at a time. Opening selects the first paper;
 * `selectPaper` starts or repeats the load, and `requestRows` picks the call and the model by
 * scope. Both models end in the same row shape, so the table need not know which reply it shows.
 */
import { QorRefreshListHead } from '../../common/list/qor_refresh_list_head'
import { QorLoad } from '../../common/load/qor_load'
import { kind, qorModel, type QorRead } from '../../json/qor_model'
import type { ScreenState } from '../../kit/life/use_screen_state'
import type { RouteArguments } from '../../kit/navigation/qor_routes'
import { ask, done } from '../../net/ask'
import { QorExamcenterNet } from '../../net/qor_examcenter_net'

export type RecommendScope = 'class' | 'school'
type Task = RouteArguments['/RecommendGatherPage']

/**
 * Shared by both models: the count is required, the time may be missing.
 */
const figures = { recommendCount: kind.int, recommendTime: kind.optional(kind.int) }
const people = kind.list(kind.lenient.text)

/** A line of either table: a class with its teachers, or a subject with who recommended. */
export type RecommendSummary = QorRead<typeof SchoolRecommendSummaryModel>

const SchoolRecommendSummaryModel = qorModel({
  name: kind.named('courseName', kind.text),
  people: kind.named('recommenders', people),
  ...figures,
})

/**
 * The grade is put before the class name and then dropped: "高一" and "3班" become "高一3班".
 */
const ClassRecommendSummaryModel = kind.into(
  qorModel({
    name: kind.text,
    gradeName: kind.text,
    people: kind.named('courseTeachers', people),
    ...figures,
  }),
  ({ gradeName, ...row }): RecommendSummary => ({ ...row, name: gradeName + row.name }),
)

/** One tab of the summary. Its query is the place of the chosen paper. */
export class RecommendTabState implements ScreenState {
  /**
   * Runs before the constructor body has set `scope` and `task`. That is fine because
   * `requestRows` reads them when a load starts. `head` needs `rows` and therefore follows it.
   */
  readonly rows = new QorLoad(this.requestRows.bind(this))
  readonly head = new QorRefreshListHead(this.rows)
  private readonly scope: RecommendScope
  private readonly task: Task

  constructor(scope: RecommendScope, task: Task) {
    this.scope = scope
    this.task = task
  }

  /**
   * Before the first load there is no query, and the first paper counts as chosen.
   */
  get paperIndex(): number {
    return this.rows.query ?? 0
  }

  open(signal: AbortSignal): void {
    this.rows.endWith(signal)
    this.selectPaper(0)
  }

  /**
   * Choosing the current paper again reloads it; another index starts a new load. On opening the
   * query is still unset, so index 0 starts one.
   */
  selectPaper(index: number): void {
    void this.head.show(index === this.rows.query ? this.rows.reload() : this.rows.start(index))
  }

  private async requestRows(index: number, signal: AbortSignal) {
    const { summary_exam_papers, examination_id, recommend_type } = this.task
    const paper = summary_exam_papers[index]
    // With no paper at this place the answer is an empty list, without asking the server.
    if (!paper) return done<RecommendSummary[]>([])
    const of = { examinationId: examination_id, recommendType: recommend_type }
    if (this.scope === 'school') {
      const sender =
        QorExamcenterNet.get_examcenter_teacher_exampaper_question_recommend_school_summary_list(
          paper.id,
          of,
        )
      return ask(sender, kind.list(SchoolRecommendSummaryModel), signal)
    }
    // The class summary also needs the course code, which the school summary does without.
    const sender =
      QorExamcenterNet.get_examcenter_teacher_exampaper_question_recommend_class_summary_list(
        paper.courseCode,
        paper.id,
        of,
      )
    return ask(sender, kind.list(ClassRecommendSummaryModel), signal)
  }
}
