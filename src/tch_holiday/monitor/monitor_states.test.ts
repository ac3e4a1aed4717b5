/*
 * Tests the states of the monitor against a fake server: what they ask for, what they keep and
 * what they drop when a request fails or is overtaken. A test lays out the replies, opens a state,
 * acts on it and looks at its rows and at the requests made. Replies are matched by a part of
 * their name, so they must be laid out before the state is opened. The two tables at the end check
 * texts that the models derive, without any request.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { ZVToast } from '../../kit/feedback/zv_toast'
import { FakeSchool } from '../../testing/fake_school'
import { opened } from '../../testing/screen_life'
import { settle } from '../../testing/settle'
import { ClassorgInfoModel } from '../models/classorg_info_model'
import {
  correctRateText,
  HomeworkStudentScoreModel,
  StudentAnswerInfoModel,
} from '../models/monitor_student_models'
import { MonitorVideoClazzDetailState } from './class_pages/monitor_video_clazz_detail_state'
import { MonitorFrameState } from './monitor_frame_state'
import { classArguments, type Monitored } from './monitor_view'
import { ClassRowsState } from './tabs/class_rows_state'
import { MonitorMarkingState } from './tabs/monitor_marking_state'
import { MonitorStudentState } from './tabs/monitor_student_state'

/**
 * Only the first class has names. The second has a bare id, so the grade in its full name has to
 * come from the first.
 */
const first = ClassorgInfoModel({ classorgId: 1, gradeName: '七年级', gradeClassName: '启航班' })
const second = ClassorgInfoModel({ classorgId: 2 })
const of: Monitored = {
  homeworkId: 7,
  homeworkName: '',
  type: undefined,
  classOrgList: [first, second],
  rangeText: '',
  holidayTaskId: undefined,
}

let server: FakeSchool
// A new server each time, so that neither replies nor recorded requests reach the next test.
beforeEach(() => {
  server = new FakeSchool()
})

const marking = (more: { gradeCode?: string } = {}) =>
  opened(
    new MonitorMarkingState({
      kind: 'marking',
      of,
      way: '按班',
      ways: [],
      hasCorrectRate: false,
      ...more,
    }),
  )

const names = ({ rows }: MonitorMarkingState) => rows.value?.map(({ name }) => name)

test('an unreadable reply is a failure that is told', async () => {
  server.reply('info', { showTabMonitorOnline: 'yes' })
  const frame = await opened(MonitorFrameState.ofInfo(7, () => []))
  expect([frame.tabs.status, ZVToast.messages.at(-1)?.text]).toEqual(['failed', '加载失败'])
})

test('the marking tab names classes in full, and never shows them as markers', async () => {
  server.reply(
    'mission',
    [1, 2].map((key) => ({ key, name: `${key}班` })),
  )
  // With a grade code the name is built from the code, J01 and 1班 giving 初一1班, although the list
  // calls class 1 启航班.
  expect(names(await marking({ gradeCode: 'J01' }))).toEqual(['初一1班', '初一2班'])
  // Without a code the list decides: class 1 has its own name there, while class 2 gets the grade
  // 七年级 before its 2班.
  const tab = await marking()
  expect(names(tab)).toEqual(['启航班', '七年级2班'])

  // Held back, the reply for the classes is still under way when the way changes to 按人, and must
  // not fill the rows once released.
  const release = server.hold('mission')
  // A success without data counts as an empty list, and its message becomes the text shown for it.
  server.replyRaw('reviewer', () => ({ code: 'SUCCESS', msgDetail: '无需批改' }))
  tab.select('按班')
  tab.select('按人')
  // Looked at before anything is awaited: the rows of the classes must be gone at once, not when
  // the markers come.
  expect(names(tab)).toBeUndefined()
  await release()
  expect([tab.way, names(tab), tab.emptyText]).toEqual(['按人', [], '无需批改'])
})

test('rates and counts may come as texts, and what is no student takes nobody away', async () => {
  vi.stubGlobal('reportError', () => {})
  const student = { stuUserName: '甲', correctRate: '0.29', answerTime: '65' }
  // The null is left out while the student beside it stays. The texts "0.29" and "65" become
  // numbers.
  server.reply('student/list', [student, null])
  const { students } = await opened(new MonitorStudentState(of, first))
  expect(students.rows.value).toMatchObject([{ ...student, correctRate: 0.29, answerTime: 65 }])
})

test('classes without an id have their rows', async () => {
  server.reply('class_info', [{ name: '1班' }])
  server.reply('monitor/video', [{ classorgName: '2班' }])
  const tabs = await Promise.all([
    opened(ClassRowsState.progress(of)),
    opened(ClassRowsState.video(of)),
  ])
  // For arrays toMatchObject compares the length too, so a row dropped for want of an id would
  // fail here.
  expect(tabs.map(({ rows }) => rows.value)).toMatchObject([[{ name: '1班' }], [{ name: '2班' }]])
})

test('a failed order keeps the rows, a failed class does not', async () => {
  server.reply('student/list', [{ stuUserName: '甲' }])
  const { students, sort } = await opened(new MonitorStudentState(of, first))
  server.cut('student/list')
  // Sorting asks again about the same class, so the rows already there still belong to it and
  // outlast the failure.
  sort.toggle('STATUS')
  await settle()
  expect(students.rows.value).toHaveLength(1)
  students.choose(second)
  await settle()
  // The choice holds although its request failed. Rows of the first class under the second one's
  // name would be wrong, so there are none.
  expect([students.chosen, students.rows.value]).toEqual([second, undefined])
  // Before a choice the order is sent as an empty text. Once chosen it outlasts the change of
  // class, as the last request shows.
  expect(server.requests('student/list')).toEqual([
    { homeworkId: ['7'], classId: ['1'], sortType: [''] },
    { homeworkId: ['7'], classId: ['1'], sortType: ['STATUS'] },
    { homeworkId: ['7'], classId: ['2'], sortType: ['STATUS'] },
  ])
})

test('only the student who was tapped last, in the class shown, gets a sheet', async () => {
  server.reply('clazzdetail', [])
  // One sitting without fields is enough to tell a list from undefined.
  server.reply('studetail', [{}])
  const args = classArguments(of, { id: 2, name: '2班', gradeCode: 'J01' })
  const page = await opened(new MonitorVideoClazzDetailState(args))
  expect(page.chosen.gradeClassName).toBe('初一2班')
  // Both calls are made before either answer is in, so the second overtakes the first.
  const asked = await Promise.all([page.sittingsOf(1), page.sittingsOf(2)])
  expect(asked.map((sittings) => sittings?.length)).toEqual([undefined, 1])
  const late = page.sittingsOf(1)
  // Choosing another class has the same effect as tapping another student: the sittings under way
  // come to nothing.
  page.choose(first)
  expect(await late).toBeUndefined()
})

// 0.07 times 100 is 7.000000000000001 in floating point and must still read 7.0%. A rate of 0 is a
// rate, only null gives the dash.
test.each([
  [0.07, '7.0%'],
  [0, '0.0%'],
  [0.6667, '66.67%'],
  [null, '-'],
])('a rate of %s reads %s', (correctRate, text) => {
  expect(correctRateText(StudentAnswerInfoModel({ correctRate }))).toBe(text)
})

// Not having joined outweighs status and level. Level -1 means a correction in each status, yet
// worded differently, and level 2 changes nothing before the homework is handed in.
test.each([
  [null, 'MARKINGED', 1, '未参与'],
  [true, 'UN_SUBMIT', -1, '已提交待修正'],
  [true, 'UN_SUBMIT', 2, '未提交'],
  [true, 'SUBMITED', -1, '已提交待批改'],
  [true, 'MARKINGED', -1, '待修正'],
  [true, 'MARKINGED', 4, 'C'],
  [true, 'MARKINGED', null, ''],
])('joined %s, %s and level %s is evaluated as "%s"', (joined, status, level, text) => {
  expect(HomeworkStudentScoreModel({ joined, status, level }).evaluation).toBe(text)
})
