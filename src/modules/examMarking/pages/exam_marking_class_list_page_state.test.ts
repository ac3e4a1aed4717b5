import { beforeEach, expect, test } from 'vitest'
import { ZVEventBus } from '../../../kit/events/zv_event_bus'
import { MarkingPageBackEvent } from '../../../marking/marking_events'
import { ZVLoading } from '../../../kit/feedback/zv_loading'
import { FakeSchool } from '../../../testing/fake_school'
import { settle } from '../../../testing/settle'
import { ExamMarkingClassListPageState } from './exam_marking_class_list_page_state'

let server: FakeSchool
let page: ExamMarkingClassListPageState

const answer = (...data: object[]) =>
  server.replies.set('my_class_progress', { code: 'SUCCESS', data })
const names = () => page.classProgressList.map(({ className }) => className)

beforeEach(() => {
  server = new FakeSchool()
  page = new ExamMarkingClassListPageState({
    exam_paper_id: 12,
    exam_paper_title: '期中',
    is_union: false,
    subject_name: '数学',
    class_auth: undefined,
    class_ids: [2],
  })
  return () => page.close()
})

test('leaving the marking screen brings the new counts; a reply that fails changes nothing', async () => {
  answer(
    { classId: 1, className: '1班', unMarkedTaskCount: 3 },
    { classId: 2, className: '2班', unMarkedTaskCount: 0, canOperation: true },
  )
  page.open()
  expect(ZVLoading.visible).toBe(true)
  await settle()
  expect([ZVLoading.visible, names(), page.hasUnmarkedClass]).toEqual([
    false,
    ['1班', '2班'],
    false,
  ])
  expect(page.classProgressList.map((one) => page.isOwnClass(one))).toEqual([false, true])

  // the whole reply is read before anything changes
  answer({ className: '3班' }, { className: 4 })
  ZVEventBus.fire(new MarkingPageBackEvent())
  await settle()
  expect([ZVLoading.visible, names(), page.status]).toEqual([false, ['1班', '2班'], 'ready'])

  answer({ className: '3班', unMarkedTaskCount: 1, canOperation: true })
  ZVEventBus.fire(new MarkingPageBackEvent())
  await settle()
  expect([names(), page.hasUnmarkedClass]).toEqual([['3班'], true])
})

test('a first load that failed can be repeated', async () => {
  server.replies.set('my_class_progress', { code: 'FAILED', msg: '拒绝' })
  page.open()
  await settle()
  expect(page.status).toBe('failed')
  answer()
  await page.refreshClassLists()
  expect(page.status).toBe('ready')
})
