/*
 * Checks how the class list page state loads, reloads and fails, against a fake server. Replies
 * are set first, then the page is opened or the event of leaving the marking screen is fired, and
 * `settle` lets the requests finish before anything is compared. A test must therefore set its
 * next reply before it fires the event.
 */
import { beforeEach, expect, test } from 'vitest'
import type { QorJsonMap } from '../../../json/qor_json'
import { ZVEventBus } from '../../../kit/events/zv_event_bus'
import { MarkingPageBackEvent } from '../../../marking/marking_events'
import { ZVLoading } from '../../../kit/feedback/zv_loading'
import { QorUser } from '../../../model/qor_user'
import { FakeSchool } from '../../../testing/fake_school'
import { screenLife } from '../../../testing/screen_life'
import { settle } from '../../../testing/settle'
import { ExamMarkingClassListPageState } from './exam_marking_class_list_page_state'

let server: FakeSchool
let page: ExamMarkingClassListPageState

const answer = (...data: QorJsonMap[]) => server.reply('my_class_progress', data)
/**
 * Undefined until a first load has succeeded, which differs from an empty list.
 */
const names = () => page.classes.value?.map(({ className }) => className)

beforeEach(() => {
  server = new FakeSchool()
  // Class 2 is the user's own, which `isOwnClass` is compared with below.
  page = new ExamMarkingClassListPageState({
    exam_paper_id: 12,
    exam_paper_title: '期中',
    is_union: false,
    subject_name: '数学',
    class_auth: undefined,
    class_ids: [2],
  })
})

test('leaving the marking screen brings the new counts; a reply that fails changes nothing', async () => {
  answer(
    { classId: 1, className: '1班', unMarkedTaskCount: 3 },
    { classId: 2, className: '2班', unMarkedTaskCount: 0, canOperation: true },
  )
  page.open(screenLife().signal)
  expect(ZVLoading.visible).toBe(true)
  await settle()
  // Class 1 has 3 unmarked tasks but lacks `canOperation`, so `hasUnmarkedClass` stays false.
  expect([ZVLoading.visible, names(), page.hasUnmarkedClass]).toEqual([
    false,
    ['1班', '2班'],
    false,
  ])
  expect(page.classes.value?.map((one) => page.isOwnClass(one))).toEqual([false, true])

  // the batch buttons would finish a class that is not shown, too
  answer({ classId: 3, className: '3班' }, { classId: 4, className: [] })
  // The name of class 4 is a list and can't be read. The whole reply is refused, class 3 included,
  // and the two old classes stay.
  ZVEventBus.fire(new MarkingPageBackEvent())
  await settle()
  expect([ZVLoading.visible, names()]).toEqual([false, ['1班', '2班']])

  // One unmarked task together with `canOperation` is what turns the flag to true.
  answer({ classId: 3, className: '3班', unMarkedTaskCount: 1, canOperation: true })
  ZVEventBus.fire(new MarkingPageBackEvent())
  await settle()
  expect([names(), page.hasUnmarkedClass]).toEqual([['3班'], true])
})

test('a first load that failed can be repeated', async () => {
  server.refuse('my_class_progress', 'FAILED', '拒绝')
  page.open(screenLife().signal)
  await settle()
  expect(page.classes.status).toBe('failed')
  // A reply without classes is still a success, so the status becomes ready.
  answer()
  await page.classes.reload()
  expect(page.classes.status).toBe('ready')
  // In this test nobody has been granted the AI permission, so its progress must not be asked for.
  expect(server.names).not.toContain('aiClassProgress')
})

test("the machine's tab opens selected, outlives a failure, and comes back unselected", async () => {
  QorUser.instance.updatePermissionDetails(new Map([['EXAM_AI_MARKING', true]]))
  server.reply('aiClassProgress', { showAi: true })
  page.open(screenLife().signal)
  const seen = []
  // Each pass looks at the result of the reply set before it: the first sees `showAi: true` from
  // above, the second the failure, the third the empty reply, the fourth `showAi: true` again. The
  // closing null is sent but never looked at.
  for (const data of [{ refusal: { code: 'FAILURE' } }, {}, { showAi: true }, null]) {
    await settle()
    seen.push(page.ai.showAiTab && (page.ai.isSelected ? 'selected' : 'shown'))
    server.reply('aiClassProgress', data)
    ZVEventBus.fire(new MarkingPageBackEvent())
  }
  expect(seen).toEqual(['selected', 'selected', false, 'shown'])
})
