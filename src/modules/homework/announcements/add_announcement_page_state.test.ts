/*
 * Checks announcements from both ends against a fake school: publishing from the form, and the
 * list that hears of it, reloads and deletes. The cases turn on awkward timing, such as repeated
 * taps, a user who leaves early and a list that fails to load.
 */
import { expect, test, vi } from 'vitest'
import { ZVConfirm } from '../../../kit/alerts/zv_confirm'
import { ZVEventBus } from '../../../kit/events/zv_event_bus'
import { FakeSchool } from '../../../testing/fake_school'
import { opened, screenLife } from '../../../testing/screen_life'
import { settle } from '../../../testing/settle'
import { toasts } from '../../../testing/toasts'
import { AddAnnouncementPageState } from './add_announcement_page_state'
import { NoticeAddSuccessEvent } from './announcement_events'
import { AnnouncementListPageState } from './announcement_list_page_state'

test('an announcement goes out once, and the list hears of it when the user leaves first', async () => {
  const school = new FakeSchool()
  const [heard, close, life] = [vi.fn(), vi.fn(), new AbortController()]
  ZVEventBus.on(NoticeAddSuccessEvent, heard, screenLife().signal)
  const state = new AddAnnouncementPageState({ holiday_video_id: 1, homework_id: 2 })
  state.open(life.signal)
  // White space alone does not make a draft publishable, yet the leading space of the next text is
  // sent as typed.
  state.draft.type(' \n')
  expect(state.canPublish).toBe(false)
  state.draft.type(' 答疑')
  school.reply('notice')
  // The second call finds the status 'publishing' and returns; the one after it finds 'published'.
  await Promise.all([state.publish(close), state.publish(close)])
  await state.publish(close)
  // Ending the screen before the 300 ms are over fires the event and cancels close, hence the
  // counts 1 and 0.
  life.abort()
  await settle()
  expect(school.requests('notice')).toEqual([
    { holidayvideoId: 1, homeworkId: 2, noticeContent: ' 答疑' },
  ])
  expect([heard.mock.calls.length, close.mock.calls.length]).toEqual([1, 0])
})

test('an announcement that the list can not show yet is said to be out', async () => {
  const school = new FakeSchool()
  school.reply('list', [])
  await opened(new AnnouncementListPageState({ holiday_video_id: 1, homework_id: 2 }))
  ZVEventBus.fire(new NoticeAddSuccessEvent())
  await settle()
  expect(toasts()).toEqual([])
  school.cut('list')
  ZVEventBus.fire(new NoticeAddSuccessEvent())
  await settle()
  expect(toasts().at(-1)).toBe('已提交，请刷新后查看')
})

test('while the list is behind, an announcement is deleted all the same, though its picture is signed anew', async () => {
  const school = new FakeSchool()
  let readings = 0
  // The address changes with each reading while the id stays, so notice 1 has Expires=1 at first
  // and Expires=3 once notice 2 is read before it.
  const notice = (id: number) => ({
    id,
    createDatetime: 1,
    noticeMediaInfo: [{ url: `a.jpg?Expires=${++readings}` }],
  })
  school.reply('list', () => [notice(1)])
  const state = await opened(new AnnouncementListPageState({ holiday_video_id: 1, homework_id: 2 }))
  // The refused reload leaves the earlier rows in place, and the row to delete is taken from
  // those.
  school.refuse('list', 'BROKEN')
  await state.notices.reload()
  school.reply('list', () => [notice(2), notice(1)])
  school.reply('notice/1')
  const [shown] = state.notices.value ?? []
  const deleted = shown && state.delete(shown)
  await settle()
  ZVConfirm.shown?.press('right')
  await deleted
  expect(school.requests('notice/1')).toHaveLength(1)
})
