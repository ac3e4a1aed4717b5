/*
 * Drives the page's state against a fake school and checks the requests it sends, the rows it
 * keeps and the pages it opens. Before each test a teacher is signed in, the module is permitted
 * and a first page with tasks 1 and 2 has loaded. Later replies under the same name can be
 * replaced, delayed or cut.
 */
import { beforeEach, expect, test } from 'vitest'
import type { QorJsonMap } from '../../../json/qor_json'
import { QorMyinfo } from '../../../model/qor_user_record'
import { QorUser } from '../../../model/qor_user'
import { chooseInDialog, FakeSchool, openedWith } from '../../../testing/fake_school'
import { screenLife } from '../../../testing/screen_life'
import { settle } from '../../../testing/settle'
import { ClassworkMarkingListPageState } from './classwork_marking_list_page_state'
import { ClassworkMarkingTaskModel } from './classwork_marking_task_model'

const list = 'myClassworkTask'
/**
 * The total stays 3 however many ids are sent, so after the first two rows there is still a page
 * to load.
 */
const tasks = (...ids: number[]) => ({
  totalCount: 3,
  dataList: ids.map((classworkId) => ({ classworkId })),
})
const task = (sent: QorJsonMap) => ClassworkMarkingTaskModel({ classworkId: 7, ...sent })

let server: FakeSchool
let page: ClassworkMarkingListPageState
const become = (usertypeCode: string) =>
  QorUser.instance.updateUserFromMyinfo(QorMyinfo({ id: 7, usertypeCode }))
const rows = () =>
  page.taskList.rows.map(({ classworkId, isExpanded }) => [classworkId, isExpanded])

beforeEach(async () => {
  become('TEACHER')
  server = new FakeSchool()
  server.reply('modulepermission', { CLASSWORK_CENTER: true })
  server.reply(list, tasks(1, 2))
  page = new ClassworkMarkingListPageState()
  page.open(screenLife().signal)
  await settle()
})

test('a page that failed is asked for again; only the very first task is folded out', async () => {
  // The second page fails once. The next loadMore must ask for page 2 again, not for page 3, hence
  // two requests with pageNum 2.
  server.cut(list)
  await page.taskList.loadMore()
  server.reply(list, tasks(3))
  await page.taskList.loadMore()
  expect(server.requests(list)).toMatchObject([
    { pageNum: 1, gradeCode: null, courseCode: null, type: 'REGULAR' },
    { pageNum: 2 },
    { pageNum: 2 },
  ])
  expect(rows()).toEqual([
    [1, true],
    [2, false],
    [3, false],
  ])
})

test('a late reply never shows under the other kind', async () => {
  // The reply for the handbooks is held back until the list has returned to normal and loaded task
  // 9; when task 8 finally comes, it must be dropped.
  const answerLate = server.replyLate(list, tasks(8))
  page.selectWorkType('effect')
  // The old rows go as soon as the kind changes, before any reply.
  expect(rows()).toEqual([])
  await settle()
  server.reply(list, tasks(9))
  page.selectWorkType('normal')
  await settle()
  await answerLate()
  expect(page.workType).toBe('normal')
  expect(rows()).toEqual([[9, true]])
})

const leader = { classworkRoleInfo: { roleTypes: ['SUBJECT_LEADER'] } }

// Leader or staff is enough, but a GROUP scope or the handbook kind rules the setting out even for
// them.
test.each([
  [true, leader, false, 'normal'],
  [true, {}, true, 'normal'],
  [false, { classworkRoleInfo: null }, false, 'normal'],
  [false, { ...leader, scopeType: 'GROUP' }, true, 'normal'],
  [false, leader, false, 'effect'],
] as const)('the setting is offered: %s for %j, staff %s, %s', (shown, sent, isStaff, type) => {
  page.selectWorkType(type)
  if (isStaff) become('OPERATION_SPECIALIST')
  page.openClassList(task(sent))
  expect(openedWith('/ClassworkMarkingClassListPage').show_setting).toBe(shown)
})

test('a handbook is requested once, and recorded only when its address came', async () => {
  const handbook = task({ classworkName: '错题', createMode: 'RECOMMEND_PERSONAL' })
  const download = async () => {
    // Both calls start before the dialog is answered, and only one may send. Two rounds of two
    // calls therefore make two requests.
    const both = Promise.all([page.download(handbook), page.download(handbook)])
    chooseInDialog({ personalParts: ['extraContents'] })
    await both
  }
  // A null address does not count as a finished request, so this round opens no page.
  server.reply('recommendDownload', null)
  await download()
  server.reply('recommendDownload', 'https://files.test/a.docx')
  await download()
  expect(server.requests('recommendDownload')).toHaveLength(2)
  expect(openedWith('/ClassworkMarkingEffectDownloadPage')).toMatchObject([
    { fileName: '错题-年级推题教师版', fileType: 'docx' },
  ])
})
