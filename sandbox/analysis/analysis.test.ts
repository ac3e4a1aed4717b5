import { expect, test } from 'vitest'
import type { QorJsonValue } from '../../src/json/qor_json'
import { endpoints } from '../domains/domains'
import { SandboxState } from '../school/sandbox_state'
import { Api } from '../server/api'
import { html } from '../web/html'
import { analysisPage } from './analysis_page'

const state = new SandboxState(() => {})
const teacher = state.account('teacher')

test('the page shows what was marked a moment ago, to those whom the exam concerns', () => {
  const paper = state.exams.papers.find(({ plan }) => plan.sheet.title === '初二数学期中联考')
  const mission = paper?.missions('exam').find(({ isMarked }) => !isMarked)
  if (!paper || !mission) throw new Error('nothing to mark')
  const query = new URLSearchParams({ type: 'anal-class', examinationId: String(paper.plan.id) })
  const shown = (user = teacher) =>
    html`${analysisPage.content({ state, user, query, token: '', origin: '' })}`.text
  const before = shown()
  const marking = { itemScores: [0], total: 0, markingDataUrl: '' }
  mission.save(teacher, new Map(mission.details.map((detail) => [detail, marking])))
  expect(shown()).not.toBe(before)
  expect(() => shown(state.account('nophone'))).toThrow('无权查看')
})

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
  expect([
    post('student/editstuuserinfo', { ...info, classorgId: 31078, stuUserId: other.id }),
    post('student/resetpassword', [own.id, other.id]),
    post('positions', { classorgId: 31077, type: 'STUDY_MONITOR', monitors: [other.id] }),
    post('student/editstuuserinfo', { ...info, classorgId: 31077, stuUserId: own.id }),
  ]).toEqual(['NO_PERMISSION', 'STUDENT_NOT_FOUND', 'STUDENT_NOT_FOUND', 'SUCCESS'])
  expect(own).toMatchObject({ name: '王一诺', stuNo: '', cityRegNo: '', schoolRegNo: '1234' })
  expect(own.password).toBeUndefined()
})
