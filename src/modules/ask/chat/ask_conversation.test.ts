/*
 * Runs the conversation of both pages, the ordinary topic and the holiday homework, against a fake
 * school that records requests and plays the server. The setup before each test gives a new
 * school, user 7 and plain answers; a test then changes answers with reply, refuse, cut or hold,
 * acts, and checks requests, composer, toasts and closings. The order counts: ordinary() and
 * holiday() set the answer for their topic while opening, so a different one for a later reload
 * has to be given after them. Many cases turn on one question, whether an answer whose reply was
 * lost has arrived, because that decides between sending again and clearing the composer.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { HDResource } from '../../../common/file/hd_resource'
import { OssManager } from '../../../common/upload/oss_manager'
import type { QorJsonMap } from '../../../json/qor_json'
import { ZVConfirm } from '../../../kit/alerts/zv_confirm'
import { ZVLoading } from '../../../kit/feedback/zv_loading'
import { answerInTime } from '../../../kit/life/answer_in_time'
import { QorUser } from '../../../model/qor_user'
import { FakeSchool, openedWith, stack } from '../../../testing/fake_school'
import { opened } from '../../../testing/screen_life'
import { settle } from '../../../testing/settle'
import { toasts } from '../../../testing/toasts'
import { QorAskModel } from '../model/qor_ask_model'
import { QorAskReplyInfo } from '../model/qor_ask_reply_info'
import { AskChartCreateState } from '../tchAsk/askGroup/ask_chart_create_state'
import { AskChatListPageState } from './ask_chat_list_page_state'
import type { AskConversation } from './ask_conversation'
import { isVideo } from './composer/ask_attachments'
import { HolidayAskDetailPageState } from './holiday_ask_detail_page_state'

/**
 * This is 2^53 + 1, which a double can't hold: as a number it would become 9007199254740992. An id
 * that passes through a number on its way would thus show up in the expected requests.
 */
const topicId = 9007199254740993n
/**
 * User 30 is somebody else, as the session belongs to user 7. Tests that need an own question or
 * reply override publishUser with id 7.
 */
const entry = { topicId, replyId: 1, publishTime: 1, publishUser: { id: 30 } }
const topic = { ...entry, topicType: 'QUIZ', topicStatus: 'OPEN', roleStatus: 'UN_DO' }
const listOf = (...dataList: QorJsonMap[]) => ({ totalCount: dataList.length, dataList })
let school: FakeSchool
const close = vi.fn<() => void>()

beforeEach(() => {
  school = new FakeSchool()
  // another session knows nothing of the former doubts
  QorUser.instance.initData()
  QorUser.instance.id = 7
  close.mockClear()
  for (const name of ['reply', 'quiz', 'check', 'mark', 'finishTopic']) school.reply(name)
  // The second row is the question itself, marked by topicReply, and must be filtered out. Reply 2
  // is then the newest one, which is where the '2' in ownTopic comes from.
  school.reply('replyList', listOf({ ...entry, replyId: 2 }, { ...entry, topicReply: true }))
})

function ordinary(facts: QorJsonMap = {}) {
  // The same facts go to the server and into the model at hand, so the first load leaves the topic
  // as the test described it.
  school.reply('topicList', listOf({ ...topic, ...facts }))
  return opened(new AskChatListPageState(QorAskModel({ ...topic, ...facts }), close))
}

function holiday(basicInfo: QorJsonMap = { topicId }) {
  // The holiday page starts from a homework id and learns its topic from this answer. An empty
  // object means that there is no topic yet.
  school.reply('topicBasicInfo', basicInfo)
  return opened(new HolidayAskDetailPageState({ homeworkId: 5, studyType: '' }, close))
}

const netFailure = '请检查您的网络连接'
const content = { content: '好', fileInfo: [] }
const ownTopic = { courseCode: '', type: 'CUSTOM', topicId: `${topicId}`, userIdList: ['2'] }
const homework = { homeworkId: '5', type: 'HOMEWORK_HOLIDAY' }

// The last column holds the address fields expected next to the content. Topic 4 is chosen in each
// row, yet it shows up just in the two rows that send a topicIdList; a group, an own question and
// a homework without a topic ignore it.
test.each([
  ['teacher/question/reply', () => ordinary(), { topicIdList: [topicId, 4] }],
  ['student/question/reply', () => ordinary({ topicType: 'DISCUSS' }), { topicId: `${topicId}` }],
  ['teacher/question/quiz', () => ordinary({ publishUser: { id: 7 } }), ownTopic],
  ['homework/question/reply', () => holiday(), { ...homework, topicIdList: [topicId, 4] }],
  ['homework/question/reply', () => holiday({}), homework],
])('an answer goes once to %s', async (path, open, address) => {
  const { conversation } = await open()
  conversation.composer.type('好')
  conversation.composer.setTogether([QorAskModel({ ...topic, topicId: 4 })])
  // The second call comes while the first is still running and must do nothing. The exact
  // comparison with a list of one request would fail on a duplicate.
  await Promise.all([conversation.send(), conversation.send()])
  expect(school.requests(path)).toEqual([{ content, ...address }])
  expect(conversation.composer).toMatchObject({ content: '', togetherTopics: [] })
})

test('after a failed upload each file is stored and posted once; a quoted document is left out', async () => {
  const { conversation, model } = await ordinary()
  const { composer } = conversation
  // Not awaited, because quote() waits for the page it opens, and that page gets its result two
  // lines further down.
  void composer.quote(model)
  // The URL is the same for both files, so the type alone decides that the PDF stays out. The
  // posted name is the last part of the path without its final extension, hence 'old.1'.
  const fileInfo = ['IMAGE', 'PDF'].map((type) => ({ type, url: 'https://files.test/old.1.jpg' }))
  openedWith('/TchQuoteAskPage').callBack(QorAskReplyInfo({ ...entry, content: { fileInfo } }))
  composer.resources = [
    new HDResource({ type: 'audio', localCachePath: 'voice', totalSec: 12 }),
    new HDResource({ type: 'image', localCachePath: 'picture' }),
    ...composer.resources,
  ]
  const upload = vi.spyOn(OssManager, 'uploadFiles_v2')
  // The first send stores the picture as a.jpg and then fails on the voice, where undefined stands
  // for a failed upload. The second send stores just the voice, as b.mp3. Uploading the picture
  // again would take b.mp3 for it and spoil the expected list.
  for (const urls of [['a.jpg'], undefined, ['b.mp3']]) upload.mockResolvedValueOnce(urls)
  await conversation.send()
  await conversation.send()
  const posted = [
    { name: 'old.1', type: 'IMAGE', totalSec: 0 },
    { name: 'a', type: 'IMAGE', totalSec: 0 },
    { name: 'b', type: 'AUDIO', totalSec: 12 },
  ]
  expect(school.requests('reply')).toMatchObject([{ content: { fileInfo: posted } }])
})

test('an answer can be written at once, and leaves when the topic is known', async () => {
  school.reply('topicBasicInfo', { topicId })
  // Holds back the answer about the topic until release() is called, so the page is open while its
  // topic is still unknown.
  const release = school.hold('topicBasicInfo')
  const args = { homeworkId: 5, studyType: '', isFinished: false }
  const { conversation, canReply } = await opened(new HolidayAskDetailPageState(args, close))
  conversation.composer.type('好')
  void conversation.send()
  await settle()
  // Writing is allowed, but nothing has been posted: the send waits for the topic id, which the
  // request after release() then carries.
  expect([canReply, school.requests('reply')]).toEqual([true, []])
  await release()
  expect(school.requests('reply')).toMatchObject([{ topicIdList: [topicId] }])
})

// The last column tells whether the page closes. TOPIC_NOT_PRESENT closes an ordinary question but
// not a holiday homework, where the page stays open.
test.each([
  ['TOPIC_FINISH', () => holiday(), false],
  ['TOPIC_NOT_PRESENT', () => holiday(), false],
  ['ALL_ROLLBACK', () => holiday(), true],
  ['TOPIC_NOT_PRESENT', () => ordinary(), true],
  ['TOPIC_FINISH', () => ordinary({ topicType: 'DISCUSS' }), false],
  ['NO_AUTH', () => ordinary({ topicType: 'DISCUSS' }), true],
])('the refusal %s keeps the answer (%#)', async (code, open, closes) => {
  const { conversation } = await open()
  school.refuse('reply', code)
  conversation.composer.type('好')
  await conversation.send()
  // The unary plus turns the flag into the expected number of close calls, true into 1 and false
  // into 0.
  expect([conversation.composer.content, close.mock.calls.length]).toEqual(['好', +closes])
})

const asked = (id: number) => QorAskModel({ ...topic, topicId: id })
const [kept, gone] = [asked(4), asked(5)]

// In the first row 4 is still listed and 5 is not, so 5 is taken off the choice. In the second
// both chosen questions are listed, so the missing one must be the page's own topic, and the page
// closes. In the third the list can't be read, and the choice stays whole. The text survives in
// all three.
test.each([
  ['one of them is gone', [4], [kept], 0, ['的提问已撤回或已处理，不再一起回答']],
  ['the own is gone', [5, 9, 4], [kept, gone], 1, ['不行']],
  ['nobody can tell which', undefined, [kept, gone], 0, ['不行', netFailure]],
])('an answer to three questions is refused: %s', async (_, listed, left, closings, told) => {
  const { conversation } = await ordinary()
  const { composer } = conversation
  school.refuse('reply', 'TOPIC_NOT_PRESENT', '不行')
  // The list is served with one id on a page and a total on the first page alone. With [5, 9, 4]
  // the search has to go as far as page 3 to find 4.
  if (!listed) school.cut('teacher/question/topicList')
  // one on each page
  else
    school.reply('teacher/question/topicList', ({ pageNum }: QorJsonMap) => ({
      ...(pageNum === 1 && { totalCount: listed.length }),
      dataList: listed
        .slice(Number(pageNum) - 1, Number(pageNum))
        .map((topicId) => ({ ...topic, topicId })),
    }))
  composer.type('好')
  composer.setTogether([kept, gone])
  await conversation.send()
  expect([composer.content, composer.togetherTopics]).toEqual(['好', left])
  expect([close.mock.calls.length, toasts()]).toEqual([closings, told])
})

test('without its thread nothing is sent, and then the answer has its addressee', async () => {
  // A cut connection leaves it unknown whom an answer to the own question would address, so
  // neither the text nor the reaction may go out.
  school.cut('replyList')
  const { conversation } = await ordinary({ publishUser: { id: 7 } })
  conversation.composer.type('好')
  await conversation.send()
  await conversation.react('APPROVE')
  expect(school.requests('quiz')).toEqual([])
  expect(toasts()).toContain('对话加载失败，请重试')
  school.reply('replyList', listOf({ ...entry, replyId: 2 }))
  // No reload is called in between: send() reads the thread again by itself and so finds reply 2
  // to answer.
  await conversation.send()
  expect(school.requests('quiz')).toMatchObject([{ userIdList: ['2'] }])
})

const ownQuestion = { publishUser: { id: 7 }, replyInfo: [{ ...entry, replyId: 5 }] }

test.each([
  ['quiz', () => ordinary(ownQuestion), { userIdList: ['5'] }],
  ['homework/question/reply', () => holiday(), { topicIdList: [topicId, 4] }],
])('an answer goes to %s also when the list of messages is refused', async (path, open, to) => {
  // A refusal is an answer from the server, unlike a cut connection, so sending goes on. The own
  // question then takes reply 5, which came with the topic, as its addressee.
  school.refuse('replyList', 'BROKEN', '不行')
  const { conversation } = await open()
  conversation.composer.type('好')
  conversation.composer.setTogether([asked(4)])
  // The connection breaks during the post, and from then on the list shows an own reply with the
  // same text. As the thread was not known before, reply 3 may be the old one or the new one, so
  // the text stays and the toast says 可能已提交.
  school.replyRaw(path, () => {
    // he had written the same before
    school.reply('replyList', listOf({ ...entry, replyId: 3, content, publishUser: { id: 7 } }))
    return Promise.reject(new TypeError('Failed to fetch'))
  })
  await conversation.send()
  expect([conversation.composer.content, toasts()]).toEqual(['好', ['可能已提交，请稍后确认']])
  school.refuse('replyList', 'BROKEN', '不行')
  school.reply(path)
  await conversation.send()
  // The empty object matches whatever the second request holds; what counts is that there are two.
  expect(school.requests(path)).toMatchObject([to, {}])
  expect(conversation.composer.content).toBe('')
})

test.each([
  ['shows it', () => {}, []],
  ['can not be read', () => school.cut('replyList'), [netFailure, '已发送，请刷新后查看']],
])('answer and topic stay as they are until the thread %s', async (_, prepare, told) => {
  const state = await ordinary()
  const { conversation } = state
  const shown = () => [conversation.composer.content, state.model.roleStatus]
  // Held after the page has opened, so it catches the reload that follows the answer and not the
  // first load.
  const release = school.hold('replyList')
  school.reply('topicList', listOf({ ...topic, roleStatus: 'DONE' }))
  conversation.composer.type('好')
  const sending = conversation.send()
  await settle()
  // The answer has been posted, but the composer still shows it and the topic is still UN_DO.
  // Clearing earlier would leave a moment in which the text is neither in the composer nor in the
  // thread.
  expect([school.requests('reply').length, ...shown()]).toEqual([1, '好', 'UN_DO'])
  prepare()
  await release()
  await sending
  expect([...shown(), toasts()]).toEqual(['', 'DONE', told])
})

test('a second reaction waits for the thread, and without a topic none is sent', async () => {
  const { conversation } = await ordinary()
  const release = school.hold('replyList')
  void conversation.react('APPROVE')
  await settle()
  // The first reaction is still waiting for its reload, so FLOWER is dropped and not queued: the
  // recorded requests hold APPROVE alone.
  await conversation.react('FLOWER')
  await release()
  // Without a topicId in the answer a reaction has nothing to refer to and must not be posted,
  // although a written answer could be.
  const withoutTopic = await holiday({ roleActionStatus: 'NORMAL' })
  withoutTopic.conversation.composer.type('草稿')
  await withoutTopic.conversation.react('APPROVE')
  expect(school.requests('reply')).toEqual([{ action: 'APPROVE', topicId: `${topicId}` }])
  expect(withoutTopic.canMute).toBe(false)
})

test.each([
  ['have none', {}],
  ['count their own rows', { totalCount: 30 }],
])('a thread goes by the total of its first page when the later ones %s', async (_, later) => {
  // The ids run from 65 down to 1, newest first, and are served as pages of 30, 30 and 5.
  const all = Array.from({ length: 65 }, (_, at) => ({ ...entry, replyId: 65 - at }))
  school.reply('replyList', ({ pageNum }: QorJsonMap) => ({
    ...(pageNum === 1 ? { totalCount: all.length } : later),
    dataList: all.slice((Number(pageNum) - 1) * 30, Number(pageNum) * 30),
  }))
  const { thread } = (await holiday()).conversation
  // The first of these calls gets page 2 and the second page 3, which completes the 65 rows. The
  // third must ask for nothing, so three requests remain. Trusting the later total of 30 would end
  // the thread too early.
  for (const _ of [2, 3, 4]) await thread.loadMore()
  expect([thread.rows.length, thread.status]).toEqual([65, 'exhausted'])
  expect(school.requests('replyList')).toHaveLength(3)
})

test('a question that is listed first is no reply, and no page follows one that is not full', async () => {
  const own = { ...entry, publishUser: { id: 7 } }
  const list = (...replies: QorJsonMap[]) => ({
    totalCount: 9,
    dataList: [{ ...own, topicReply: true }, ...replies, { ...entry, replyId: 2 }],
  })
  school.reply('replyList', list())
  const { conversation } = await ordinary(own)
  // The total of 9 promises more, but a page with two rows is not full and ends the thread. One
  // row is left once the question is taken out.
  expect([conversation.thread.rows.length, conversation.thread.status]).toEqual([1, 'exhausted'])
  school.reply('replyList', list({ ...own, replyId: 3, action: 'APPROVE' }))
  await conversation.react('APPROVE')
  // The reload after the first reaction shows the own APPROVE as newest, so this second one is not
  // posted. The single request still names reply 2, the newest by somebody else at that time.
  await conversation.react('APPROVE')
  expect(school.requests('quiz')).toMatchObject([{ action: 'APPROVE', userIdList: ['2'] }])
})

test.each([
  ['arrived', [{ replyId: 9, content, publishUser: { id: 7 } }], '', []],
  ['has not arrived', [{ replyId: 3, content, publishUser: { id: 7 } }], '好', [netFailure]],
])('an answer whose reply is lost %s', async (_, rows, left, told) => {
  const own = { ...entry, replyId: 3, content, publishUser: { id: 7 } }
  // Reply 3 has the same author and text as the answer to come, and it is known before sending.
  // Finding it again proves nothing, while an unknown id such as 9 shows that the answer has
  // arrived.
  school.reply('replyList', listOf(own))
  const { conversation } = await ordinary()
  school.cut('reply')
  school.reply('replyList', listOf(...rows.map((row) => ({ ...entry, ...row })), own))
  conversation.composer.type('好')
  await conversation.send()
  expect([conversation.composer.content, toasts()]).toEqual([left, told])
})

test('a picture whose answer got no reply is not sent twice', async () => {
  const { conversation } = await ordinary()
  conversation.composer.resources = [new HDResource({ type: 'image', localCachePath: 'picture' })]
  const upload = vi.spyOn(OssManager, 'uploadFiles_v2')
  // The second URL is there to be left over: just a repeated upload would fetch it.
  for (const url of ['a.jpg', 'b.jpg']) upload.mockResolvedValueOnce([url])
  for (const name of ['reply', 'replyList']) school.cut(name)
  await conversation.send()
  // signed for this reading
  const sent = { fileInfo: [{ type: 'IMAGE', url: 'a.jpg?Expires=1&Signature=x' }] }
  // The picture comes back with a query behind a.jpg and must still be recognised as the one that
  // was sent. Reply 9 then counts as the lost answer, and the second send clears the composer
  // without posting.
  const own = { ...entry, replyId: 9, content: sent, publishUser: { id: 7 } }
  school.reply('reply')
  school.reply('replyList', listOf(own))
  await conversation.send()
  expect(school.requests('reply')).toHaveLength(1)
  expect(conversation.composer.isEmpty).toBe(true)
})

test.each([
  ['the same', '好', ''],
  ['more', '好，继续努力', '好，继续努力'],
])('an answer that a refresh shows in the end, while %s is written', async (_, text, left) => {
  const { conversation } = await ordinary()
  const { composer } = conversation
  composer.setTogether([QorAskModel({ ...topic, topicId: 4 })])
  composer.type('好')
  for (const name of ['reply', 'replyList']) school.cut(name)
  await conversation.send()
  // The doubt concerns the text that was sent, not what stands in the composer now. If both are
  // equal, the reload clears text and chosen questions; if he has written on, both stay.
  composer.type(text)
  const own = { ...entry, replyId: 9, content, publishUser: { id: 7 } }
  school.reply('replyList', listOf(own))
  await conversation.reload()
  expect([composer.content, composer.togetherTopics.length]).toEqual([left, left ? 1 : 0])

  // whoever says the same later means it
  school.reply('reply')
  // The doubt was settled by the reload above, so reply 9 can't be taken for this new text. It
  // stays in the composer and goes out as a second request.
  composer.type('好')
  await conversation.reload()
  expect(composer.content).toBe('好')
  await conversation.send()
  expect(school.requests('reply')).toHaveLength(2)
})

test.each([
  [1, 'the same', [4]],
  [1, 'fewer', []],
  [2, 'more', [4, 5]],
])('an answer that arrives unnoticed goes out %i times to %s', async (count, _, chosen) => {
  const { conversation } = await ordinary()
  const { composer } = conversation
  composer.type('好')
  composer.setTogether([asked(4)])
  for (const name of ['reply', 'replyList']) school.cut(name)
  await conversation.send()
  school.reply('reply')
  school.reply('replyList', listOf({ ...entry, replyId: 9, content, publishUser: { id: 7 } }))
  // The lost answer was meant for the page's topic and 4. The same or a smaller choice is covered
  // by its arrival, but with 5 added somebody has not had it yet, so it is posted again.
  composer.setTogether(chosen.map(asked))
  await conversation.send()
  expect(school.requests('reply')).toHaveLength(count)
  expect([composer.content, composer.togetherTopics]).toEqual(['', []])
})

type Prepare = (conversation: AskConversation) => unknown
const say: Prepare = (conversation) => {
  conversation.composer.type('好')
  return conversation.send()
}
const loseReply: Prepare = async (conversation) => {
  // With both cut, the post gets no reply and the thread can't tell whether it arrived, so the
  // doubt remains.
  for (const name of ['reply', 'replyList']) school.cut(name)
  await say(conversation)
}

// The last column tells whether leaving must ask first. It has to when something unsent, or
// possibly unsent, would be lost.
test.each<[string, Prepare, boolean]>([
  ['nothing was written', () => {}, false],
  ['a text waits', ({ composer }) => composer.type('好'), true],
  ['nothing but blanks was typed', ({ composer }) => composer.type(' \n'), false],
  [
    'a photo was taken off again',
    ({ composer }) => {
      const photo = new HDResource({ type: 'image', localCachePath: 'picture' })
      composer.resources = [photo]
      composer.remove(photo)
    },
    false,
  ],
  ...(['write', 'move'] as const).map((slow): [string, Prepare, boolean] => [
    `a video is on its way into the answer (${slow})`,
    ({ composer }) => {
      const { album, files } = school.device
      album.chosen = [{ name: 'new.mp4', kind: 'video' }]
      // Taken before the spy replaces the method; otherwise the replacement would call itself.
      const real = files[slow] as (path: string, to: unknown) => Promise<void>
      vi.spyOn(files, slow).mockImplementation(async (path: string, to: unknown) => {
        // The inner promise never settles, so the wait lasts its 3000 ms before the real step
        // follows. The test looks after 2000 ms, while the video is still on its way and the
        // composer has to count it as content.
        await answerInTime(new Promise(() => {}), 3000)
        await real.call(files, path, to)
      })
      void composer.addFromAlbum()
    },
    true,
  ]),
  ['an answer has gone out', say, false],
  [
    'an answer without a reply has arrived all the same',
    async (conversation) => {
      await loseReply(conversation)
      const own = { ...entry, replyId: 9, content, publishUser: { id: 7 } }
      // The list shows the answer again before leave() is called, so leaving can find out that it
      // arrived and need not ask.
      school.reply('replyList', listOf(own))
    },
    false,
  ],
  [
    'nobody can tell whether it has',
    async (conversation) => {
      await loseReply(conversation)
      // The list now gives no answer at all. Leaving must not wait for it endlessly: within the
      // 2000 ms of the test the question has to appear.
      school.hold('replyList')
    },
    true,
  ],
])('返回, when %s', async (_, prepare, asks) => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const { conversation } = await ordinary()
  await prepare(conversation)
  await settle()
  // the second tap of a hasty hand
  void conversation.leave()
  void conversation.leave()
  await settle(2000)
  const isAsked = ZVConfirm.shown !== undefined
  // Two calls of leave() may lead to one dialog or one closing, not to two, and no loading sign
  // may be left behind.
  expect([isAsked, ZVLoading.visible, close.mock.calls.length]).toEqual([asks, false, asks ? 0 : 1])
  if (!asks) return
  // The left button means staying: the content is kept and the page remains open, and a later
  // leave() asks again.
  ZVConfirm.shown?.press('left')
  await settle(2000)
  expect([conversation.composer.isEmpty, close.mock.calls.length]).toEqual([false, 0])
  void conversation.leave()
  await settle(2000)
  ZVConfirm.shown?.press('right')
  await settle()
  expect(close).toHaveBeenCalledOnce()
})

test('a reaction that only the reload has missed does not go out again', async () => {
  const { conversation } = await ordinary()
  conversation.composer.setTogether([QorAskModel({ ...topic, topicId: 4 })])
  school.cut('replyList')
  await conversation.react('APPROVE')
  // The list is still cut, so the thread can't show the first reaction. The post itself was
  // answered, though, and a repetition would double it.
  await conversation.react('APPROVE')
  const own = { ...entry, replyId: 9, action: 'APPROVE', publishUser: { id: 7 } }
  school.reply('replyList', listOf(own))
  await conversation.react('APPROVE')
  expect(school.requests('reply')).toHaveLength(1)
  // Reactions don't use up the questions chosen for a common answer, so topic 4 is still there.
  expect(conversation.composer.togetherTopics).toHaveLength(1)
})

test.each([
  ['HOMEWORK_HOLIDAY', false, '确认后，学生将看不到此回复', '再想想'],
  ['HOMEWORK_HOLIDAY', true, '确认后，学生将看不到此回复', '取消'],
  ['EXAM', false, '确认撤回此回复', '再想想'],
])('撤回 in a topic about %s, its question: %s', async (resourceType, isQuestion, ...asked) => {
  const { conversation, model } = await ordinary({ resourceType })
  // Not awaited, because it stays pending until a button of the dialog is pressed.
  void conversation.withdraw(model.askInfo, isQuestion)
  expect([ZVConfirm.shown?.message, ZVConfirm.shown?.left]).toEqual(asked)
})

test('确认关闭 closes, also when a reload behind it finds the topic closed', async () => {
  const state = await ordinary()
  // The dialog is open from here on, and the reload below changes the topic to FINISH behind it.
  // The request must still say finish = true; deciding at the press would reopen the topic.
  void state.finishTopic()
  school.reply('topicList', listOf({ ...topic, topicStatus: 'FINISH' }))
  await state.conversation.reload()
  ZVConfirm.shown?.press('right')
  await settle()
  expect(school.requests('finishTopic')).toEqual([{ finish: ['true'], topicId: [`${topicId}`] }])
})

test("a group's members open with the asker first", async () => {
  const state = await ordinary({ topicType: 'DISCUSS', change: true })
  // Records whose topicId is absent, null or blank are students outside the group and drop out. Of
  // 31 and 30 the asker 30 moves to the front.
  school.reply('topicClassStudentInfo', [
    { id: 31, topicId },
    { id: 32 },
    { id: 33, topicId: null },
    { id: 34, topicId: '' },
    { id: 30, topicId },
  ])
  void state.manageMembers()
  await settle()
  expect(openedWith('/AskChartCreate').dataList?.map(({ id }) => id)).toEqual([30, 31])
})

test('a group is not edited without the member who can not be read: a save would remove them', async () => {
  const state = await ordinary({ topicType: 'DISCUSS', change: true })
  // The id 'x' can't be read, and this record belongs to the group. Leaving it out quietly would
  // shorten the list that a save sends back, so the page stack must stay unchanged.
  school.reply('topicClassStudentInfo', [
    { id: 31, topicId },
    { id: 'x', topicId },
  ])
  const before = stack()
  void state.manageMembers()
  await settle()
  expect(stack()).toEqual(before)
})

test('a group that has lost its members can get new ones', async () => {
  const state = await ordinary({ topicType: 'DISCUSS', change: true })
  // An empty list is readable and differs from a failed reading, so the editor opens and starts
  // without members.
  school.reply('topicClassStudentInfo', [])
  void state.manageMembers()
  await settle()
  expect(new AskChartCreateState(openedWith('/AskChartCreate')).members).toEqual([])
})

const photos = (...urls: string[]) => ({
  ...entry,
  content: { fileInfo: urls.map((url) => ({ type: 'IMAGE', url })) },
})

test('the viewer goes through a holiday thread from its oldest picture on', async () => {
  const state = await holiday()
  // The list runs from newest to oldest, so the replies are turned for the viewer, while the
  // pictures within one reply keep their order.
  school.reply('replyList', listOf(photos('3.jpg'), photos('1.jpg', '2.jpg')))
  await state.conversation.reload()
  expect(state.pictures).toEqual(['1.jpg', '2.jpg', '3.jpg'])
})

// The first window lasts from 100 seconds ago to 100 seconds ahead and gives no tip. The second
// ended 10 seconds ago and gives the tip that the time is over.
test.each([
  [[-100, 100], []],
  [[-100, -10], ['答疑时间已过，无法答疑']],
])('a window of %j seconds from now', async (span, tips) => {
  const [start = 0, end = 0] = span.map((seconds) => Math.floor(Date.now() / 1000) + seconds)
  expect((await holiday({ topicId, qnaTimes: [{ start, end }] })).tips).toEqual(tips)
})

// A telling type wins over the name: image/png is no video even as a.mp4, and video/quicktime is
// one without an extension. With a general type such as application/octet-stream the extension
// decides, in capitals too.
test.each([
  ['', 'removed.jpg', false],
  ['image/png', 'a.mp4', false],
  ['video/quicktime', 'a', true],
  ['application/octet-stream', 'a.MOV', true],
])('type "%s" and name %s', (type, name, video) => expect(isVideo(type, name)).toBe(video))
