/*
 * Plays a teacher's work with questions from the screen down to the stored result: quoting an
 * earlier answer, answering several questions at once, and making or enlarging a discussion group.
 * Each test drives the app by its visible texts, then checks what the helper or the school
 * received, or what the sandbox holds. Failed requests and double clicks are mixed in, so the
 * final counts also prove that nothing was sent or removed twice.
 */
import { Topics } from '../../sandbox/questions/topics'
import { expect, test } from '../fixtures'
import {
  card,
  question,
  startAtNewGroup,
  startAtQuotes,
  startAtTogether,
  students,
  topicNamed,
} from '../pages/ask_lists'
import { tapUntil } from '../pages/touch'

test('an earlier answer is found by its asker and quoted', async ({ app, sandbox }) => {
  const topics = sandbox.state.part(Topics)
  const long = topics.named('分式方程我总是算错')
  // A second answer to the same topic, so the one to be quoted is no longer the only one.
  topics.post(sandbox.state.account('teacher'), [long], { text: '也要检验。' })
  const answers = await startAtQuotes(app)
  const field = app.screen.getByRole('searchbox')
  await field.fill(long.question.author.name)
  await field.press('Enter')
  await expect(app.screen.getByRole('article')).toHaveCount(1)
  const program = '**/formula_worker*'
  // With the formula program unreachable the question must still show, as raw LaTeX. Once the
  // route is free again the two fractions have to appear without the page being opened anew.
  await app.page.route(program, (route) => route.abort('connectionreset'))
  await app.button('查看原题').click()
  await expect(
    question(app)
      .getByText(String.raw`\dfrac`)
      .first(),
  ).toBeVisible()
  await app.page.unroute(program)
  await expect(question(app).locator('mfrac')).toHaveCount(2)
  await app.back()

  await app.text('分式方程我总是算错，能帮我看看吗？').click()
  await app.shows('详情', '也要检验。')
  // Scrolling may load more answers and move the last button, so each try scrolls again. The short
  // timeouts make a failed try end soon; only when the end of the list and the older answer are
  // there does last() mean the right one.
  await expect(async () => {
    await app.button('引用').last().scrollIntoViewIfNeeded()
    await expect(app.text('没有更多数据了').last()).toBeAttached({ timeout: 500 })
    await expect(app.text('先把你的过程拍给我看看。')).toBeAttached({ timeout: 500 })
  }).toPass()
  await expect(card(app, '也要检验。').getByText('总是算错')).toHaveCount(1)
  await app.button('引用').last().dblclick()
  await expect(app.tab('个人中心')).toBeVisible()
  // toMatchObject also compares the length of arrays, so a second answer sent by the double click
  // would fail here.
  expect(await answers()).toMatchObject([{ content: { content: '先把你的过程拍给我看看。' } }])
})

test('other questions are ticked to be answered together', async ({ app, sandbox }) => {
  const answers = await startAtTogether(app, sandbox, '老师，第12题')
  await app.shows('25个未答')
  await expect(app.button('确定')).toBeDisabled()
  await card(app, '应用题里的分式方程').getByRole('checkbox').click()
  // Scrolling to the last card loads the rest, until the list holds as many cards as the 25
  // unanswered ones announced above.
  await app.screen.getByRole('article').last().scrollIntoViewIfNeeded()
  await app.shows('没有更多数据了')
  await expect(app.screen.getByRole('article')).toHaveCount(25)

  await card(app, '第8题').getByRole('button', { name: '查看原题' }).click()
  await expect(question(app).locator('mfrac')).toHaveCount(3)
  await expect(question(app).getByRole('img')).toHaveCount(5)
  await app.back()
  await card(app, '第8题').getByRole('checkbox').click()
  await app.button('确定').click()
  const ids = ['分式方程我总是算错', '第8题'].map((words) => topicNamed(sandbox, words).topicId)
  expect(await answers()).toMatchObject([ids.map((topicId) => ({ topicId }))])
})

test('a question becomes a discussion group', async ({ app, school, sandbox }) => {
  await startAtNewGroup(app, sandbox)
  await app.button('添加成员').click()
  for (const at of [1, 2, 3]) await students(app).nth(at).click()
  // Going back instead of confirming drops the three ticks, so the count is still 1.
  await app.button('返回').click()
  await app.shows('共1人')

  await app.button('确认创建').click()
  await app.shows('请输入讨论组名称')
  await tapUntil(app.button('添加成员'), students(app).first())
  await expect(students(app)).toHaveCount(35)
  const wholeClass = app.screen.getByRole('checkbox', { name: '全班' })
  await wholeClass.click()
  await app.shows('已选：35 人')
  // Clearing the class leads back to 1, not 0: the member that the group began with stays.
  await wholeClass.click()
  await app.shows('已选：1 人')
  await app.button('初二(3)班').click()
  await app.button('初二(4)班').click()
  await expect(students(app)).toHaveCount(34)
  for (const at of [0, 1]) await students(app).nth(at).click()
  await app.button('详细').click()
  const sheet = app.alert('已选')
  // Only the two students just ticked can be removed, not the first member. With one of them gone,
  // 1 + 1 gives the 2 members shown afterwards.
  await expect(sheet.getByRole('button', { name: '移除' })).toHaveCount(2)
  await sheet.getByRole('button', { name: '移除' }).last().click()
  await sheet.getByRole('button', { name: '确定' }).click()
  await app.button('确定').click()
  await app.shows('共2人')

  await app.screen.getByLabel('讨论组名称').fill('检验小组')
  await school.refuse('genDiscuss', { code: 'FAILURE', msg: '服务繁忙' })
  await app.button('确认创建').click()
  await app.shows('服务繁忙', '共2人')
  // The message has to be gone before the next try, and the refused one must have kept the name
  // and members.
  await expect(app.text('服务繁忙')).toHaveCount(0)
  await app.button('确认创建').dblclick()
  await expect(app.button('确认创建')).toHaveCount(0)
  // The empty object matches the refused request, and exactly one more may follow despite the
  // double click. The id is a bigint because 9007199254740993 is 2^53 + 1, which a number would
  // round.
  expect(await school.requests('genDiscuss')).toMatchObject([
    {},
    { params: { open: 'true', topicId: 9007199254740993n } },
  ])
  expect(sandbox.state.part(Topics).named('检验小组').group?.members).toHaveLength(2)
})

test('a group takes 200 of 210 students', async ({ app, sandbox }) => {
  await app.start('manyclasses')
  await app.hostOpens('高一数学答疑群')
  await app.button('更多').click()
  await app.button('成员管理').click()
  await app.shows('共175人')
  await app.button('添加成员').click()
  await app.button('高一(1)班').click()
  await app.button('高一(6)班').click()
  await expect(students(app).first()).not.toBeChecked()
  // The whole class would make 210, so the tick is refused as a whole and the count stays at 175.
  await app.screen.getByRole('checkbox', { name: '全班' }).click()
  await app.shows('最多支持200个', '已选：175 人')
  // One click more than there is room for: 175 + 25 = 200, and the 26th changes nothing.
  for (let at = 0; at < 26; at++) await students(app).nth(at).click()
  await app.shows('已选：200 人')
  await app.button('详细').click()
  const sheet = app.alert('已选')
  await sheet.getByRole('button', { name: '移除' }).first().dblclick({ delay: 50 })
  await expect(sheet).toContainText('已选：199 人')
  await sheet.getByRole('button', { name: '确定' }).click()
  await app.button('确定').click()
  // Each double click may remove one student only: 200 becomes 199 in the sheet and 198 here, the
  // number stored in the end.
  await app.button('移除').first().dblclick({ delay: 50 })
  await app.button('确认编辑').click()
  await expect(app.button('确认编辑')).toHaveCount(0)
  expect(sandbox.state.part(Topics).named('高一数学答疑群').group?.members).toHaveLength(198)
})
