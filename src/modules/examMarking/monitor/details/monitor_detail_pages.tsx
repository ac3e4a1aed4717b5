/*
 * Shows two landscape detail tables, one teacher by question and one question by teacher. Each
 * page gives DetailPage a request and a function that makes a DetailRow of a record. DetailPage
 * loads the records, converts them once on arrival, and hands the rows to a sortable table. The
 * figure columns are shared, so the pages differ just in the title, the first column and the
 * source of the rows.
 */
import { useState } from 'react'
import { QorLoadedTable } from '../../../../common/table/qor_loaded_table'
import type { QorColumn } from '../../../../common/table/qor_table'
import { QorTableSort } from '../../../../common/table/qor_table_sort'
import type { PageProps } from '../../../../kit/navigation/qor_routes'
import { done, type QorAnswer } from '../../../../net/ask'
import { rateText } from '../models/monitor_figures'
import { askMarkers, askQuestions } from '../monitor_requests'
import { LandscapePage } from '../views/landscape_page'
import { type DetailRow, questionRow, teacherRow } from './detail_row'
import { useLoad } from './use_load'

/** One teacher, question by question. */
export function MonitorTeacherProgressDetailPage({
  args,
}: PageProps<'/MonitorTeacherProgressDetailPage'>) {
  const whose = { examPaperId: args.exam_paper_id, teacherId: args.teacher_id }
  return (
    <DetailPage
      subject={args.teacher_name}
      firstTitle="题号"
      fetch={(signal) => askQuestions(whose, signal)}
      rowOf={questionRow}
    />
  )
}

/** One question, teacher by teacher. */
export function MonitorTotalReviewDetailPage({ args }: PageProps<'/MonitorTotalReviewDetailPage'>) {
  // Whether the question has answers comes from the page's arguments, not from the teacher
  // records. Without answers a row has no total, marked count or progress to show.
  return (
    <DetailPage
      subject={args.question_seq_name}
      firstTitle="姓名"
      fetch={(signal) => askMarkers({ examPaperId: args.exam_paper_id }, args.question_id, signal)}
      rowOf={(record) => teacherRow(record, args.has_student_answer)}
    />
  )
}

/**
 * The keys are the sort keys that the columns below may name. They return raw numbers or
 * undefined, never the shown text, since as text "100%" would sort before "20%".
 */
const sortValues = {
  markedCount: (row: DetailRow) => row.markedCount,
  progress: (row: DetailRow) => row.progress,
  causeArbitrationCount: (row: DetailRow) => row.causeArbitrationCount,
  causeArbitrationRate: (row: DetailRow) => row.causeArbitrationRate,
  exception: (row: DetailRow) => row.exception,
  exceptionRate: (row: DetailRow) => row.exceptionRate,
}

/**
 * The total has no sortKey because it can be a word instead of a number.
 */
const figures: QorColumn<DetailRow, keyof typeof sortValues>[] = [
  { title: '总量', cell: (row) => row.total },
  { title: '已阅', cell: (row) => row.markedCount ?? '-', sortKey: 'markedCount' },
  { title: '进度', cell: (row) => row.progressText, sortKey: 'progress' },
  {
    title: '产生仲裁量',
    // With ?? a count of 0 stays "0" and just an absent one turns into "-".
    cell: (row) => row.causeArbitrationCount ?? '-',
    sortKey: 'causeArbitrationCount',
  },
  {
    title: '产生仲裁率',
    cell: (row) => rateText(row.causeArbitrationRate),
    sortKey: 'causeArbitrationRate',
  },
  { title: '阅卷异常', cell: (row) => row.exception ?? '-', sortKey: 'exception' },
  {
    title: '已阅中异常\n占比',
    cell: (row) => rateText(row.exceptionRate),
    sortKey: 'exceptionRate',
  },
]

function DetailPage<T>(props: {
  subject: string
  firstTitle: string
  fetch: (signal: AbortSignal) => Promise<QorAnswer<T[]>>
  rowOf: (record: T) => DetailRow
}) {
  const load = useLoad(async (signal) => {
    const answer = await props.fetch(signal)
    // An answer that is not done passes through unchanged, so the table can show the failure. map
    // also passes an index, which rowOf must not mistake for an option; teacherRow is therefore
    // wrapped above.
    return answer.status === 'done' ? done(answer.value.map(props.rowOf)) : answer
  })
  // Created once by the initializer, so the chosen order outlives a new render.
  const [sort] = useState(() => new QorTableSort(sortValues))
  const first = { title: props.firstTitle, cell: (row: DetailRow) => row.name }
  // Eight columns of at least 77 each need a width of 616, which suits the landscape page.
  const columns = [first, ...figures].map((column) => ({ ...column, minWidth: 77 }))
  return (
    <LandscapePage title={`明细（${props.subject}）`}>
      <QorLoadedTable load={load} sort={sort} columns={columns} />
    </LandscapePage>
  )
}
