/*
 * Renders the page for each kind of analysis. `content` has `resultsOf` turn the query into
 * results, looking only among what the user may see, and builds a heading and two tables from
 * them. An unknown id and a forbidden one end in the same refusal, so the page doesn't reveal
 * which it was.
 */
import { decimalText, percentOf, sumScores } from '../../src/common/format/exact_numbers'
import { Classworks } from '../classwork/classworks'
import { analysisRecords } from '../classwork/task_records'
import { gradeClassName } from '../school/school'
import { Refusal } from '../server/refusal'
import { html, type Piece } from '../web/html'
import { card, closeButton, heading, table } from '../web/page_parts'
import type { PageCall, WebPage } from '../web/web_page'
import {
  analysedExams,
  analysedHomework,
  combinedExams,
  isPublished,
  levelScoreExams,
} from './analysed_work'
import {
  classworkResults,
  examResults,
  homeworkResults,
  type Results,
  type StudentResult,
} from './results'

const scopes = { class: '班级分析', school: '校级分析', group: '分组分析', union: '联考分析' }

/** By the share of the points, from the best down. */
const bands = [
  { name: '优秀（85%及以上）', from: 85 },
  { name: '良好（70%～85%）', from: 70 },
  { name: '及格（60%～70%）', from: 60 },
  { name: '待提高（60%以下）', from: 0 },
]

/** One page for every analysis: the classes' averages and the distribution of what is marked. */
export const analysisPage: WebPage = {
  types: [
    ...Object.keys(scopes).map((scope) => `anal-${scope}`),
    'practice-anal',
    'homework-anal',
    'score-anal',
  ],
  content(call) {
    const results = resultsOf(call)
    if (!results) throw new Refusal('NO_PERMISSION', '没有找到这份分析，或您无权查看')
    return [
      heading(
        results.title,
        `${nameOf(call.query)} · 满分${decimalText(results.full)}分 · 均分和分布只计全部批完的学生`,
        closeButton,
      ),
      card('班级均分', averages(results)),
      card('成绩分布', distribution(results.students)),
    ]
  },
}

function resultsOf(call: PageCall): Results | undefined {
  const { state, user, query } = call
  const type = query.get('type')
  // Query values are text, so ids are compared as text. A missing parameter is null and matches no
  // id.
  const is = (key: string, id: unknown) => query.get(key) === String(id)
  if (type === 'practice-anal') {
    const homework = analysedHomework(call).find(({ id }) => is('homeworkId', id))
    return homework && homeworkResults(homework)
  }
  if (type === 'homework-anal') {
    const classwork = state.part(Classworks).all.find(({ plan }) => is('homeworkId', plan.id))
    // One analysis record for this user is enough to open the classwork; with none, the result is
    // undefined and the page refuses.
    return classwork && analysisRecords(classwork, user)[0] && classworkResults(classwork)
  }
  // For the remaining types a matching combined exam takes precedence over `examinationId`.
  const combined = combinedExams(call).find(({ id }) => is('bindExaminationId', id))
  if (combined) return examResults(combined.name, combined.papers)
  // `levelScoreExams` also lists exams that aren't published yet, so they are taken out here.
  const exams =
    type === 'score-anal' ? levelScoreExams(call).filter(isPublished) : analysedExams(call)
  const paper = exams.find(({ plan }) => is('examinationId', plan.id))
  return paper && examResults(paper.plan.sheet.title, [paper])
}

function nameOf(query: URLSearchParams): string {
  const asked = (query.get('currentType') ?? query.get('type') ?? '').toLowerCase()
  // The end of the type decides: `anal-class` gives 班级分析, while `practice-anal` without a
  // `currentType` matches no scope and leaves the name empty.
  const [, name = ''] = Object.entries(scopes).find(([scope]) => asked.endsWith(scope)) ?? []
  const scale = query.get('unionLevelScore')
  return scale === null ? name : `${name} · ${scale === 'true' ? '联考' : '校内'}赋分`
}

function sumOf(students: readonly StudentResult[], key: 'marked' | 'score' | 'full'): number {
  return Number(sumScores(students.map((one) => one[key])))
}

function averages({ classorgs, students }: Results): Piece {
  const rows = classorgs.map((classorg) => {
    const own = students.filter((one) => one.classorg === classorg)
    const complete = own.filter(({ isComplete }) => isComplete)
    // The rate is all points scored over all points possible, not the mean of the students' rates:
    // 40 of 50 and 90 of 100 make 130 of 150, about 86.7%, not 85%.
    const [score, full] = [sumOf(complete, 'score'), sumOf(complete, 'full')]
    // Dashes stand for a class without complete students, where the average would divide by zero.
    const figures =
      complete.length > 0
        ? [decimalText(score / complete.length), `${decimalText(percentOf(score, full))}%`]
        : ['-', '-']
    return [gradeClassName(classorg), sumOf(own, 'marked'), complete.length, ...figures]
  })
  return table(['班级', '已批作答', '批完学生', '平均分', '得分率'], rows)
}

function distribution(students: readonly StudentResult[]): Piece {
  // `find` takes the first bound that is reached, so the bands must stay in descending order: 51
  // of 60 is 85% and falls in the top band, 50 of 60 in the second.
  const reached = students
    .filter(({ isComplete }) => isComplete)
    .map(({ score, full }) => bands.find(({ from }) => percentOf(score, full) >= from))
  const rows = bands.map((band) => {
    const { length } = reached.filter((one) => one === band)
    // With nobody complete the maximum is 1, as a meter needs one above zero.
    return [band.name, length, html`<meter value="${length}" max="${reached.length || 1}"></meter>`]
  })
  return table(['得分率', '人数', '占比'], rows)
}
