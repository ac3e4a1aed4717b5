/*
 * Answers students' questions on a phone-sized screen and checks three sides of it: what the
 * thread shows, which requests the school received, and what the sandbox's topics hold afterwards.
 * Topics taken from the state are live objects, so a test can read new replies from them or change
 * them behind the app's back. Network trouble is staged through `school`, whose held requests let
 * a test act while one is under way. Much of this guards two rules: nothing typed is lost by a
 * failure, and nothing is sent twice.
 */
import { Topics } from '../../sandbox/questions/topics'
import { expect, mediaFlags, test } from '../fixtures'
import type { App } from '../pages/app'
import { tapUntil } from '../pages/touch'
import {
  attachPictures,
  field,
  openConversation,
  openHolidayTopic,
  thread,
} from './open_conversation'

test.use({ browserFlags: mediaFlags.camera, size: { width: 360, height: 740 } })

const teacher = 'qacenter/teacher/question'
/**
 * Measured from the top of the viewport, and undefined for a text that is not visible.
 */
const topOf = async (app: App, text: string) => (await app.text(text).boundingBox())?.y

/** A thumbs-up is sent, and the next is refused. */
async function approveTwice(app: App): Promise<void> {
  const thumbs = thread(app).getByAltText('点赞')
  await app.button('点赞').click()
  // The count below is right only once the new thumbs-up has arrived, so this wait comes first.
  await expect(thread(app).getByRole('article').last().getByAltText('点赞')).toBeInViewport()
  const count = await thumbs.count()
  // The long press opens the choice. Picking another entry after the first was sent must bring the
  // message and leave the count as it was.
  await app.button('点赞').click({ delay: 700 })
  await app.button('送花').click()
  await app.shows('只能选择一个内容发送哦~')
  await expect(thumbs).toHaveCount(count)
}

test('a question is answered with text, picture and voice, and closed', async ({
  app,
  school,
  sandbox,
}) => {
  const topic = sandbox.state.part(Topics).named('老师，第12题')
  await openConversation(app, '学生提问')
  await expect(app.text('老师，第12题我的答案是对的，为什么扣了1分？')).toHaveCount(1)
  expect((await thread(app).boundingBox())?.y).toBeLessThan(70)

  await field(app).fill('你这个笨蛋')
  await app.button('发送').click()
  await app.shows('内容包含敏感词，请修改后再发送')
  await field(app).fill('把解代入最简公分母。')
  await attachPictures(app, 'wrong.jpg', 'removed.jpg')
  // The second tap of the two may meet the other picture, moved into the place of the first. Just
  // one may go.
  await app.button('删除').first().dblclick({ delay: 50 })
  await expect(app.button('删除')).toHaveCount(1)
  await app.button('录音').click()
  await app.button('点击录音').click()
  await app.shows('00:02')
  await app.screen.getByAltText('结束录音').click()
  await expect(app.button('删除')).toHaveCount(2)

  // the picture is stored, the voice is not
  const picture = await school.hold('PUT storage')
  await app.button('发送').click()
  await picture.reached()
  await school.refuse('PUT storage', { code: 'FAILURE', msg: '' })
  await picture.release()
  await app.shows('上传失败,请稍后再试')
  const answer = thread(app).getByText('把解代入最简公分母。')
  // Sent again without being filled in again: text and files must have outlasted the failed
  // upload.
  await tapUntil(app.button('发送'), answer)
  await expect(answer).toBeInViewport()
  await expect(field(app)).toHaveValue('')
  // The topic had two replies before. Exactly one may have been added, with both files in their
  // order, although it took two tries.
  expect(topic.replies.slice(2).map(({ files }) => files)).toMatchObject([
    [{ type: 'IMAGE' }, { type: 'AUDIO' }],
  ])
  // This id is one above 2 to the power of 53. An ordinary number would round it to
  // 9007199254740992 and the answer would go to another topic, so it has to stay a bigint all the
  // way.
  expect((await school.requests(`${teacher}/reply`)).at(-1)).toMatchObject({
    params: { topicIdList: [9007199254740993n] },
  })

  await approveTwice(app)
  await app.button('撤回').last().click()
  await app.answer('确认撤回此回复', '确认撤回')
  await expect(thread(app).getByText(/^你 .* 撤回了一条回复$/)).toBeVisible()

  await app.screen.getByRole('switch').click()
  await app.answer('关闭后，只能查看历史交流信息', '确认关闭')
  await expect(thread(app).getByText(/^我 .* 关闭了问题$/)).toBeVisible()
  await expect(field(app)).toHaveCount(0)
  await expect(app.button('更多')).toHaveCount(0)
  await app.back()
  await app.screen.getByRole('switch').click()
  await app.answer('开启后，可继续回复', '确认开启')
  // An attachment alone, without text, is enough for the question on leaving. Thinking again must
  // keep it.
  await attachPictures(app, 'unsent.jpg')
  await app.button('返回').click()
  await app.answer('返回后将不保存未发送的回复', '再想想')
  await expect(app.button('删除')).toBeVisible()
})

test('what is typed is judged, stands still while it goes out, and arrives once @109', async ({
  app,
  school,
}) => {
  await openConversation(app, '学生提问')
  const keyboard = await app.page.context().newCDPSession(app.page)
  // Leaves the text in the state of being composed, as an input method does before a word is
  // confirmed. The selection of 2 is the length in UTF-16 units, which a single emoji has too.
  const compose = (text: string) =>
    keyboard.send('Input.imeSetComposition', { text, selectionStart: 2, selectionEnd: 2 })
  await field(app).click()
  await compose('😀')
  await expect(field(app)).toHaveValue('😀')
  await app.button('发送').click()
  await expect(field(app)).toHaveValue('')

  // what breaks the limit is refused before the user's eyes, and the rest waits for the next tap
  const long = '好'.repeat(498)
  await field(app).fill(long)
  await compose('很好！')
  await app.button('发送').click()
  await app.shows('最多可输入500字')
  await expect(field(app)).toHaveValue(long)
  expect(await school.requests('sensitiveword/check')).toHaveLength(0)
  await field(app).fill('')

  await field(app).click()
  await compose('很好')
  // While the check is held, both composing and plain typing must leave the field alone, or what
  // goes out would differ from what was judged. The reply to the sending itself is lost, and still
  // there may be one request and one message.
  const check = await school.hold('sensitiveword/check')
  await school.dropReply(`${teacher}/reply`)
  await app.button('发送').click()
  await check.reached()
  await compose('继续')
  await app.page.keyboard.insertText('努力')
  await expect(field(app)).toHaveValue('很好')
  await check.release()
  await expect(thread(app).getByText('很好', { exact: true })).toHaveCount(1)
  await expect(field(app)).toHaveValue('')
  expect(await school.requests(`${teacher}/reply`)).toHaveLength(1)
})

test('a long thread opens at its end, and stands still while it grows @109', async ({
  app,
  school,
}) => {
  await openConversation(app, '长对话')
  const newest = app.text('好的。应用题里的分式方程也要检验吗？')
  await expect(newest).toBeInViewport()

  const olderPages = 'qacenter/student/question/replyList'
  // The first load of older messages fails, which puts a button to try again in their place.
  await school.refuse(olderPages, { code: 'FAILURE', msg: '没有更早的消息' })
  const oldest = '对，x＝7。还差最后一步，想一想是什么。'
  await app.text(oldest).scrollIntoViewIfNeeded()
  const question = app.text('分式方程我总是算错，能帮我看看吗？')
  await expect(question).toHaveCount(1)
  // Holding the answer gives time to measure where the oldest message stands. After the older ones
  // have come in above it, it may be off by less than half a pixel.
  const older = await school.hold(olderPages)
  await app.button('加载失败').click()
  await older.reached()
  const before = await topOf(app, oldest)
  await older.release()
  await expect(question).toHaveCount(1)
  expect(await topOf(app, oldest)).toBeCloseTo(before ?? 0, 0)
  await question.scrollIntoViewIfNeeded()
  await expect(question).toBeInViewport()

  const three = thread(app).getByRole('article').filter({ hasText: '算了三遍' })
  const bubble = await three.getByText('算了三遍').locator('..').boundingBox()
  const third = await three.getByRole('button', { name: '图片' }).nth(2).boundingBox()
  // The third picture must end more than 5 pixels before the bubble does: in a bubble from 20 to
  // 320 it has to end before 315. If either box is missing the value is null, and the expectation
  // fails too.
  expect(third && bubble && bubble.x + bubble.width - third.x - third.width).toBeGreaterThan(5)
  expect(bubble && bubble.x + bubble.width).toBeLessThan(360)
  await three.getByRole('button', { name: '图片' }).nth(1).click()
  await app.shows('2/7')
  await app.button('关闭').click()

  // pulled up at its end, it shows what the student has written meanwhile
  await school.postAsStudent('分式方程我总是算错', '老师还在吗？')
  await newest.click()
  // The wheel brings the thread to its end, and the drag from 560 up to 200 then pulls beyond it,
  // which fetches what is new.
  await app.page.mouse.wheel(0, 500)
  await app.page.mouse.move(345, 560)
  await app.page.mouse.down()
  await app.page.mouse.move(345, 200, { steps: 12 })
  await app.page.mouse.up()
  await expect(app.text('老师还在吗？')).toBeInViewport()

  // a keyboard takes the lower half
  await field(app).focus()
  await app.page.setViewportSize({ width: 360, height: 400 })
  await expect(field(app)).toBeInViewport({ ratio: 1 })
  await expect(app.text('老师还在吗？')).toBeInViewport()
})

test('a holiday question is answered, and its student muted', async ({ app, sandbox, school }) => {
  await app.start()
  await openHolidayTopic(app, sandbox, '假期作业第1题')
  await expect(app.text('答疑时间已过，无法答疑')).toHaveCount(0)
  await thread(app).getByRole('article').first().scrollIntoViewIfNeeded()
  await expect(app.text('假期作业第1题我做不出来，老师能讲讲吗？')).toHaveCount(1)

  await field(app).fill('做得很好。')
  // The request never gets its answer, and the text must stay in the field: the repeated tap below
  // sends it without filling it in again.
  await school.drop('qacenter/teacher/homework/question/reply')
  await app.button('发送').click()
  await app.shows('请检查您的网络连接')
  const praise = thread(app).getByText('做得很好。')
  await tapUntil(app.button('发送'), praise)
  await expect(praise).toBeInViewport()
  await approveTwice(app)

  await app.button('禁言').click()
  await app.answer('将无法针对本题提问', '确定禁言')
  await expect(app.text('该学生已被禁言')).toBeInViewport()
  await field(app).fill('草稿')
  await app.button('返回').click()
  await app.answer('返回后将不保存未发送的回复', '确认返回')
  await openHolidayTopic(app, sandbox, '移项为什么')
  await app.shows('所属假期作业已结束，不可继续回复', '答疑时间已过，无法答疑')
  await expect(field(app)).toHaveCount(0)
})

test("a group and the teacher's own question take replies; groups end", async ({
  app,
  school,
  sandbox,
}) => {
  const { group } = sandbox.state.part(Topics).named('数学思维小组')
  // Emptied before the group is opened, so that the list of members has nothing to show.
  if (group) group.members = []
  await openConversation(app, '我的提问')
  // Replies in what is open and then moves on: the first round answers the teacher's own question,
  // the second the first group. The other group is left open for the steps after the loop and gets
  // no reply.
  for (const next of ['增根讨论组', '数学思维小组']) {
    await field(app).fill('明天课上再讲。')
    await app.button('发送').click()
    await expect(thread(app).getByText('明天课上再讲。')).toBeVisible()
    await app.button('返回').click()
    await expect(thread(app)).toHaveCount(0)
    await app.hostOpens(next)
    await expect(thread(app).getByRole('heading', { name: next })).toBeVisible()
  }
  await app.button('更多').click()
  // Held back so that the list is still loading while the field is typed into. Loading must not
  // lock the field.
  const members = await school.hold('question/topicClassStudentInfo')
  await app.button('成员管理').click()
  await members.reached()
  // only a save keeps a field as it is
  await field(app).focus()
  await app.page.keyboard.type('x = 2')
  await expect(field(app)).toHaveValue('x = 2')
  await members.release()
  await app.shows('共0人', '暂无成员')
  await app.screen.getByLabel('讨论组名称').fill('思考题小组')
  await app.button('确认编辑').click()
  await expect(thread(app).getByRole('heading', { name: '思考题小组' })).toBeVisible()
  await app.button('更多').click()
  await app.button('删除').click()
  await app.answer('确定删除此讨论组？', '确认删除')
  await expect(thread(app)).toHaveCount(0)
  // The host page still offers the group under its old name, and the app has to say that it is
  // gone.
  await app.hostOpens('数学思维小组')
  await app.shows('该问答已不存在或已关闭')
  await app.tab('个人中心').click()
})

test('a quoted video and a photo answer two questions at once', async ({ app, sandbox }) => {
  const topics = sandbox.state.part(Topics)
  const long = topics.named('分式方程我总是算错')
  // Borrows the files of the first reply that begins with a video. Posted again as the teacher's
  // own answer, they give the test something to quote.
  const { files = [] } = long.replies.find((one) => one.files?.[0]?.type === 'VIDEO') ?? {}
  topics.post(sandbox.state.account('teacher'), [long], { text: '看这一段。', files })
  const [other, withdrawn] = [topics.named('第8题'), topics.named('去分母的时候')]
  await openConversation(app, '学生提问')
  await field(app).fill('草稿')
  await app.button('引用回复').click()
  // A quote replaces text and files, so with a draft in the field the app asks first.
  await app.answer('将清空当前已有回答内容', '确认引用')
  await app.text('分式方程我总是算错，能帮我看看吗？').click()
  await app.shows('看这一段。')
  await app.button('引用').first().click()
  await expect(field(app)).toHaveValue('看这一段。')

  await app.button('一起回答').click()
  const card = app.screen.getByRole('article').filter({ hasText: '第8题' })
  await app.screen.getByRole('checkbox').last().scrollIntoViewIfNeeded()
  await card.getByRole('checkbox').click()
  const gone = app.screen.getByRole('article').filter({ hasText: '去分母的时候' }).first()
  await gone.getByRole('checkbox').click()
  await app.button('确定').click()
  await app.shows('2个')
  await app.button('拍照').click()
  await app.button('拍照按钮').click()
  await app.button('确认').click()
  await expect(app.button('删除')).toHaveCount(2)

  // one of the two has withdrawn the question: the answer stays, for the other and this one
  const { author } = withdrawn.question
  // Withdrawn only after it was ticked, so the app learns of it while sending. That first tap
  // sends nothing: the count falls from two to one, and the text and both files stay for the next
  // tap.
  topics.withdraw(author, withdrawn, withdrawn.question)
  await app.button('发送').click()
  await app.shows(`${author.name}的提问已撤回或已处理，不再一起回答`, '1个')
  await expect(field(app)).toHaveValue('看这一段。')
  await expect(app.button('删除')).toHaveCount(2)
  await tapUntil(app.button('发送'), thread(app).getByText('看这一段。'))
  await expect(app.text('1个')).toHaveCount(0)
  // The answer has to reach the second student with the quoted video and the new photo, in this
  // order.
  expect(other.replies.at(-1)?.files).toMatchObject([{ type: 'VIDEO' }, { type: 'IMAGE' }])
  await thread(app).getByRole('button', { name: '视频' }).click()
  await expect(app.screen.locator('video')).toHaveAttribute('src', /fractions/)
})

test('who is unticked again gets no answer, also when nobody else is left', async ({
  app,
  sandbox,
}) => {
  const topics = sandbox.state.part(Topics)
  const [own, other] = [topics.named('老师，第12题'), topics.named('分式方程我总是算错')]
  const before = other.replies.length
  await openConversation(app, '学生提问')
  // The same box is tapped in both rounds: the first ticks it and one further question is shown,
  // the second unticks it and the mark disappears.
  for (const count of [1, 0]) {
    const card = app.screen.getByRole('article').filter({ hasText: '应用题里的分式方程' })
    await tapUntil(app.button('一起回答'), card)
    await card.getByRole('checkbox').click()
    await app.button('确定').click()
    await expect(app.text('1个')).toHaveCount(count)
  }
  await field(app).fill('只给你。')
  await app.button('发送').click()
  await expect(thread(app).getByText('只给你。')).toBeVisible()
  // The answer went to the open question alone, and the other thread is as long as before.
  expect([own.replies.at(-1)?.text, other.replies.length]).toEqual(['只给你。', before])
})
