/*
 * Drives the filter bar against a fake server whose replies are held back, so that a test decides
 * when and in which order the lists arrive. Before each test the host, the server and the user's
 * school years are set anew; openBar then picks the request path and opens the bar, and answer
 * lets one held request go. The choices that the bar reports are collected in told.
 */
import { beforeEach, expect, test } from 'vitest'
import { setHost } from '../../host/current_host'
import type { QorJsonValue } from '../../json/qor_json'
import { kind } from '../../json/qor_model'
import { ZVEventBus } from '../../kit/events/zv_event_bus'
import { QorTermininfo } from '../../model/qor_termininfo'
import { QorLogin } from '../../model/qor_user_record'
import { FakeServer } from '../../testing/fake_server'
import { MemoryHost } from '../../testing/memory_host'
import { screenLife } from '../../testing/screen_life'
import { settle } from '../../testing/settle'
import { FilterRefreshEvent } from './filter_events'
import { QorUser } from '../../model/qor_user'
import { FilterBarState } from './filter_bar_state'
import type { FilterChoice } from './filter_choice'
import type { FilterState } from './filter_state'

const semester = (code: string, status = '') => ({ semester: code, status })
/**
 * 2024 has no semesters, so that stepping has a year to skip, and the mark NOW makes the second
 * semester of 2026 the current one.
 */
const terms = [
  { year: 2023, termName: '2023学年', semesters: [semester('FIRST')] },
  { year: 2024, termName: '2024学年', semesters: [] },
  { year: 2025, termName: '2025学年', semesters: [semester('FIRST'), semester('SECOND')] },
  {
    year: 2026,
    termName: '2026学年',
    status: 'NOW',
    semesters: [semester('FIRST'), semester('SECOND', 'NOW')],
  },
]

const math = { code: 'MATH', name: '数学', seq: 2 }
const chinese = { code: 'CHINESE', name: '语文', seq: 1 }
const physics = { code: 'PHYSICS', name: '物理', seq: 3 }

let server: FakeServer
let path: string
let release: (at?: number) => Promise<void>
let told: FilterChoice[]
let bar: FilterBarState

/** Answers the oldest request, or the one at this place; without data it fails. */
async function answer(data?: QorJsonValue, place = 0): Promise<void> {
  // An empty array is truthy, so answer([]) is a reply without courses and not a failure.
  if (data) server.reply(path, data)
  else server.cut(path)
  await release(place)
}

const grades = (filter: FilterState) => filter.listOf('grade').map(({ name }) => name)
const subjects = (filter: FilterState) => filter.listOf('subject').map(({ name }) => name)
const shown = ({ choice }: FilterState) =>
  `${choice.term?.year} ${choice.semester?.semester} ${choice.grade.name} ${choice.subject.name}`

function step(filter: FilterState, way: 'previous' | 'next'): void {
  // An undefined neighbour is what a disabled arrow stands for, so a test can't step past the end
  // unnoticed.
  const term = filter.nearTerms[way]
  if (!term) throw new Error('the arrow is disabled')
  filter.chooseTerm(term)
}

function pick(bar: FilterBarState, part: 'grade' | 'subject', name: string): void {
  const option = bar.filter.listOf(part).find((one) => one.name === name)
  if (!option) throw new Error(`${name} is not offered`)
  bar.choose(part, option)
}

function openBar(isAllCourse: boolean): void {
  path = isAllCourse ? 'course/list' : 'gradeandsubjectbyroles'
  // Must come before open, which sends the first request at once.
  release = server.hold(path)
  bar = new FilterBarState(isAllCourse, (choice) => told.push(choice))
  bar.open(screenLife().signal)
}

beforeEach(() => {
  setHost(new MemoryHost())
  server = new FakeServer()
  told = []
  // The user is a shared instance and some tests replace its school years, so they are put back
  // here.
  QorUser.instance.updateUserFromLogin(QorLogin({ authtoken: 't', user: { id: 7, schoolId: 1 } }))
  QorUser.instance.updateUserFromTermininfo(kind.list(QorTermininfo)(terms))
})

test('the lists are in order, a shared subject stands once, and a grade narrows the subjects', async () => {
  openBar(false)
  expect(grades(bar.filter)).toEqual(['全部年级'])
  // Given out of order on purpose: by seq J00 is 0, P03 is 3 and J02 is 8, and math comes under
  // two grades.
  await answer({ J02: [physics, math], P03: [math, chinese], J00: [] })
  expect(grades(bar.filter)).toEqual(['全部年级', '新初一', '三年级', '初二'])
  expect(subjects(bar.filter)).toEqual(['全部学科', '语文', '数学', '物理'])
  pick(bar, 'subject', '语文')
  pick(bar, 'grade', '初二')
  expect(subjects(bar.filter)).toEqual(['全部学科', '数学', '物理'])
  // Picking the grade put the subject back to all, hence the empty code in the second report.
  expect(told.map(({ grade, subject }) => [grade.code, subject.code])).toEqual([
    ['', 'CHINESE'],
    ['J02', ''],
  ])
})

test('each step shows at once, skips a year without semesters, and only its own grades', async () => {
  openBar(false)
  await answer({ J01: [math] })
  pick(bar, 'grade', '初一')
  const drawer = bar.filter.copy()
  step(drawer, 'previous')
  expect(shown(drawer)).toBe('2025 FIRST 全部年级 全部学科')
  // From 2025 this lands on 2023, as 2024 is left out of the neighbours.
  step(drawer, 'previous')
  expect([shown(drawer), drawer.nearTerms.previous]).toEqual([
    '2023 FIRST 全部年级 全部学科',
    undefined,
  ])
  // 2023 has a single semester, at place 0, so there is nothing on either side.
  expect(drawer.nearSemesters).toEqual({ previous: undefined, next: undefined })
  // Two requests are held now, for 2025 and for 2023; place 1 is the later one. The reply for 2025
  // comes after it and must not replace the grades of 2023.
  await answer({ J03: [math] }, 1)
  expect(server.requests(path).at(-1)).toMatchObject({ year: ['2023'], semester: ['FIRST'] })
  await answer({ J02: [math] })
  expect(grades(drawer)).toEqual(['全部年级', '初三'])

  // cancelled, nothing of it is left; confirmed, all of it counts
  expect([shown(bar.filter), grades(bar.filter)]).toEqual([
    '2026 SECOND 初一 全部学科',
    ['全部年级', '初一'],
  ])
  bar.confirm(drawer)
  expect(grades(bar.filter)).toEqual(['全部年级', '初三'])
  expect(told.at(-1)?.term?.year).toBe(2023)
})

test('lists that failed to load are asked for again when they are needed', async () => {
  openBar(false)
  await answer()
  // The first load has failed, so this one asks again; the next call finds the lists loaded and
  // sends nothing, which leaves two requests in all.
  void bar.filter.options.load()
  await answer({ J01: [math] })
  void bar.filter.options.load()
  await settle()
  expect([grades(bar.filter), server.asked.length]).toEqual([['全部年级', '初一'], 2])
})

test('new school years lead back to the current one, and the whole school stays on offer', async () => {
  const course = { code: 'C', name: '', gradeName: '', subjectCode: 'MATH', subjectName: '数学' }
  openBar(true)
  await answer([
    { ...course, gradeCode: 'J01', seq: 1, active: true },
    { ...course, gradeCode: 'J02', seq: 1, active: false },
  ])
  expect(grades(bar.filter)).toEqual(['全部年级', '初一'])
  pick(bar, 'grade', '初一')
  QorUser.instance.updateUserFromTermininfo(kind.list(QorTermininfo)([{ ...terms[3], year: 2027 }]))
  // Refreshing moves the term but keeps the chosen grade, even though the new list is empty, and
  // it doesn't call the callback: told still holds just the pick above.
  ZVEventBus.fire(new FilterRefreshEvent())
  await answer([])
  expect(server.requests(path)[1]).toMatchObject({ year: ['2027'] })
  expect([shown(bar.filter), told.length]).toEqual(['2027 SECOND 初一 全部学科', 1])
})

test('a user without a current semester can step back to the last one', async () => {
  QorUser.instance.updateUserFromTermininfo(kind.list(QorTermininfo)(terms.slice(0, 3)))
  openBar(false)
  await settle()
  // Without a semester no lists are requested. The missing term counts as the place after the
  // last, so there is a previous year but no next one.
  expect([server.asked, bar.filter.nearTerms.next]).toEqual([[], undefined])
  step(bar.filter, 'previous')
  expect(shown(bar.filter)).toBe('2025 FIRST 全部年级 全部学科')
})
