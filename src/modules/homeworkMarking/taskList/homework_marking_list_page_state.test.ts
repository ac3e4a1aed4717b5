import { beforeEach, expect, test } from 'vitest'
import { FilterChoice } from '../../../global/filter/filter_choice'
import { ZVEventBus } from '../../../kit/events/zv_event_bus'
import { FakeSchool } from '../../../testing/fake_school'
import { screenLife } from '../../../testing/screen_life'
import { settle } from '../../../testing/settle'
import { HomeworkMarkingPageBackEvent } from '../homework_marking_events'
import { HomeworkMarkingListPageState } from './homework_marking_list_page_state'

const list = 'marking/list'
const tasks = (names: Record<number, string>) => ({
  totalCount: 3,
  dataList: Object.entries(names).map(([id, name]) => ({ id: Number(id), name })),
})

let server: FakeSchool
let page: HomeworkMarkingListPageState

const names = () => page.taskList.rows.map(({ name }) => name)

async function comeBackFrom(homeworkId?: number): Promise<void> {
  ZVEventBus.fire(new HomeworkMarkingPageBackEvent(homeworkId))
  await settle()
}

beforeEach(async () => {
  server = new FakeSchool()
  server.reply('modulepermission', { HOMEWORK_CENTER: true })
  server.reply('holiday/list', [{ id: 9, name: '寒假' }])
  server.reply(list, tasks({ 2: '分式', 3: '根式' }))
  page = new HomeworkMarkingListPageState()
  page.open(screenLife().signal)
  await settle()
})

test('a row that was marked is read again, and found by its id', async () => {
  await comeBackFrom()
  await comeBackFrom(7)
  expect(server.requests(list)).toHaveLength(1)

  const answer = server.replyLate(list, tasks({ 3: '根式（新）' }))
  await comeBackFrom(3)
  expect(server.requests(list).at(-1)).toMatchObject({ id: ['3'], pageSize: ['1'] })
  await answer()
  expect(names()).toEqual(['分式', '根式（新）'])
})

test('a late reply never shows under another filter', async () => {
  const answerLate = server.replyLate(list, tasks({ 3: '旧' }))
  await comeBackFrom(3)
  server.reply(list, tasks({ 1: '函数', 3: '新' }))
  page.filterChanged({ ...FilterChoice.initial(), grade: { code: 'J03', name: '初三' } })
  expect(names()).toEqual([])
  await settle()
  await answerLate()
  expect(names()).toEqual(['函数', '新'])
})

test.each(['modulepermission', 'holiday/list', list])(
  'a refresh that fails at %s changes nothing',
  async (failing) => {
    page.toggleHolidayGroup()
    server.reply('holiday/list', [])
    server.reply(list, tasks({ 1: '函数' }))
    server.cut(failing)
    await page.taskList.reload()
    expect([page.taskList.head.status, names()]).toEqual(['failed', ['分式', '根式']])
    expect([page.holidayTasks.length, page.isHolidayGroupExpanded]).toEqual([1, false])
  },
)

test("without the module there are no students' questions either", async () => {
  expect(page.offersMyAnswers).toBe(true)
  server.reply('modulepermission', { HOMEWORK_CENTER: false })
  await page.taskList.reload()
  expect([page.permission.isGranted, page.offersMyAnswers]).toEqual([false, false])
})
