/*
 * Checks the marking list against a fake server: which requests go out, which page a tap opens,
 * and how a module is offered in the dialogs. A fresh server and a fresh MarkingTopics for task 7
 * are made before each test, so requests are counted from zero. Late replies stand for slow
 * answers, and settle lets pending work finish before anything is checked.
 */
import { beforeEach, expect, test } from 'vitest'
import type { QorJsonMap } from '../../json/qor_json'
import { ZVEventBus } from '../../kit/events/zv_event_bus'
import { ZVToast } from '../../kit/feedback/zv_toast'
import type { RouteName } from '../../kit/navigation/qor_routes'
import { zvNavigator } from '../../kit/navigation/zv_navigator'
import { HomeworkMarkingPageBackEvent } from '../../modules/homeworkMarking/homework_marking_events'
import { HomeworkMarkingTaskModel } from '../../modules/homeworkMarking/models/homework_marking_task_model'
import { FakeSchool, openedWith, stack } from '../../testing/fake_school'
import { screenLife } from '../../testing/screen_life'
import { settle } from '../../testing/settle'
import { noFilter } from '../topic_list/topic_filter'
import { TopicListState, TopicSearchState } from '../topic_list/topic_list_state'
import { MarkingTopics } from './marking_topics'
import { markingChoices, reopenChoices } from './module_choices'
import { navigateToMarkingPage } from './topic_navigation'

const list = 'marking/list'
/**
 * The total of 9 is above the one or two rows given here, which leaves loadMore something to ask
 * for.
 */
const page = (...rows: [number, string][]) => ({
  totalCount: 9,
  dataList: rows.map(([id, name]) => ({ id, name })),
})
/**
 * Without a type the topic does not count as reading, so marking and reopening it would ask for a
 * module first.
 */
const topic = (sent: QorJsonMap = {}) => HomeworkMarkingTaskModel({ id: 5, name: '分式', ...sent })

let server: FakeSchool
let topics: MarkingTopics
beforeEach(() => {
  server = new FakeSchool()
  server.reply(list, page([1, '甲'], [2, '乙']))
  topics = new MarkingTopics(7)
})

test('a marked row is read again under the filter, and found by its id', async () => {
  const state = new TopicListState(topics)
  state.open(screenLife().signal)
  state.filterBy({ ...noFilter, currentType: '资料' })
  await settle()
  // Held back so that the request can be checked before its answer changes the row.
  const answer = server.replyLate(list, page([2, '新']))
  // An event without an id and one for a topic that is not in the list must both send nothing. Row
  // 2 is the one that is read again.
  for (const id of [undefined, 3, 2]) ZVEventBus.fire(new HomeworkMarkingPageBackEvent(id))
  await settle()
  // The first two requests come from opening and from filtering, so the slice starts at the third.
  // It asks for a single row and still carries the filter's type.
  expect(server.requests(list).slice(2)).toEqual([
    { pageNum: ['1'], pageSize: ['1'], holidayTaskId: ['7'], holidayTaskType: ['4'], id: ['2'] },
  ])
  await answer()
  expect(topics.list.rows.map(({ name }) => name)).toEqual(['甲', '新'])
})

test('back from reopening, the list shows what has changed', async () => {
  new TopicListState(topics).open(screenLife().signal)
  await settle()
  // Reading goes straight to the reopen page. Another type would show a dialog first, and there
  // would be no page to close below.
  topics.onMenuItemClick('重开练习', topic({ type: 'READING' }))
  server.reply(list, page([2, '新']))
  // Closing the page counts as a return, which renews the whole list: 甲 is gone, not just 乙
  // replaced.
  zvNavigator.top?.close()
  await settle()
  expect(topics.list.rows.map(({ name }) => name)).toEqual(['新'])
})

test('later pages repeat the submitted search, and an empty one sends nothing', async () => {
  const state = new TopicSearchState(topics, { needsKeyword: true })
  // The empty word comes last, so page 2 would lose its keyword if it were built from the typed
  // text instead of the last search sent.
  for (const word of ['分式', '']) {
    state.type(word)
    void topics.list.search()
    await settle()
  }
  await topics.list.loadMore()
  expect(server.requests(list)).toMatchObject([
    { keyword: ['分式'] },
    { keyword: ['分式'], pageNum: ['2'] },
  ])
})

// The marking page takes the id as text, '5', while the reopen page takes the number 5 as it came.
test.each<[string, QorJsonMap, RouteName, object]>([
  ['批改', { type: 'READING' }, '/ScheduleDetailPage', { homework_id: '5', isPunch: 0 }],
  [
    '重开练习',
    { type: 'READING' },
    '/HolidayScheduleOrReadingReopenPage',
    { homework_id: 5, holiday_task_id: 7 },
  ],
  [
    '作业监控',
    { type: 'READING' },
    '/ScheduleOrReadingMonitorPage',
    { is_reading: true, video_type: '' },
  ],
  ['作业监控', {}, '/HolidayHomeworkModulesMonitorPage', { holiday_task_id: 7 }],
  ['下载资料', {}, '/HolidayResourcePage', { navTitle: '分式', isTaskResource: true }],
  [
    '观看视频',
    { studyType: 'QUESTION_VIDEO' },
    '/CommonWebView',
    { url: expect.stringContaining('topic&topicId=5#') },
  ],
])('%s of %j opens %s', (title, sent, route, args) => {
  topics.onMenuItemClick(title, topic(sent))
  expect(openedWith(route)).toMatchObject(args)
})

test('a punch-in module has its own screen', () => {
  navigateToMarkingPage(topic(), 'SCHEDULING')
  expect(openedWith('/ScheduleDetailPage')).toMatchObject({
    isPunch: 1,
    marking_type: 'SCHEDULING',
  })
})

// Both conditions must hold: an online topic from a teacher has no rates, nor has a free one from
// a holiday task.
test.each([
  ['ONLINE', 'HOLIDAY_TASK', true],
  ['ONLINE', 'TEACHER', false],
  ['FREELY', 'HOLIDAY_TASK', false],
])('a topic of type %s from %s has rates: %s', (type, source, is_online_homework) => {
  navigateToMarkingPage(topic({ type, source }), 'EXERCISES')
  expect(openedWith('/HolidayOnlineOrFreelyMakingOverviewPage')).toMatchObject({
    is_online_homework,
  })
})

test('the player opens only in the play period, and over no other screen', async () => {
  // An answer without inPlayPeriod counts as outside the period, so a toast appears and no player.
  server.reply('info', {})
  topics.onMenuItemClick('观看视频', topic())
  await settle()
  expect(ZVToast.messages.at(-1)?.text).toBe('当前时间不可观看')
  const answer = server.replyLate('info', { inPlayPeriod: true })
  topics.onMenuItemClick('观看视频', topic())
  await settle()
  // Another page opens while the answer is still on its way, so the player must stay closed
  // although the period is right.
  topics.onMenuItemClick('下载资料', topic())
  await answer()
  expect(stack()).toEqual(['/MyHomePage', '/HolidayResourcePage'])
})

// The expected values are the status and count for marking, then the status for reopening. Without
// markAuth the module is missing from the marking choices but can still be reopened. A start at
// 9e12 is far ahead of now, which makes marking pending and leaves reopening enabled.
test.each<[QorJsonMap, string | undefined, number | undefined, string]>([
  [{ status: 'FINISHED' }, 'enabled', 4, 'enabled'],
  [{ startTime: 9e12, endTime: 9e12 }, 'pending', 0, 'enabled'],
  [{ endTime: null }, 'unpublished', 0, 'unpublished'],
  [{ status: 'DRAFT' }, 'unpublished', undefined, 'unpublished'],
  [{ markAuth: false }, undefined, undefined, 'enabled'],
])('the module %j is %s (%s) for marking and %s for reopening', (sent, ...offered) => {
  // Start and end are both long past, yet the module counts as enabled, because marking goes on
  // after the end.
  const usual = { status: 'PUBLISHED', startTime: 1, endTime: 2, unMarkedCount: 4, markAuth: true }
  const task = topic({ configTypeInfo: { EXERCISES: { ...usual, ...sent } } })
  const [marking] = markingChoices(task)
  expect([marking?.status, marking?.count, reopenChoices(task)[0]?.status]).toEqual(offered)
})
