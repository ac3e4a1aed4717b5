/*
 * Checks the list of exam papers from its first load to the opening of a marking screen, against a
 * fake school. Each test starts with a signed-in user and an opened page of two cards out of
 * three. From there the tests set replies, act on the page and compare rows, toasts, requests and
 * the stack of screens. Late replies are held back by hand to fix the order in which answers
 * arrive.
 */
import { beforeEach, expect, test } from 'vitest'
import { QorRouter } from '../../../kit/navigation/qor_router'
import { FilterChoice } from '../../../global/filter/filter_choice'
import { ZVLoading } from '../../../kit/feedback/zv_loading'
import { ZVToast } from '../../../kit/feedback/zv_toast'
import { QorUser } from '../../../model/qor_user'
import { QorLogin, QorMyinfo } from '../../../model/qor_user_record'
import { FakeSchool, openedWith, stack } from '../../../testing/fake_school'
import { zvNavigator } from '../../../kit/navigation/zv_navigator'
import { screenLife } from '../../../testing/screen_life'
import { settle } from '../../../testing/settle'
import { ExamMarkingRouter } from '../utils/exam_marking_router'
import { ExamMarkingListPageState } from './exam_marking_list_page_state'

const user = QorUser.instance
/**
 * The id is the code point of the title's last character, so a title keeps its id from one reply
 * to the next and folds can be matched. `totalCount` stands apart from the titles: a total of 3
 * with two titles means that more can be loaded.
 */
const tasks = (totalCount: number, ...titles: string[]) => ({
  totalCount,
  dataList: titles.map((examPaperTitle) => ({
    examPaperId: examPaperTitle.codePointAt(examPaperTitle.length - 1) ?? 0,
    examPaperTitle,
  })),
})

let server: FakeSchool
let page: ExamMarkingListPageState

const titles = () => page.taskList.rows.map((task) => task.examPaperTitle)
const expanded = () => page.taskList.rows.map((task) => task.isExpanded)

// The user is a single shared instance, so it is cleared before the new login. One module is
// granted and one denied, which the test of user types relies on.
beforeEach(async () => {
  server = new FakeSchool()
  await user.clearCacheUser()
  user.updateUserFromLogin(QorLogin({ authtoken: 'token-1', user: { id: 7, schoolId: 1 } }))
  server.reply('modulepermission', { MARK_MANAGE: true, MY_BUSINESS: false })
  server.reply('my_paper_task', tasks(3, '期中', '月考'))
  page = new ExamMarkingListPageState()
  page.open(screenLife().signal)
  await settle()
})

test('only the first card of a new list is open, and who returns finds it as it was', async () => {
  // Answers by page number, so the list can be loaded again from page 1 and still give the same
  // three cards.
  server.reply('my_paper_task', ({ pageNum }) =>
    (pageNum as string[])[0] === '1' ? tasks(3, '期中', '月考') : tasks(3, '期末'),
  )
  await page.taskList.loadMore()
  expect([titles(), expanded()]).toEqual([
    ['期中', '月考', '期末'],
    [true, false, false],
  ])
  // Flips the first and third card, from open, closed, closed to closed, closed, open. A list
  // loaded afresh would not look like that, so the result below proves that folds were kept.
  for (const task of page.taskList.rows.filter((_, at) => at !== 1)) page.toggle(task)
  const [first] = page.taskList.rows
  server.reply('paper_marking_status', { examPaperStatus: '' })
  const ways = [
    () => ExamMarkingRouter.openMarking({ examPaperId: 12 }, () => {}),
    () => first && page.openExceptionPapers(first),
  ]
  for (const open of ways) {
    // The new rows must be another array, or the unchanged titles could simply mean that nothing
    // was loaded.
    const before = page.taskList.rows
    await open()
    zvNavigator.top?.close()
    await settle()
    expect(page.taskList.rows).not.toBe(before)
    expect([titles(), expanded(), page.taskList.head.status]).toEqual([
      ['期中', '月考', '期末'],
      [false, false, true],
      'idle',
    ])
  }
})

test("an odd role doesn't take a paper away, nor one that can't be read the others", async () => {
  // The role type comes as a number and becomes text, '5' becomes 5, null is dropped, and ids that
  // are no list become an empty one.
  const examPaperRole = { roleType: 3, classIds: ['5', null, 6], leaderQuestionIds: '7' }
  const unreadable = { examPaperId: 3, examPaperTitle: ['三'] }
  const dataList = [{ examPaperId: 1, examPaperRole }, unreadable, { examPaperId: 2 }]
  server.reply('my_paper_task', { totalCount: 3, dataList })
  await page.taskList.head.refresh()
  expect(page.taskList.rows.map((task) => task.examPaperRole)).toEqual([
    { roleType: '3', classIds: [5, 6], leaderQuestionIds: [] },
    undefined,
  ])
  // Two of the three papers can be shown, yet the list must know that its end is reached and not
  // ask for more.
  expect(page.taskList.status).toBe('exhausted')
  // no teacher is told that there is nothing to mark
  server.reply('my_paper_task', { totalCount: 1, dataList: [unreadable] })
  // When none of the papers can be read the refresh fails instead of giving an empty list, and the
  // two earlier rows stay.
  await page.taskList.head.refresh()
  expect([page.taskList.head.status, page.taskList.rows.length]).toEqual(['failed', 2])
})

test('a refresh that half fails keeps the list', async () => {
  // The tasks arrive, but the permission is refused, and that alone must fail the refresh.
  server.refuse('modulepermission', 'FAILED', '拒绝')
  server.reply('my_paper_task', tasks(1, '期末'))
  await page.taskList.head.refresh()
  expect([page.taskList.head.status, titles()]).toEqual(['failed', ['期中', '月考']])
})

test('a late reply never shows under another way of marking or another filter', async () => {
  // The second change runs on top of the first, so the filter is tried on the hand-marked list.
  for (const change of [
    () => page.selectExamType('hand'),
    () => page.filterChanged({ ...FilterChoice.initial(), grade: { code: 'J02', name: '初二' } }),
  ]) {
    // This refresh starts under the old query, and its answer is held back until the new list is
    // there.
    const answerLate = server.replyLate('my_paper_task', tasks(1, '旧'))
    void page.taskList.head.refresh()
    await settle()
    server.reply('my_paper_task', tasks(1, '新'))
    change()
    // The rows are gone at once, before any answer, so that papers of the old query never stand
    // under the new one.
    expect(titles()).toEqual([])
    await settle()
    // Now the old answer comes last, and it must not replace the new rows.
    await answerLate()
    expect(titles()).toEqual(['新'])
  }
})

// The setup grants `MARK_MANAGE` and denies `MY_BUSINESS`. The teacher is checked against the
// first, the specialist against the second.
test.each([
  { usertypeCode: 'TEACHER', isOpen: true },
  { usertypeCode: 'OPERATION_SPECIALIST', isOpen: false },
])('the module of a $usertypeCode is open: $isOpen', async ({ usertypeCode, isOpen }) => {
  user.updateUserFromMyinfo(QorMyinfo({ id: 7, usertypeCode }))
  server.reply('operation_paper_task', tasks(0))
  await page.taskList.head.refresh()
  expect(page.permission.isGranted).toBe(isOpen)
})

// The first two cases are decided by the card itself. The last two pass that check, and the status
// asked from the server decides between a toast and the marking screen.
test.each([
  { task: { canMarked: false }, toast: '任务已批阅完毕' },
  { task: { canMarked: true, examStatus: 'FINISHED' }, toast: '本场考试已结束，无法修改' },
  { task: { canMarked: true }, status: 'SCOREPUBLISHED', toast: '这场考试未开启协助批阅' },
  { task: { canMarked: true }, status: 'MARKINGPROCESS' },
])('$task whose paper is now $status: $toast', async ({ task, status, toast }) => {
  server.reply('my_paper_task', { totalCount: 1, dataList: [{ examPaperId: 12, ...task }] })
  server.reply('paper_marking_status', { examPaperStatus: status ?? null })
  await page.taskList.head.refresh()
  const [row] = page.taskList.rows
  if (!row) throw new Error('no task')
  // Toasts and requests are counted from here, so that those of the setup and the refresh don't
  // mix in.
  const before = ZVToast.messages.length
  const loads = server.requests('my_paper_task').length
  await page.openMarking(row)
  expect(ZVLoading.visible).toBe(false)
  // the card of an exam that has ended since does not stay
  const isOutdated = status === 'SCOREPUBLISHED'
  // Only the paper whose scores have been published meanwhile brings one more load of the list.
  expect(server.requests('my_paper_task')).toHaveLength(isOutdated ? loads + 1 : loads)
  if (toast === undefined) expect(openedWith('/MarkingPage')).toEqual({ exam_paper_id: 12 })
  else {
    expect(ZVToast.messages.slice(before).map(({ text }) => text)).toEqual([toast])
    expect(stack()).toEqual(['/MyHomePage'])
  }
})

test('what the user has left for another screen does not open over it', async () => {
  server.reply('my_paper_task', { totalCount: 1, dataList: [{ examPaperId: 12, canMarked: true }] })
  await page.taskList.head.refresh()
  // The status is held back, which gives the user time to go elsewhere while marking is still
  // being opened.
  const answerStatus = server.replyLate('paper_marking_status', { examPaperStatus: '' })
  const [row] = page.taskList.rows
  const opening = row && page.openMarking(row)
  await settle()
  void QorRouter.jumpToPageWithNavigator('/TabPage')
  await answerStatus()
  await opening
  // The answer would allow marking, but another screen is on top by now, so no marking screen may
  // be added.
  expect(stack()).toEqual(['/MyHomePage', '/TabPage'])
})
