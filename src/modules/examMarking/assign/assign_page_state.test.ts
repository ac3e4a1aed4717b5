/*
 * Runs the assignment page state and the teacher picker state against a fake server, without
 * rendering a view. Before each test a page is opened, its first question chosen, and two teachers
 * given 12 and 5 of that question's 20 unmarked tasks; the tests start from those 17. Some then
 * change the server's replies or delay them, to check the order in which answers may arrive. The
 * input formatter has a table of its own and doesn't use the page.
 */
import { runInAction } from 'mobx'
import { beforeEach, expect, test, vi } from 'vitest'
import { ZVToast } from '../../../kit/feedback/zv_toast'
import { zvNavigator } from '../../../kit/navigation/zv_navigator'
import { FakeSchool, openedWith } from '../../../testing/fake_school'
import { screenLife } from '../../../testing/screen_life'
import { settle } from '../../../testing/settle'
import { toasts } from '../../../testing/toasts'
import type { TeacherModel } from '../models/teacher_model'
import { AssignPageState } from './assign_page_state'
import { TeacherPickerPageState } from './teacher_picker_page_state'
import { ZeroFilterFormatter } from './zero_filter_formatter'

/**
 * The phone number is built from the id, so teacher 101 has 138101; the search in the last test
 * relies on that.
 */
const teacher = (id: number) => ({ id, name: `师${id}`, phoneNumber: `138${id}`, gradeCode: '' })
const [a, b, c] = [teacher(101), teacher(102), teacher(103)]
const paper = { exam_paper_id: 1, course_code: 'J02MATH', school_name: '明德' }

let server: FakeSchool
let page: AssignPageState

beforeEach(async () => {
  server = new FakeSchool()
  server.reply('question_info', [
    { questionId: 55, seqName: '9', unMarkedCount: 20 },
    { questionId: 56, seqName: '10', unMarkedCount: 6 },
    { questionId: 57, seqName: '11', unMarkedCount: 20, doubleMarking: true },
  ])
  const origin = { teacher_id: 9, teacher_name: '原' }
  page = new AssignPageState({ ...paper, ...origin, need_select_question: true })
  page.open(screenLife().signal)
  await settle()
  choose(0)
  await pick([a, b])
  page.setCount(a, 12)
  page.setCount(b, 5)
})

/**
 * Does nothing when the questions haven't loaded or the index is past the end, since the slice is
 * then empty.
 */
function choose(at: number): void {
  for (const question of page.questions.value?.slice(at, at + 1) ?? [])
    page.chooseQuestion(question)
}

/**
 * The call to `addTeachers` can't be awaited at once: it ends only after the picker has been
 * closed, which happens here two lines later. Returns the teachers the picker was opened with, not
 * those it answered with.
 */
async function pick(teachers: TeacherModel[]): Promise<readonly TeacherModel[]> {
  const adding = page.addTeachers()
  const given = openedWith('/TeacherPickerPage').teachers
  zvNavigator.top?.close(teachers)
  await adding
  return given
}

test.each([
  ['2', '20', false, '20', []],
  ['2', '', false, '', []],
  ['2', '2.', false, '2', []],
  ['2', '-2', false, '2', []],
  ['2', '00', false, '2', ['指派任务量不能为0']],
  ['100', '00', false, '100', ['指派任务量不能为0']],
  ['2', '21', false, '2', ['超出当前可指派任务量']],
  ['320', '32', false, '32', []],
  ['2', '3', true, '2', ['该教师最大可分配数量为：0']],
  ['2', '', true, '', []],
])('a count of %s is edited to "%s" (locked: %s)', (old, text, isLocked, kept, toasts) => {
  // The messages are compared as a whole list, so those of the previous table row have to go
  // first.
  runInAction(() => (ZVToast.messages = []))
  const formatter = new ZeroFilterFormatter({ couldInputMax: 20, isLocked })
  // From "320" to "32" is accepted although 32 is above 20, because the text got shorter and is
  // still positive. From "100" to "00" is shorter too, but it is zero, so the old text stays and a
  // toast says why.
  expect(formatter.format({ text: old, caret: 1 }, { text, caret: 1 }).text).toBe(kept)
  expect(ZVToast.messages.map((message) => message.text)).toEqual(toasts)
})

test('each row may take what the others leave, and keeps its count through the picker', async () => {
  expect(page.rows.map((row) => row.couldInputMax)).toEqual([15, 8])
  // The copy of `a` shows that rows are matched by id, not by object. Teacher 103 is new and has
  // no count, so 12 of 20 are taken: 8 are left for 103, and 8 + 12 = 20 for 101.
  expect(await pick([c, { ...a }])).toEqual([a, b])
  expect(page.rows.map((row) => [row.count, row.couldInputMax])).toEqual([
    [undefined, 8],
    [12, 20],
  ])
  expect(page.isConfirmEnable).toBe(false)
})

test('counts that do not fit another question, or its double marking, are not sent', async () => {
  // The second question has 6 tasks against 17 typed, which leaves -11, so the limits drop to 1
  // and -6 and both counts are too high.
  choose(1)
  expect(await page.confirm()).toBe(false)
  const arrive = server.replyLate('teacher_question_task_info', { markingTeacherIds: [102] })
  // This question is marked twice, so confirming waits until it is known who marks it already.
  choose(2)
  expect(page.isConfirmEnable).toBe(false)
  await settle()
  await arrive()
  expect(page.rows.map((row) => row.isLocked)).toEqual([false, true])
  expect(page.isConfirmEnable).toBe(false)
  choose(0)
  expect(page.isConfirmEnable).toBe(true)
})

test('a refused assignment keeps its rows; one that succeeds goes out once', async () => {
  expect(await page.confirm()).toBe(false)
  server.reply('batch_assign_task_info')
  // Both calls start together: the second finds the first still running and gives false. The later
  // third call finds no rows, so two requests are recorded in all, the refused one and this one.
  expect(await Promise.all([page.confirm(), page.confirm()])).toEqual([true, false])
  await page.confirm()
  const assignTeacherInfo = [
    // the user has no school
    { teacherId: 101, schoolId: 0, count: 12 },
    { teacherId: 102, schoolId: 0, count: 5 },
  ]
  const body = { originTeacherId: 9, questionInfo: [{ settingDetailId: 55, assignTeacherInfo }] }
  expect(server.requests('batch_assign_task_info')).toMatchObject([body, body])
})

test('a slow server is waited for, and one that can not be reached is told of', async () => {
  server.reply('batch_assign_task_info')
  server.cut('question_info')
  expect([await page.confirm(), toasts()]).toEqual([false, ['请检查您的网络连接']])
  vi.useFakeTimers()
  server.reply('question_info', [{ questionId: 55 }])
  const release = server.hold('question_info')
  const sent = page.confirm()
  await settle(25_000)
  // Three lookups are held, one per teacher whose tasks are counted before sending.
  for (const _ of ['the giver', a, b]) await release()
  expect(await sent).toBe(true)
  vi.useRealTimers()
})

test('after a refusal the page says how many tasks are left', async () => {
  server.refuse('batch_assign_task_info', 'FAILED')
  server.reply('question_info', [{ questionId: 55, seqName: '9', unMarkedCount: 16 }])
  expect(await page.confirm()).toBe(false)
  await settle()
  // The refusal makes the page load its questions again. Now 16 tasks stand against 17 typed, so
  // the first teacher's limit is -1 + 12 = 11, below the 12 typed.
  expect([page.assignableCount, page.assignedCount, page.isConfirmEnable]).toEqual([16, 17, false])
})

test('no load changes what is picked, and the list belongs to the newest filter', async () => {
  const picker = new TeacherPickerPageState({ ...paper, teachers: [a, b] })
  const arrive = server.replyLate('querySubjectTeacher', [c])
  picker.open(screenLife().signal)
  await settle()
  picker.toggle({ ...a })
  server.reply('querySubjectTeacher', [a, teacher(204)])
  const any = { code: '', name: '' }
  picker.apply({ school: { schoolId: 2, name: '青禾' }, grade: any, subject: any })
  await arrive()
  // Teacher 103 would match this text as well, so the late answer to the first filter would show
  // up here if it had replaced the newer list; 138204 doesn't match.
  picker.search('1381')
  expect([picker.selected, picker.shown]).toEqual([[b], [a]])
})
