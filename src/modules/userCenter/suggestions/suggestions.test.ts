/*
 * Drives the page states of complaints, from writing one to handling it and listing the inbox,
 * against a `FakeSchool` that records the requests and answers as each test sets it up. A fresh
 * one is made before each test, so `asked`, `names` and `requests` count from zero. A later
 * `reply` for the same name replaces the answer for what follows, which is how a test turns a
 * refusal into a success.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { ZVToast } from '../../../kit/feedback/zv_toast'
import { FakeSchool } from '../../../testing/fake_school'
import { opened } from '../../../testing/screen_life'
import { settle } from '../../../testing/settle'
import { HandleSuggestionPageState } from './inbox/handle_suggestion_page_state'
import { SuggestAcceptPageState } from './inbox/suggest_accept_page_state'
import { SuggestApplyBean } from './inbox/suggest_apply_bean'
import { SuggestApplyListState } from './inbox/suggest_apply_list_state'
import { SuggestReplyAddPageState } from './own/suggest_reply_add_page_state'

let school: FakeSchool
beforeEach(() => void (school = new FakeSchool()))

// The first text is only white space and fails even without a number; the second has a text, so
// its number is what stops it.
test.each([
  [' \n ', '', '提交内容不能为空'],
  ['建议', '1290001000', '手机号码格式不正确'],
])('the complaint %j with the number %j is not sent', async (text, number, fault) => {
  const state = await opened(new SuggestReplyAddPageState())
  state.draft.content.type(text)
  state.typeNumber(number)
  expect(await state.commitData()).toBe(false)
  expect(ZVToast.messages.at(-1)?.text).toBe(fault)
  // The single request was made on opening, so the refused commits sent nothing.
  expect(school.asked).toHaveLength(1)
})

test('a declined complaint keeps its text after a refusal, and goes out once', async () => {
  const schoolInfo = { gradeCode: 'P03', className: '2班', termStatus: 'FUTURE' }
  school.reply('getUserByParam', { schoolInfo })
  const model = SuggestApplyBean({ id: 12 })
  const state = await opened(
    new HandleSuggestionPageState({ source: 'STUDENT', model, handle: false }),
  )
  // `P03` with the status `FUTURE` becomes the coming third grade, followed by the class name.
  expect(state.submitterClass.text).toBe('新三年级2班')
  state.draft.content.type('不 处理')
  // `solve` has no answer set yet, so this commit fails; the next succeeds without the text being
  // typed again.
  expect(await state.commitData()).toBe(false)
  school.reply('solve')
  // Of two commits at the same time one wins and the other gives false. With the refused one
  // before, that makes two requests, not three.
  expect(await Promise.all([state.commitData(), state.commitData()])).toEqual([true, false])
  const sent = { handleStatus: 'UN_SOLVE', remarks: '不 处理', suggestId: '12' }
  expect(school.requests('solve')).toEqual([sent, sent])
})

test('the inbox needs its right, and keeps its counts when they fail', async () => {
  expect((await opened(new SuggestAcceptPageState())).status).toBe('refused')
  expect(school.names).toEqual(['modulepermission'])
  school.reply('modulepermission', { SUGGESTION_ACCEPTANCE: true })
  // The second tab adds both staff types: 3 + 2 = 5.
  school.reply('count', { TEACHER: 3, OPERATION_SPECIALIST: 2 })
  const state = await opened(new SuggestAcceptPageState())
  school.cut('count')
  state.select('PARENT')
  await settle()
  expect(state.tabs.map(({ count }) => count)).toEqual([0, 5, 0])
  expect(ZVToast.messages.at(-1)?.text).toBe('获取投诉与建议失败')
})

// No list, an unreadable id and an unreadable child: none of these pages yields a record, so the
// one loaded before stays alone.
test.each([
  { totalCount: 1 },
  { totalCount: 1, dataList: [{ id: 'x' }] },
  { totalCount: 1, dataList: [{ id: 2, childInfos: [{ name: '甲' }] }] },
])('an unreadable page is a failed load and keeps the records: %j', async (page) => {
  vi.stubGlobal('reportError', () => {})
  school.reply('suggestion', { totalCount: 2, dataList: [{ id: 1 }] })
  const { pages } = await opened(new SuggestApplyListState('PARENT'))
  school.reply('suggestion', page)
  await pages.loadMore()
  expect([pages.status, pages.rows.length]).toEqual(['failed', 1])
})

test("a complaint that can't be read takes no other out of the inbox, nor does a later page without a total", async () => {
  vi.stubGlobal('reportError', () => {})
  const dataList = [{ id: 1 }, { id: 2, childInfos: [{ name: '甲' }] }, { id: 3 }]
  // Record 2 is dropped while 1 and 3 stay; the next page adds 4 and ends the list.
  school.reply('suggestion', { totalCount: 4, dataList })
  const { pages } = await opened(new SuggestApplyListState('PARENT'))
  school.reply('suggestion', { dataList: [{ id: 4 }] })
  await pages.loadMore()
  expect([pages.status, pages.rows.map(({ id }) => id)]).toEqual(['exhausted', [1, 3, 4]])
})
