/*
 * Walks through the answer tasks, the questions on one of them and a single question of a plan.
 * The tests read ids from the sandbox's state and change it midway, while `school` drops, refuses
 * or holds replies. The steps of the first test build on one another: the search leaves one task,
 * and the counts of its questions hold only in this order.
 */
import { videoPlanId } from '../../sandbox/questions/answer_tasks'
import { Topics } from '../../sandbox/questions/topics'
import { thread } from '../ask/open_conversation'
import { expect, test } from '../fixtures'
import { card, holidayTopic, question, startAtTasks, taskCard } from '../pages/ask_lists'

test('from the answer tasks to the questions on one of them', async ({ app, school, sandbox }) => {
  await startAtTasks(app)
  const videos = app.button('视频')
  // The list grows as its end is scrolled into view, so scroll and count are repeated together.
  // The short timeout lets a failed count lead on to the next scroll.
  await expect(async () => {
    await videos.last().scrollIntoViewIfNeeded()
    await expect(videos).toHaveCount(25, { timeout: 500 })
  }).toPass()
  await expect(taskCard(app, '专题三').getByRole('button')).toHaveText(['视频', '公告（0）'])
  await expect(taskCard(app, '专题十一')).toContainText('暂未发布')
  await app.button('只看今天').click()
  await app.shows(holidayTopic)
  await expect(app.text('专题一 二次根式')).toHaveCount(0)

  await app.button('输入练习名称').click()
  const field = app.screen.getByRole('searchbox')
  await field.fill('及其应用')
  // Set just before Enter, so that it meets the search's own request. The reload must then repeat
  // the search with its keyword, as a single row is expected.
  await school.drop('tasklist')
  await field.press('Enter')
  await app.button('重新加载').click()
  await expect(videos).toHaveCount(1)
  await app.button('答疑').click()
  await expect(app.tab('未回复')).toHaveText('未回复24')
  expect(await school.requests('topicBasicInfo')).toMatchObject([{ code: 'SUCCESS' }])

  // The first tab's reply is held until the second tab shows its card. When it arrives late it
  // must not add to or replace that list, which still has one article.
  const slow = await school.hold('topicList')
  await app.tab('已回复').click()
  await slow.reached()
  await app.tab('已关闭').click()
  await expect(card(app, '印错了')).toBeVisible()
  await slow.release()
  await expect(app.screen.getByRole('article')).toHaveCount(1)

  await app.tab('未回复').click()
  await card(app, '视频里第二种').getByText('问我').click()
  // The answer goes straight into the sandbox's state, not through the app, so the tab's count has
  // to follow a change from outside: 24 before, 23 after the return.
  const topics = sandbox.state.part(Topics)
  topics.post(sandbox.state.account('teacher'), [topics.named('视频里')], { text: '都可以。' })
  await expect(thread(app)).toBeVisible()
  await app.button('返回').click()
  await expect(app.tab('未回复')).toHaveText('未回复23')
})

test("a plan's question shows, or that there is none", async ({ app, school, sandbox }) => {
  await app.start()
  const { homework } = sandbox.state.part(Topics).named('视频里').plan
  const exampaperId = homework ? videoPlanId(sandbox.state, homework) : 0
  const args = { resourceSource: 'HOLIDAY_COMMON', exampaperId, questionId: '1' }
  await school.refuse('content/html', { code: 'FAILURE', msg: '服务繁忙' })
  await app.openRoute('/QuestionInfoPage', args)
  await app.shows('服务繁忙', '没有信息哦~')
  await app.openRoute('/QuestionInfoPage', { ...args, questionName: '第1题' })
  await app.shows('第1题')
  await expect(question(app).locator('mfrac')).toHaveCount(2)
})

test('a task leads to its videos and announcements', async ({ app }) => {
  await startAtTasks(app)
  for (const row of ['视频', '公告']) {
    await taskCard(app, holidayTopic).getByRole('button', { name: row }).click()
    await expect(app.screen.getByRole('article').first()).toBeVisible()
    await app.back()
    // The articles must be gone before the next round, or its check would be met by those of the
    // round before.
    await expect(app.screen.getByRole('article')).toHaveCount(0)
  }
})
