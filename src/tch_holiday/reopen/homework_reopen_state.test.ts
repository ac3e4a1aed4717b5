/*
 * Checks `HomeworkReopenState` against a `FakeSchool`, which plays the server and records the
 * requests. `openPage` opens a state and waits for its first loads; `confirm` presses the right
 * button of the dialog and waits until the work has settled. Tests that `hold` a reply decide
 * themselves when it arrives, which makes the races between loading and reopening repeatable. A
 * new server before each test starts with two classes of four students.
 */
import { beforeEach, expect, test } from 'vitest'
import type { QorJsonMap } from '../../json/qor_json'
import { ZVConfirm } from '../../kit/alerts/zv_confirm'
import { ZVToast } from '../../kit/feedback/zv_toast'
import { FakeSchool } from '../../testing/fake_school'
import { screenLife } from '../../testing/screen_life'
import { settle } from '../../testing/settle'
import type { HolidayReopenArguments } from '../homework_arguments'
import { HomeworkReopenState, type ReopenKind } from './homework_reopen_state'
import {
  type ReopenStudent,
  RevertStudentInfoModel,
  StudentHomeworkScoreModel,
} from './reopen_student'

const [scores, batch] = ['classstuscore', 'batch_revert_stu_homework']
const classes = [1, 2].map((classorgId) => ({ classorgId, gradeClassName: `${classorgId}班` }))

let server: FakeSchool
beforeEach(() => {
  server = new FakeSchool()
  server.reply('classOrgList', classes)
  // The ids tell the class: class 2 gets 23, 21, 24 and 22. As they come unsorted, a test can tell
  // the server's order from a sorted one. The student numbers have twenty digits, so comparing
  // them as JavaScript numbers would lose the last digit, the only one that differs.
  server.reply(scores, ({ classorgId }) => ({
    stuScores: [3, 1, 4, 2].map((at) => ({
      stuUserId: 10 * Number(classorgId) + at,
      stuNo: `9901022024090100000${at}`,
      submitDatetime: '',
      canRevert: at !== 4,
    })),
  }))
})

async function openPage(
  args: Partial<HolidayReopenArguments> = {},
  kind: ReopenKind = 'onlineOrFreely',
) {
  const page = new HomeworkReopenState(kind, {
    homework_id: 7,
    homework_name: '',
    ...args,
  })
  page.open(screenLife().signal)
  await settle()
  return page
}

/**
 * The work has to be under way when this is called, since the dialog must already be shown for
 * `press` to reach it. Where none is shown, the work is only awaited.
 */
async function confirm(work: Promise<unknown>): Promise<void> {
  ZVConfirm.shown?.press('right')
  await work
  await settle()
}

test('a batch names only students of the class in the title, in the order shown, once', async () => {
  const page = await openPage()
  const release = server.hold(scores)
  // Class 1 is being loaded again when the second class is chosen, so two replies are outstanding
  // and `reopenAll` has no list to work on.
  void page.list.head.refresh()
  page.list.selectClass(1)
  await page.reopenAll()
  expect(ZVToast.messages.at(-1)?.text).toBe('学生列表尚未加载，请稍候')
  await release(1)
  await release()
  page.sort.toggle('stuNo')
  server.refuse(batch, 'FAILED')
  // Two calls at once must end in a single request. Student 24 is left out because `canRevert` is
  // false, and the others go in the order of their numbers, not in the server's 23, 21, 22.
  await confirm(Promise.all([page.reopenAll(), page.reopenAll()]))
  expect(server.requests(batch)).toEqual([{ homeworkId: 7, stuIds: [21, 22, 23] }])
  // a refusal says that the list is out of date
  expect(server.requests(scores)).toHaveLength(4)
  await release()

  // a load brings back the server's order, and leaves the mark
  server.reply(batch)
  await confirm(page.reopenAll())
  await release()
  expect(page.sort.sorted(page.list.students.value ?? []).map(({ id }) => id)).toEqual([
    23, 21, 24, 22,
  ])
  expect(page.sort.order).toEqual({ key: 'stuNo', direction: 'asc' })
})

test('who reopens one student and at once all others is not held up by the first', async () => {
  const first = { stuUserId: 1, canRevert: true }
  const second = { stuUserId: 2, canRevert: true }
  server.reply(scores, { stuScores: [first, second] })
  const page = await openPage()
  server.reply('revert_stu_homework')
  server.reply(scores, { stuScores: [{ ...first, revert: true, status: 'UN_SUBMIT' }, second] })
  const release = server.hold(scores)
  await confirm(page.reopen(page.list.students.value?.[0] as ReopenStudent))
  // The row already counts as reopened although the reload is still held: the list has applied its
  // `reopened` callback.
  expect(page.list.students.value?.map(({ isReopened }) => isReopened)).toEqual([true, false])

  server.reply(batch)
  // Started while the reload is still held. Student 1 cannot be reopened any more, so the batch
  // may name only student 2.
  const others = page.reopenAll()
  await release()
  await confirm(others)
  expect(server.requests(batch)).toEqual([{ homeworkId: 7, stuIds: [2] }])
})

// With the reply lost, the request itself cannot tell whether the server acted, so the reloaded
// row decides. If `revert` is true there, no message appears; if it is false, the user is told to
// check the connection.
test.each([
  [true, []],
  [false, ['请检查您的网络连接']],
])('after a lost reply the rows say whether it was reopened: %s', async (revert, told) => {
  const page = await openPage()
  const row = { stuUserId: 13, canRevert: true, revert, status: 'UN_SUBMIT' }
  server.reply(scores, { stuScores: [row] })
  server.cut('revert_stu_homework')
  const [student] = page.list.students.value ?? []
  await confirm(page.reopen(student ?? StudentHomeworkScoreModel(row)))
  expect(page.list.students.value?.[0]?.isReopened).toBe(revert)
  expect(ZVToast.messages.map(({ text }) => text)).toEqual(told)
})

// One student with work handed in is enough to add the sentence. Online rows go by `status`, so a
// submit time beside `UN_SUBMIT` changes nothing, while the other kind goes by whether
// `submitDate` is there. A student who cannot be reopened does not count, even if his work is
// handed in.
test.each<[ReopenKind, QorJsonMap, boolean]>([
  ['onlineOrFreely', { status: 'MARKINGED' }, true],
  ['onlineOrFreely', { status: 'UN_SUBMIT', submitDatetime: 5 }, false],
  ['onlineOrFreely', { status: 'SUBMITED', canRevert: false }, false],
  ['scheduleOrReading', { submitDate: 5 }, true],
  ['scheduleOrReading', {}, false],
])('批量 of %s with %j says that work is marked anew: %s', async (kind, work, says) => {
  // The rows carry both ids because each kind of list reads a different one, `stuUserId` or
  // `stuId`.
  const rows = [{}, work].map((one, at) => ({ stuUserId: at, stuId: at, canRevert: true, ...one }))
  server.reply(scores, { stuScores: rows })
  server.reply('revert/list', { stuInfos: rows })
  void (await openPage({}, kind)).reopenAll()
  const question = `重开后，学生可进入练习继续作答${says ? '，再次提交后，需重新批改' : ''}`
  expect(ZVConfirm.shown?.message).toBe(question)
})

test('a list that lacks a student is none, since a batch would pass him over', async () => {
  // The second row has no `stuUserId`, and that alone makes the whole load fail.
  server.reply(scores, { stuScores: [{ stuUserId: 1, canRevert: true }, { canRevert: true }] })
  expect((await openPage()).list.head.status).toBe('failed')
})

test('the classes are asked for until there are some', async () => {
  server.cut('classOrgList')
  const { list } = await openPage()
  expect(list.head.status).toBe('failed')
  server.reply('classOrgList', [])
  await list.head.refresh()
  expect([list.head.status, list.students.value]).toEqual(['idle', []])
  server.reply('classOrgList', classes)
  await list.head.refresh()
  await list.head.refresh()
  // The first three attempts ask for the classes, as they fail, come back empty and at last bring
  // some. The third goes on to the scores, and the last refresh asks for the scores alone.
  expect(server.names).toEqual(['classOrgList', 'classOrgList', 'classOrgList', scores, scores])
})

test('the banner stays until a synchronisation has succeeded', async () => {
  server.reply('checkRequireSyncStudents', true)
  const { sync } = await openPage({ holiday_task_id: 3, marking_type: 'EXERCISES' })
  // No reply is set for `syncStudents` yet, so this first attempt does not succeed.
  await confirm(sync.sync())
  expect(sync.needSyncStudents).toBe(true)
  server.reply('syncStudents')
  await confirm(sync.sync())
  expect(sync.needSyncStudents).toBe(false)
  expect(server.requests('syncStudents')[1]).toMatchObject({ type: ['EXERCISES'] })
  expect(server.requests(scores)[1]).toMatchObject({ studentHomeworkType: ['EXERCISES'] })
})

// `revert` alone does not make an online row reopened: once the student has handed in again, the
// work can be reopened anew. A submit time of 0 counts as no time.
test.each([
  [
    StudentHomeworkScoreModel,
    { revert: true, status: 'UN_SUBMIT', submitDatetime: 5 },
    [true, false, false],
  ],
  [
    StudentHomeworkScoreModel,
    { revert: true, status: 'SUBMITED', submitDatetime: 5 },
    [false, true, true],
  ],
  [StudentHomeworkScoreModel, { status: 'MARKINGED', submitDatetime: 0 }, [false, true, false]],
  [RevertStudentInfoModel, { reverted: true, joined: true, submitDate: 5 }, [true, false, true]],
  [RevertStudentInfoModel, { reverted: true, joined: false }, [false, true, false]],
])('row %#: reopened, can be reopened, shows its time', (read, sent, flags) => {
  const { isReopened, canReopen, isShowTime } = read({
    stuId: 1,
    stuUserId: 1,
    canRevert: true,
    ...sent,
  })
  expect([isReopened, canReopen, isShowTime]).toEqual(flags)
})
