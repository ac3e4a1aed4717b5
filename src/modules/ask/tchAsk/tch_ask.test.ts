/*
 * Drives the page states of the asking module without rendering them, against a `FakeSchool` that
 * answers, cuts or refuses requests by path. A test sets the answers first, because opening a
 * state already loads, then opens the state through `opened`, acts on it and compares rows, toasts
 * or the requests that were sent. The model with id 1 stands for the topic that is being answered
 * or shown.
 */
import { beforeEach, expect, test } from 'vitest'
import type { QorJsonMap } from '../../../json/qor_json'
import { ZVConfirm } from '../../../kit/alerts/zv_confirm'
import { ZVToast } from '../../../kit/feedback/zv_toast'
import { FakeSchool } from '../../../testing/fake_school'
import { opened } from '../../../testing/screen_life'
import { toasts } from '../../../testing/toasts'
import { QorAskModel } from '../model/qor_ask_model'
import { QorAskUser } from '../model/qor_ask_user'
import { AskQuestionInfoPageState } from '../question/ask_question_info_page_state'
import { AskShowAllPageState } from './ask_show_all_page_state'
import { TchGroupMemberPageState } from './askGroup/tch_group_member_page_state'
import { TchTogetherAskPageState } from './tch_together_ask_page_state'

let school: FakeSchool
// The messages lie on the class `ZVToast` itself, so without this reset a toast of one test would
// be counted in the next.
beforeEach(() => {
  school = new FakeSchool()
  ZVToast.messages = []
})

/**
 * The second argument is a count, not an end: `range(100, 15)` gives 100 to 114.
 */
const range = (from: number, count: number) => Array.from({ length: count }, (_, at) => from + at)
/**
 * One id serves as topic and reply id, so the same record can stand in a list of topics or of
 * replies.
 */
const record = (id: number): QorJsonMap => ({
  topicId: id,
  replyId: id,
  publishTime: 1,
  publishUser: { id: 100, classId: 2 },
  paperId: 5,
  resourceId: 'q',
})
const model = QorAskModel(record(1))

/**
 * Cuts the ids into pages of 20 and gives the total with page 1 alone. With 21 ids, page 1 has 20
 * rows and page 2 has one.
 */
function paged(ids: number[]) {
  return ({ pageNum }: QorJsonMap) => ({
    ...(pageNum === 1 && { totalCount: ids.length }),
    dataList: ids.slice((Number(pageNum) - 1) * 20, Number(pageNum) * 20).map(record),
  })
}

// After the name: the ids listed, whether the own topic is answered, the pages requested, and
// `otherCount` before and after loading more. "On the last page" lists 22 ids with the own one at
// the end, so 21 is expected before page 2 has shown it.
test.each([
  ['alone', [1], false, 1, [0, 0]],
  ['on the first page', range(1, 21), false, 2, [20, 20]],
  ['on the last page', [...range(2, 21), 1], false, 2, [21, 21]],
  ['answered', range(2, 21), true, 2, [21, 21]],
  ['answered unnoticed', range(2, 20), false, 1, [20, 20]],
])(
  'the other questions end with the last of them when the own is %s',
  async (_, ids, isAnswered, pages, counts) => {
    school.reply('topicList', paged(ids))
    const args = { originalTopic: model, selectTopics: [], isAnswered }
    const state = await opened(new TchTogetherAskPageState(args))
    const { list } = state
    const first = state.otherCount
    // Called even when page 1 was all there is; the cases with one page check that no further
    // request goes out then.
    await list.loadMore()
    expect([first, state.otherCount]).toEqual(counts)
    expect([list.rows.length, list.status]).toEqual([state.otherCount, 'exhausted'])
    expect(school.requests('topicList')).toHaveLength(pages)
  },
)

test("without a first page of replies the topic's own show, and that page is asked for next", async () => {
  school.reply('topicList', { dataList: [{ ...record(1), replyInfo: [record(2)] }] })
  school.cut('replyList')
  const state = await opened(new AskShowAllPageState({ model, isQuto: true }))
  expect(state.repliesOf(state.topics.value?.[0] ?? model)).toHaveLength(1)
  expect(state.head.status).toBe('idle')
  await state.replies.loadMore()
  // The first request is the one that was cut during opening, the second the retry. Asking for
  // page 2 instead would skip the first replies.
  expect(school.requests('replyList')).toMatchObject([{ pageNum: 1 }, { pageNum: 1 }])
})

// One load comes from the opening. TOPIC_FINISH has to bring a second one, NO_AUTH must not.
test.each([
  ['TOPIC_FINISH', 2],
  ['NO_AUTH', 1],
])(
  'after a withdrawal that is refused with %s the topic was loaded %i times',
  async (code, loads) => {
    school.reply('topicList', paged([1]))
    school.reply('replyList', paged([]))
    school.refuse('student/question/rollBackTopic', code)
    const state = await opened(new AskShowAllPageState({ model, isQuto: false }))
    // Both calls start before the confirmation is answered, as with a double tap, and only one
    // request may come of them.
    const taps = [state.withdraw(model.askInfo), state.withdraw(model.askInfo)]
    ZVConfirm.shown?.press('right')
    await Promise.all(taps)
    expect(school.requests('rollBackTopic')).toHaveLength(1)
    expect(school.requests('topicList')).toHaveLength(loads)
  },
)

/**
 * The duties are out of order, name class 2 twice and hold class 3 only as LESSONLEADER; the
 * classes expected from them are 1 and 2. Whichever class is queried, its students are 100 to 114.
 */
async function picker(chosen: number[], freeGroup = false) {
  const duties = [
    [3, 'LESSONLEADER'],
    [1, 'COURSETEACHER'],
    [2, 'COURSETEACHER'],
    [2, 'HEADTEACHER'],
  ] as const
  school.reply(
    'classorgtchinfo',
    duties.map(([classorgId, classpositionCode]) => ({ classorgId, classpositionCode })),
  )
  school.reply(
    'topicClassStudentInfo',
    range(100, 15).map((id) => ({ id })),
  )
  const dataList = chosen.map((id) => QorAskUser({ id }))
  return opened(new TchGroupMemberPageState({ model, dataList, freeGroup }))
}

// 185 and 15 make exactly 200, which is allowed; 186 and 15 would make 201, so nobody is added.
// Ids from 1000 on keep the chosen apart from the class.
test.each([
  [185, 200, []],
  [186, 186, ['最多支持200个']],
])('to %i members a class of 15 is added as a whole or not at all', async (before, after, told) => {
  const state = await picker(range(1000, before))
  state.toggleClass()
  expect([state.chosen.length, toasts()]).toEqual([after, told])
})

// The asker has id 100 and `classId` 2. The whole class is already chosen, so toggling takes it
// out again, and only the asker may remain.
test.each([
  { freeGroup: false, first: 2, left: [100] },
  { freeGroup: true, first: 1, left: [] },
])(
  'the asker leads to a class and stays, unless the group is free: %j',
  async ({ freeGroup, first, left }) => {
    const state = await picker(range(100, 15), freeGroup)
    expect(state.classes.value?.map(({ classorgId }) => classorgId)).toEqual([1, 2])
    expect(state.students.query?.classorgId).toBe(first)
    state.toggleClass()
    expect(state.chosen.map(({ id }) => id)).toEqual(left)
  },
)

// The blank first answer is left out, yet the next keeps its letter B. The second sub-question has
// answers but no text, and still gets its number.
test('sub-questions are numbered, and keep their blanks and backslashes', async () => {
  school.reply('viewQuestion', {
    questionContent: '<p>Read.</p>',
    subContents: ['<div class="a"><p>Is it <img src="a.png"> ?</p></div>'],
    questionAnswerItems: [['', String.raw`<p>\(\frac{1}{2}\)</p>`], ['x']],
  })
  const { html } = await opened(new AskQuestionInfoPageState(model))
  expect(html.value).toBe(
    String.raw`<p>Read.</p><p>1.Is it <img src="a.png"> ?</p><p> B.\(\frac{1}{2}\) </p><p>2.</p><p> A.x </p>`,
  )
})

// Both refusals carry the same message, so the code alone decides whether it is shown.
test.each([
  ['QUESTION_NOT_PRESENT', []],
  ['BUSY', ['不行']],
])('a question that is refused with %s tells %j', async (code, told) => {
  school.refuse('viewQuestion', code, '不行')
  await opened(new AskQuestionInfoPageState(model))
  expect(toasts()).toEqual(told)
})
