/*
 * Checks the analysis page, the totals behind it, the names of explanations and a head teacher's
 * rights. The tests share one `SandboxState`, so what one of them marks or edits remains for those
 * after it. Where a test needs work in a certain state, it looks for it or compares with figures
 * taken beforehand.
 */
import { expect, test } from 'vitest'
import type { QorJsonValue } from '../../src/json/qor_json'
import { endpoints } from '../domains/domains'
import { EarlierWork } from '../exams/earlier_work'
import { SandboxState } from '../school/sandbox_state'
import { sum } from '../school/sum'
import { Api } from '../server/api'
import { Explanations } from '../videos/explanations'
import { html } from '../web/html'
import { analysisPage } from './analysis_page'
import { examResults } from './results'

const state = new SandboxState(() => {})
const teacher = state.account('teacher')

test('the page shows what was marked a moment ago, to those whom the exam concerns', () => {
  const paper = state.exams.papers.find(({ plan }) => plan.sheet.title === '初二数学期中联考')
  // If nothing is left to mark, the test fails with an error instead of comparing two equal pages.
  const mission = paper?.missions('exam').find(({ isMarked }) => !isMarked)
  if (!paper || !mission) throw new Error('nothing to mark')
  const query = new URLSearchParams({ type: 'anal-class', examinationId: String(paper.plan.id) })
  // The page is rendered to text anew at each call, so two calls can be compared as strings.
  const shown = (user = teacher) =>
    html`${analysisPage.content({ state, user, query, token: '', origin: '' })}`.text
  const before = shown()
  const marking = { itemScores: [0], total: 0, markingDataUrl: '' }
  mission.save(teacher, new Map(mission.details.map((detail) => [detail, marking])))
  expect(shown()).not.toBe(before)
  expect(() => shown(state.account('nophone'))).toThrow('无权查看')
})

test('a score is that of a student whose answers are all marked; what was never scanned counts nothing', () => {
  const paper = state.exams.titled('初二年级第一学期综合素养测评')
  const work = new EarlierWork(state.sheets, 0)
  // This list must be taken before the marking, as the test then expects more complete students
  // than it holds.
  const before = examResults('', [paper]).students.filter(({ isComplete }) => isComplete)
  for (const mission of paper.missions('exam')) if (mission.isWaiting) work.mark(mission, teacher)
  const { full, students } = examResults('', [paper])
  const complete = students.filter(({ isComplete }) => isComplete)
  expect(complete.length).toBeGreaterThan(before.length)
  // The expected full score is added up from the paper itself. With uploaded groups of 10 and 12
  // points and another of 8 that isn't uploaded, it would be 22.
  const scanned = paper.plan.groups.filter(({ isUploaded }) => isUploaded)
  const points = scanned.flatMap(({ questions }) =>
    questions.flatMap(({ onSheet }) => onSheet.itemScores),
  )
  expect(full).toBe(sum(points))
  expect(complete.every(({ score }) => score <= full)).toBe(true)
})

test('an explanation bears the number that is printed beside its question', () => {
  const explanations = state.part(Explanations)
  const { plan } = state.exams.titled('初二年级第一学期综合素养测评')
  const names = explanations
    .of(teacher)
    .filter(({ paper }) => paper.id === plan.id)
    .map((one) => explanations.questionName(one))
  // As sets, neither order nor repeated names matter, but a missing or additional one fails.
  expect(new Set(names)).toEqual(new Set(['第12题', '第13题', '第17题', '第19题']))
})

/**
 * Only the code of the answer is returned, so refusals and successes fit in one list.
 */
const post = (path: string, params: QorJsonValue) =>
  new Api(state, endpoints).answerAs(teacher, {
    verb: 'POST',
    path: `usercenter/teacher/classorg/${path}`,
    params,
    origin: '',
  }).code

test('a head teacher changes the students of the own class, and no others', () => {
  const [own, other] = [31077, 31078].map(
    (id) => state.classorgs.find((one) => one.id === id)?.students[0],
  )
  if (!own || !other) throw new Error('nobody')
  const info = { phoneNumber: '', stuName: '王一诺', schoolRegNo: '1234' }
  // The calls run in this order: another class, a list mixing both classes, a monitor from the
  // other class, and at last a change within the own class.
  expect([
    post('student/editstuuserinfo', { ...info, classorgId: 31078, stuUserId: other.id }),
    post('student/resetpassword', [own.id, other.id]),
    post('positions', { classorgId: 31077, type: 'STUDY_MONITOR', monitors: [other.id] }),
    post('student/editstuuserinfo', { ...info, classorgId: 31077, stuUserId: own.id }),
  ]).toEqual(['NO_PERMISSION', 'STUDENT_NOT_FOUND', 'STUDENT_NOT_FOUND', 'SUCCESS'])
  expect(own).toMatchObject({ name: '王一诺', stuNo: '', cityRegNo: '', schoolRegNo: '1234' })
  // The refused reset named this student too, and must have left no password behind.
  expect(own.password).toBeUndefined()
})
