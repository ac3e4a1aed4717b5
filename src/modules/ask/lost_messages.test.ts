/*
 * Checks that a write whose answer was lost is judged rightly from what the server shows
 * afterwards. The table pairs each kind of write with three states of the thread: before it, after
 * it, and with something else in its place; expectTruth plays them through. The single tests below
 * cover timing: a thread that can't be reloaded, an older page that arrives during a send, and a
 * refresh during a search.
 */
import { expect, test } from 'vitest'
import type { QorJsonMap } from '../../json/qor_json'
import { FakeSchool } from '../../testing/fake_school'
import { expectTruth, type LostWrite } from '../../testing/lost_write'
import { opened } from '../../testing/screen_life'
import { toasts } from '../../testing/toasts'
import { AskChatListPageState } from './chat/ask_chat_list_page_state'
import { HolidayAskDetailPageState } from './chat/holiday_ask_detail_page_state'
import { QorAskModel } from './model/qor_ask_model'
import { showsWithdrawn } from './model/shows_withdrawn'
import { AskShowAllPageState } from './tchAsk/ask_show_all_page_state'

const [own, pupil] = [{ id: 7 }, { id: 30 }]
/**
 * The id doubles as the time, so a higher id is a newer entry. The facts come last and may replace
 * any default, such as the publisher.
 */
const entry = (replyId: number, facts: QorJsonMap): QorJsonMap => ({
  replyId,
  topicId: 1,
  publishTime: replyId,
  publishUser: own,
  ...facts,
})
const says = (replyId: number, content: string, publishUser = own) =>
  entry(replyId, { content: { content, fileInfo: [] }, publishUser })

/** A thread in pages, newest first. */
const thread = (...rows: QorJsonMap[]) => ({
  replyList: ({ pageNum, pageSize }: QorJsonMap) => {
    // Page numbers start at 1: page 2 with a size of 20 gives the rows from 20 up to, but not
    // including, 40.
    const [at, size] = [Number(pageNum) - 1, Number(pageSize)]
    return { totalCount: rows.length, dataList: rows.slice(at * size, (at + 1) * size) }
  },
})

const topic = (publishUser = pupil): QorJsonMap => ({
  ...entry(0, { publishUser }),
  topicType: 'QUIZ',
  topicStatus: 'OPEN',
})
/**
 * One set serves every screen under test. The topicId in topicBasicInfo matters to the holiday
 * page, which has no sender for a reaction without it.
 */
const others = (facts: QorJsonMap) => ({
  topicList: { totalCount: 1, dataList: [facts] },
  topicBasicInfo: { topicId: 1 },
  check: null,
  mark: null,
})

async function answering(facts: QorJsonMap) {
  const { conversation } = await opened(new AskChatListPageState(QorAskModel(facts), () => {}))
  // Opening is over before the write begins; each call of the returned function types the text
  // anew and sends it.
  return () => {
    conversation.composer.type('对。')
    return conversation.send()
  }
}

/** He had written the same before. */
const question = [says(2, '是5吗？', pupil), says(1, '对。')]
/**
 * The old "对。" with id 1 is in all three states, so finding the text is not enough. Above the
 * newest reply seen, id 2, `after` has one match and `other` has none.
 */
const answer = {
  before: thread(...question),
  after: thread(says(3, '对。'), ...question),
  other: thread(says(4, '那7呢？', pupil), says(3, '再想想。'), ...question),
}

/**
 * Newest first: index 0 holds reply 45 and index 44, the oldest, reply 1. In `other` it is the
 * neighbour, reply 2, that has been withdrawn.
 */
const long = Array.from({ length: 45 }, (_, at) => says(45 - at, '好'))
const oldest = long.length - 1
const withdrawal = {
  before: thread(...long),
  after: thread(...long.with(oldest, entry(1, { action: 'ROLLBACK' }))),
  other: thread(...long.with(oldest - 1, entry(2, { action: 'ROLLBACK' }))),
}

const writes: [string, LostWrite][] = [
  [
    'an answer',
    {
      ...answer,
      request: 'teacher/question/reply',
      others: others(topic()),
      open: () => answering(topic()),
    },
  ],
  [
    'an answer under an own question, which goes to another reply by then',
    {
      ...answer,
      request: 'question/quiz',
      others: others(topic(own)),
      open: () => answering(topic(own)),
    },
  ],
  [
    'a thumbs-up',
    {
      request: 'homework/question/reply',
      before: thread(...question),
      after: thread(entry(3, { action: 'APPROVE' }), ...question),
      other: thread(says(4, '谢谢', pupil), entry(3, { action: 'FLOWER' }), ...question),
      others: others(topic()),
      // The args name no topic, so the page asks with topicId 0 and takes topic 1 from the basic
      // info.
      open: async () => {
        const args = { homeworkId: 5, studyType: '' }
        const { conversation } = await opened(new HolidayAskDetailPageState(args, () => {}))
        return () => conversation.react('APPROVE')
      },
    },
  ],
  [
    'the withdrawal of a message on the second page',
    {
      ...withdrawal,
      request: 'rollBackReply',
      others: others(topic()),
      open: async () => {
        const page = await opened(new AskChatListPageState(QorAskModel(topic()), () => {}))
        const { conversation } = page
        // Without this the oldest row is not there yet, and the returned function would do
        // nothing. Two pages must reach row 45, so a page has to hold at least 23.
        await conversation.thread.loadMore()
        const message = conversation.thread.rows[oldest]
        return async () => message && conversation.withdraw(message, false)
      },
    },
  ],
  [
    'the same, among all replies to a topic',
    {
      ...withdrawal,
      request: 'rollBackReply',
      others: others(topic()),
      open: async () => {
        const model = QorAskModel(topic())
        const page = await opened(new AskShowAllPageState({ model, isQuto: false }))
        for (const _ of [2, 3]) await page.replies.loadMore()
        const message = page.replies.rows[oldest]
        return async () => message && page.withdraw(message)
      },
    },
  ],
]

test.each(writes)('lost, then something else, then meant again: %s', (_, write) =>
  expectTruth(write),
)

test('what was sent counts, also while the thread can not be read again', async () => {
  const school = new FakeSchool()
  for (const [path, data] of Object.entries(others(topic(own)))) school.reply(path, data)
  school.reply('replyList', thread(...question).replyList)
  school.reply('quiz')
  const { conversation } = await opened(new AskChatListPageState(QorAskModel(topic(own)), () => {}))
  // Refused only after opening, so the thread has been read once. A failed load leaves
  // ThreadMemory's list of sent messages as it is, while a successful one empties it.
  school.refuse('replyList', 'BROKEN')
  await conversation.react('APPROVE')
  await conversation.react('FLOWER')
  expect(toasts()).toContain('只能选择一个内容发送哦~')
  conversation.composer.type('对。')
  await conversation.send()
  const sent = school.requests('quiz')
  // toMatchObject also compares the length of arrays, so two requests mean that the flower was
  // never sent. The first one names 2, the id of the pupil's reply; the pupil's own id is 30.
  expect(sent).toMatchObject([{ userIdList: ['2'] }, { userIdList: [''] }])
})

test('an older page that arrives meanwhile holds nothing that was sent now', async () => {
  const school = new FakeSchool()
  for (const [path, data] of Object.entries({ ...others(topic()), ...thread(...long) }))
    school.reply(path, data)
  school.reply('question/reply')
  const { conversation } = await opened(new AskChatListPageState(QorAskModel(topic()), () => {}))
  // Held only now, since opening the page needs the list itself.
  const release = school.hold('replyList')
  void conversation.thread.loadMore()
  const judge = school.hold('check')
  conversation.composer.type('好')
  const sending = conversation.send()
  // The older page has to land while the send still waits for "check". Its rows all say "好", like
  // the new message, so counting them would make that message look as if it had arrived.
  await release()
  await judge()
  await sending
  expect(school.requests('question/reply')).toHaveLength(1)
})

test('a refresh ends the search for a withdrawn message on the older pages', async () => {
  const school = new FakeSchool()
  for (const [path, data] of Object.entries({ ...others(topic()), ...thread(...long) }))
    school.reply(path, data)
  const { conversation } = await opened(new AskChatListPageState(QorAskModel(topic()), () => {}))
  const release = school.hold('replyList')
  // Reply 1 is the last of 45 rows, so the search has to go on to older pages, and the held list
  // keeps it waiting there.
  const search = showsWithdrawn(conversation.thread, 1n)
  await release()
  void conversation.reload()
  expect(await search).toEqual({ status: 'dropped' })
})
