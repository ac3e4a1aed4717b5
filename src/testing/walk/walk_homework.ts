/*
 * Makes a short homework out of the first one in the sandbox and puts it at the front of the list.
 * Its first class is copied with fewer students, and a plan with three questions becomes a module
 * whose callback hands in the works. The mode decides how many students there are, whether markers
 * share the work, and whether the answers are reported at once.
 */
import type { Homework } from '../../../sandbox/homework/homework'
import { HomeworkModule, type ModulePlan } from '../../../sandbox/homework/homework_module'
import type { SandboxState } from '../../../sandbox/school/sandbox_state'
import {
  calculations,
  equation,
  straightLine,
} from '../../../sandbox/sheets/questions/math_questions'
import type { HomeworkMarkingMode } from '../../modules/homeworkMarking/models/homework_marking_mode'

const day = 24 * 3600_000
/**
 * A bigint, since a number of this size can't tell neighbouring ids apart: the homework's and the
 * module's, one higher, would round to the same value.
 */
const firstId = 1_900_000_000_000_000_000n

/** With points, without, and with points of two digits and two pictures. */
const questions: ModulePlan['questions'] = [
  { seq: 1, name: '第1题', section: '一、计算题', fullScore: 4, parts: [equation] },
  { seq: 2, name: '第2题', section: '一、计算题', fullScore: undefined, parts: [straightLine] },
  { seq: 3, name: '第3题', section: '二、解答题', fullScore: 20, parts: calculations },
]

export const homeworkPeople = { teacher: 'teacher', colleague: 'md_j02_math_1' }

/** Adds a homework with every kind of question, short enough to be marked to the end. */
export function addShortHomework(
  state: SandboxState,
  mode: HomeworkMarkingMode,
): { homework: Homework; module: HomeworkModule } {
  const [first] = state.homework.all
  const [given] = first?.classes ?? []
  if (!first || !given) throw new Error('nobody to mark')
  const colleague = state.account(homeworkPeople.colleague)
  const isUnified = mode === 'unified'
  const students = given.classorg.students.slice(0, isUnified ? 5 : 3)
  // Both levels are copied, so the original class keeps all its students.
  const classes = [{ ...given, classorg: { ...given.classorg, students } }]
  // Also the time of every hand-in, which therefore lies within the period, a day from either end.
  const now = Date.now()
  const plan: ModulePlan = {
    id: firstId + 1n,
    type: 'FREELY',
    classes,
    period: { start: now - day, end: now + day },
    questions,
    allowsLate: true,
    isPersonal: false,
    markingStatus: 'MARKING',
    unified: isUnified ? { markers: [given.teacher, colleague], allowsAssist: true } : undefined,
  }
  const module = new HomeworkModule(plan, ({ works }) => {
    for (const work of works) work.handIn(now, questions)
    if (mode !== 'exception') return
    // Three students with three answers each give nine reports: three UPLOAD_ERROR for question 3
    // and six BLURRING.
    for (const answer of works.flatMap(({ answers }) => answers))
      answer.report(answer.question.seq === 3 ? 'UPLOAD_ERROR' : 'BLURRING', colleague)
  })
  const homework = { ...first, id: firstId, name: '短练习', classes, modules: [module] }
  ;(state.homework.all as Homework[]).unshift(homework)
  return { homework, module }
}
