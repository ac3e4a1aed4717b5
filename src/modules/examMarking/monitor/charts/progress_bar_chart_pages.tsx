/*
 * Shows marking progress as bars, by question, by the teachers of one question, or by the teachers
 * of all schools or one. The two pages supply ChartPage with titles, drawer entries, a fetch and a
 * mapping from records to bars. ChartPage keeps the rows in a ProgressChartState, which first
 * serves the rows that came with the page's arguments and fetches once those are used up. Choosing
 * an entry in the drawer starts a new load, and the title, the entry's name and the bars follow
 * its index.
 */
import { observer } from 'mobx-react-lite'
import { QorLoaded } from '../../../../common/load/qor_loaded'
import { CommonTextPickerSiftDrawer } from '../../../../common/pickers/common_text_picker_sift_drawer'
import { useScreenState } from '../../../../kit/life/use_screen_state'
import type { PageProps } from '../../../../kit/navigation/qor_routes'
import { ZVSheet } from '../../../../kit/sheets/zv_sheet'
import { questionName, schoolNames } from '../models/monitor_figures'
import { isWholeQuestion } from '../models/monitor_records'
import { askReview, askTeachers } from '../monitor_requests'
import { LandscapePage } from '../views/landscape_page'
import { ChoiceBar } from '../views/monitor_parts'
import { BarChart } from './bar_chart'
import { type ProgressBars, progressOption } from './bar_chart_options'
import { type ChartSource, ProgressChartState } from './progress_chart_state'
import '../views/monitor_column.css'

/** The questions, or the teachers of one question, as bars. */
export function QuestionMarkReviewBarChartPage({
  args,
}: PageProps<'/QuestionMarkReviewBarChartPage'>) {
  const { question_list: questions, current_question_id } = args
  // An entry without an id stands for all questions. Its rows are labelled with seqName, while
  // those of an entry with an id are labelled with userName.
  const idAt = (index: number) => questions[index]?.questionId
  // This is -1 when no entry has the current id, and Math.max below then falls back to entry 0.
  const current = questions.findLastIndex(({ questionId }) => questionId === current_question_id)
  return (
    <ChartPage
      titleOf={(index) => (idAt(index) === undefined ? '各题进度柱状图' : '本题教师进度柱状图')}
      drawerTitle="选题"
      entries={questions.map(questionName)}
      index={Math.max(current, 0)}
      rows={args.dataSource}
      fetch={(index, signal) => askReview({ examPaperId: args.exam_paper_id }, idAt(index), signal)}
      barsOf={(rows, index) =>
        rows
          .filter((row) => !isWholeQuestion(row))
          .map((row) => ({
            label: (idAt(index) === undefined ? row.seqName : row.userName) ?? '',
            marked: row.markedCount,
            arbitrations: row.arbitrateCount,
            exceptions: row.doubleMarkedExceptionCount,
          }))
      }
    />
  )
}

/** The teachers of all schools, or of one, as bars. */
export function TeacherProgressBarChartPage({ args }: PageProps<'/TeacherProgressBarChartPage'>) {
  const { exam_paper_id, school_list: schools } = args
  // The drawer's entries are one ahead of the schools: entry 3 is schools[2]. Entry 0 looks up
  // schools[-1], which is undefined, so no school id is passed and the teachers of all schools are
  // asked for.
  return (
    <ChartPage
      titleOf={() => '教师进度柱状图'}
      drawerTitle="选择学校"
      entries={schoolNames(schools)}
      index={args.current_school_index}
      rows={args.teacher_progress_list}
      fetch={(index, signal) => askTeachers(exam_paper_id, schools[index - 1]?.schoolId, signal)}
      barsOf={(rows) =>
        rows.map((row) => ({
          label: row.teacherName,
          marked: row.markedTaskCount,
          arbitrations: row.causeArbitrationCount,
          exceptions: row.doubleMarkedExceptionCount,
        }))
      }
    />
  )
}

interface ChartPageProps<Row> extends ChartSource<Row> {
  titleOf: (index: number) => string
  drawerTitle: string
  entries: readonly string[]
  /**
   * The index tells what the rows are about, since the same record type can be labelled as a
   * question or as a teacher.
   */
  barsOf: (rows: readonly Row[], index: number) => ProgressBars[]
}

const ChartPage = observer(function ChartPage<Row>(props: ChartPageProps<Row>) {
  // The index is a getter over the load's query, so it has to be read while rendering. Before a
  // load has a query it is the index the page was opened with.
  const { rows, index } = useScreenState(() => new ProgressChartState(props))
  const drawer = (
    <CommonTextPickerSiftDrawer
      title={props.drawerTitle}
      dataSource={props.entries}
      selectedIndex={index}
      onSelected={(chosen) => void rows.start(chosen)}
    />
  )
  // A render builds a new option object, but BarChart compares its JSON text, so equal content
  // leaves the chart as the user has scrolled it.
  return (
    <LandscapePage title={props.titleOf(index)}>
      <ChoiceBar
        name={props.entries[index] ?? ''}
        onTap={() => ZVSheet.sheet(() => drawer, { side: 'right' })}
      />
      <div className="monitor-column__rest">
        <QorLoaded load={rows}>
          {(loaded) => <BarChart option={progressOption(props.barsOf(loaded, index))} />}
        </QorLoaded>
      </div>
    </LandscapePage>
  )
})
