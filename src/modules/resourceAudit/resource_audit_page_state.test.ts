/*
 * Checks when the task list and the summary ask the server, and what choosing a task opens. A fake
 * school stands in for the server: it gives prepared replies, can hold one back, and records the
 * requests. `settle` lets pending work finish before anything is expected.
 */
import { beforeEach, expect, test } from 'vitest'
import { FilterChoice } from '../../global/filter/filter_choice'
import { FilterRefreshEvent } from '../../global/filter/filter_events'
import { ZVEventBus } from '../../kit/events/zv_event_bus'
import { ZVLoading } from '../../kit/feedback/zv_loading'
import { ZVToast } from '../../kit/feedback/zv_toast'
import { QorUser } from '../../model/qor_user'
import { FakeSchool, openedWith, stack } from '../../testing/fake_school'
import { screenLife } from '../../testing/screen_life'
import { settle } from '../../testing/settle'
import { RecommendTabState } from './recommend_tab_state'
import { RecommendTaskModel } from './recommend_task_model'
import { ResourceAuditPageState } from './resource_audit_page_state'

let school: FakeSchool
// The user is shared between tests, so its terms are emptied to keep one test's school year out of
// the next.
beforeEach(() => {
  school = new FakeSchool()
  school.reply('search', { totalCount: 0, dataList: [] })
  QorUser.instance.updateUserFromTermininfo([])
})

/**
 * Returns once the first requests have settled, except for replies that are held back.
 */
async function opened(): Promise<ResourceAuditPageState> {
  const state = new ResourceAuditPageState()
  state.open(screenLife().signal)
  await settle()
  return state
}

test('the list is loaded again only when the terms have changed', async () => {
  const semester = { semester: 'FIRST', status: 'NOW', startDatetime: 1, endDatetime: 2 }
  school.reply('terminfo', [{ year: 2026, status: 'NOW', semesters: [semester] }])
  await opened()
  await opened()
  const page = { page: ['1'], size: ['10'] }
  const known = { ...page, year: ['2026'], semester: ['FIRST'], startTime: ['1'], endTime: ['2'] }
  const empty = { ...page, year: [''], semester: [''], startTime: [''], endTime: [''] }
  // The first opening searches without terms and again when they arrive. The second knows them
  // from the start, and the same terms arriving again cause no further search: three requests, not
  // four.
  expect(school.requests('search')).toEqual([empty, known, known])
})

test('a late reply leaves the school year that was chosen meanwhile', async () => {
  // Holds the terms back until `arrive` is called, so that the filter can change first.
  const arrive = school.replyLate('terminfo', [{ year: 2026, status: 'NOW', semesters: [{}] }])
  const state = await opened()
  const term = { year: 2024, termName: '', status: '', semesters: [] }
  state.filterChanged({ ...FilterChoice.initial(), term })
  let told = 0
  // Listens from after the filter change, so it counts just what the late reply sets off.
  ZVEventBus.on(FilterRefreshEvent, () => told++, screenLife().signal)
  await arrive()
  await settle()
  // An array has to match in length too, so a third search, for 2026, would fail here.
  expect(school.requests('search')).toMatchObject([{ year: [''] }, { year: ['2024'] }])
  expect(told).toBe(0)
})

test('a paper opens only with a data version, and the overlay stays until that is known', async () => {
  const state = await opened()
  const exampapers = [{ recommendId: 3, course: 'MATH', schoolRecommend: true }]
  const task = RecommendTaskModel({ recommendType: 'EXAM', examId: 2, exampapers })
  // With this reply held back, the overlay can be seen while the version is still unknown.
  const send = school.replyLate('version', null)
  state.choose(task, '年级推题')
  await settle()
  expect(ZVLoading.visible).toBe(true)
  await send()
  expect(ZVLoading.visible).toBe(false)
  expect(ZVToast.messages.at(-1)?.text).toBe('最新数据同步中，请等待10分钟后再操作')
  // Without a version the user gets the toast, and no screen is added to the stack.
  expect(stack()).toHaveLength(1)

  // The same choice again, now with a version, opens the web view.
  school.reply('version', '0.5')
  state.choose(task, '年级推题')
  await settle()
  // The exam id comes from `examId` and the paper id from `recommendId`. The closing "#" makes
  // sure that 3 is the whole paper id, and not the start of a longer one.
  expect(openedWith('/CommonWebView').url).toContain(
    'type=school-recommend&examinationId=2&code=MATH&exampaperId=3#',
  )
})

test('a summary without papers asks for nothing', async () => {
  const tab = new RecommendTabState('school', { summary_exam_papers: [] })
  tab.open(screenLife().signal)
  await settle()
  // An empty list rather than undefined shows that the load did finish, though nothing was asked.
  expect([tab.rows.value, school.asked]).toEqual([[], []])
})
