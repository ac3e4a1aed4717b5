/*
 * Answers the requests for the lists of analysed exams and homework. Every endpoint takes the same
 * path: fetch what the call may list, keep what fits the query, then let `page` cut out a page and
 * turn its entries into records for the user. The two functions at the end translate between the
 * query's names and those that `fits` expects.
 */
import {
  analysedExams,
  analysedHomework,
  combinedExams,
  combinedRecord,
  examRecord,
  homeworkRecord,
  levelScoreExams,
  levelScoreRecord,
} from '../analysis/analysed_work'
import { fits } from '../analysis/work_filter'
import type { ExamPaper } from '../exams/exam_paper'
import { type Homework, moduleOf } from '../homework/homework'
import { endpoint, type Endpoint } from '../server/endpoint'
import { int, oneOf, text, type Values } from '../server/kinds'
import { page } from '../server/page'

const common = { pageNum: int, pageSize: int, subject: text, year: text, semester: text }
const examQuery = { ...common, gradeCode: text, startDayMs: text, endDayMs: text }
const homeworkQuery = {
  ...common,
  grade: text,
  startTime: text,
  endTime: text,
  type: oneOf('', 'FREELY', 'ONLINE'),
  status: oneOf('', 'PROCESSING', 'FINISHED'),
}

/** The lists of the first tab. That of classwork is the classwork centre's. */
export const analysis: Endpoint[] = [
  endpoint(
    'GET',
    'examcenter/teacher/exam/analysislist_v2',
    { query: examQuery },
    (call, query) => {
      // Filtering comes before paging, so that pages are cut from the matches alone.
      const found = analysedExams(call).filter((paper) => examFits(paper, query))
      return page(found, query, (paper) => examRecord(paper, call.user))
    },
  ),
  endpoint(
    'GET',
    'examcenter/teacher/examinationbind/analysislist',
    { query: { ...examQuery, status: oneOf('PUBLISHED') } },
    (call, query) => {
      // A combined exam is judged by its first paper alone, so it needs at least one, and the
      // grade, subject and days of the others have no influence.
      const found = combinedExams(call).filter(({ papers }) => examFits(papers[0], query))
      return page(found, query, (exam) => combinedRecord(exam, call.user))
    },
  ),
  endpoint(
    'GET',
    'examcenter/teacher/levelScore/analysis/list',
    { query: examQuery },
    (call, query) => {
      const found = levelScoreExams(call).filter((paper) => examFits(paper, query))
      return page(found, query, (paper) => levelScoreRecord(paper, call.user))
    },
  ),
  endpoint(
    'GET',
    'homework/teacher/homework/analysis/list',
    { query: homeworkQuery },
    (call, query) => {
      const found = analysedHomework(call).filter((homework) => homeworkFits(homework, query))
      return page(found, query, (homework) => homeworkRecord(homework, call.user))
    },
  ),
]

function examFits({ plan }: ExamPaper, query: Values<typeof examQuery>): boolean {
  // Exam queries name the grade and the days differently from homework queries, which can be
  // handed to `fits` as they are.
  const { gradeCode: grade, subject, startDayMs: startTime, endDayMs: endTime } = query
  return fits(plan, { grade, subject, startTime, endTime })
}

function homeworkFits(homework: Homework, query: Values<typeof homeworkQuery>): boolean {
  const { gradeCode, subjectCode, createdAt, type } = homework
  // Homework without a period gets the end 0 and so counts as over. The clock is read at each
  // request, so homework moves from PROCESSING to FINISHED without being changed.
  const isOver = (moduleOf(homework).plan.period?.end ?? 0) < Date.now()
  // An empty type or status in the query lets everything through: homework of type ONLINE is found
  // by '' and by 'ONLINE', but not by 'FREELY'.
  return (
    fits({ gradeCode, subjectCodes: [subjectCode], startTime: createdAt }, query) &&
    ['', type].includes(query.type) &&
    ['', isOver ? 'FINISHED' : 'PROCESSING'].includes(query.status)
  )
}
