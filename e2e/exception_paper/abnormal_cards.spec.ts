/*
 * Works through the abnormal cards of a paper, student by student, and checks which scores are
 * accepted and what is saved. The first test is one long chain: the sheet moves on to the next
 * student after each submit, so every step expects the question at which the one before has ended.
 * The second test strips the crop from picture addresses and checks that the layout holds.
 */
import { expect, test } from '../fixtures'
import { openExamEntry } from '../pages/exam_list'
import { tap, tapUntil } from '../pages/touch'

test('all abnormal cards of a paper, each with its own answers', async ({ app, school }) => {
  await app.startAt('考试阅卷')
  await app.tab('手阅').click()
  await openExamEntry(app, /书写规范/, '异常处理')
  await app.button('处理异常卷（5）').click()
  await app.button('初二(1)班（3）').click()
  await app.button('处理').first().click()
  const sheet = app.screen.getByRole('dialog').first()
  // Taps until the text of the next step shows, so a caller must name a text that isn't on the
  // screen yet.
  const goOn = async (name: string, next: string) => {
    // a hastier tap is ignored, and tried again only after two seconds
    await app.page.waitForTimeout(1000)
    await tapUntil(sheet.getByRole('button', { name, exact: true }), app.screen.getByText(next))
  }
  const member = (seq: number) => sheet.getByRole('group', { name: `第${seq}题` })

  await tap(sheet, '未作答')
  await tap(sheet, 'B')
  await expect(sheet).toContainText('TA的得分：3.0')
  await app.back()
  await tap(app.alert('当前学生异常处理结果未提交'), '再想想')
  for (const seq of [2, 3, 4, 5, 6, 7, 8]) await goOn('下一题', `（第${seq}题）`)
  await expect(app.button('下一题')).toBeDisabled()
  await sheet.getByLabel('TA的得分').pressSequentially('6')
  await app.shows('最大值为5')
  await sheet.getByLabel('TA的得分').fill('4')
  await goOn('下一题', '（第9题）')
  await sheet.getByLabel('9(1)').fill('2')
  await sheet.getByLabel('9(2)').pressSequentially('1.35')
  // Typed key by key, 1.35 loses its 3, since 1.3 is no half point, and ends as 1.5.
  await expect(sheet.getByLabel('9(2)')).toHaveValue('1.5')
  await goOn('下一题', '（第10~12题 三选一）')
  // One of the three questions may be chosen, and here more are. The sheet must say so and stay
  // until 11 is set to 未选.
  await goOn('下一题', '当前选做题需选题数量为1')
  await app.button('确定').click()
  await member(11).getByRole('tab', { name: '未选' }).click()
  await goOn('下一题', '（第13~15题 三选二）')
  await member(13).getByRole('tab', { name: '未选' }).click()
  await expect(app.button('提交')).toBeDisabled()
  await member(15).getByLabel('TA的得分').fill('5')

  // the save arrives, the read after it does not
  const path = 'stuquestions/update'
  const saving = await school.hold(path)
  // Reading and saving share one path, and a read sends an empty list. Only requests with entries
  // are counted as saves.
  const saves = async () =>
    (await school.requests(path))
      .map(({ params }) => params as object[])
      .filter(({ length }) => length > 0)
  await tapUntil(app.button('提交'), app.frame.locator('.zv-loading-view'))
  await saving.reached()
  // Set while the save is held, so that the drop meets the read that follows it. The save itself
  // has arrived, and the next 提交 must go on to the following student without sending it again.
  await school.drop(path)
  await saving.release()
  await app.shows('请检查您的网络连接')
  await goOn('提交', '（第9题）')

  await sheet.getByLabel('9(2)').fill('0')
  await goOn('下一题', '（第10~12题 三选一）')
  await goOn('下一题', '（第13~15题 三选二）')
  await goOn('提交', '（第2题）')
  await tap(sheet, '关闭')
  await expect(app.button('处理')).toHaveCount(1)
  const saved = await saves()
  // Two saves, of 15 and 7 answers, show that neither card was sent twice. The ninth answer of the
  // first adds up its parts: 2.0 + 1.5 = 3.5.
  expect(saved.map(({ length }) => length)).toEqual([15, 7])
  expect(saved[0]?.[8]).toMatchObject({ itemScores: '2.0,1.5', updatedStuScore: 3.5 })

  await app.button('处理').click()
  // next is where each submit leads, so it also tells the rounds apart. The first sheet goes on to
  // question 8 and gets its 3 there, the second gets no score, and the third gets a 3 on the
  // question it opens with.
  for (const next of ['（第3题）', '（第8题）', '异常卷已全部处理完毕']) {
    if (next === '（第3题）') await goOn('下一题', '（第8题）')
    if (next !== '（第8题）') await sheet.getByLabel('TA的得分').fill('3')
    await goOn('下一题', '（第10~12题 三选一）')
    await goOn('下一题', '（第13~15题 三选二）')
    await goOn('提交', next)
  }
  await expect(app.tab('手阅')).toBeVisible()
  await app.hostOpens('异常卷')
  await expect(app.button('处理异常卷（0）')).toBeDisabled()
})

test('an answer whose address names no part of a sheet has its height all the same', async ({
  app,
  school,
}) => {
  // Set before the app starts, so that the first reply is changed as well. It cuts the crop out of
  // the picture addresses, which leaves them naming no part of the sheet.
  await app.page.route(/stuquestions\/update/, async (route) => {
    const response = await route.fetch()
    const body = (await response.text()).replace(/\?x-oss-process=image\/crop[^"@]*/g, '')
    await route.fulfill({ response, body })
  })
  await app.start()
  await app.hostOpens('异常卷')
  await app.button('处理异常卷（5）').click()
  await app.button('初二(1)班（3）').click()
  // With the picture held back, the score field is measured before it arrives and again
  // afterwards. Both boxes must be equal, or the field would jump away under a finger.
  const late = await school.hold('GET storage')
  await app.button('处理').nth(1).click()
  const picture = app.button('原卷')
  const score = app.screen.getByLabel('9(2)')
  await late.reached()
  await app.hasArrived()
  const before = await score.boundingBox()
  await late.release()
  await expect(picture.locator('img')).toHaveJSProperty('complete', true)
  expect(await score.boundingBox()).toEqual(before)
  await score.fill('1.5')
  await app.button('下一题').click()
  for (const seq of [11, 12]) {
    const member = app.screen.getByRole('group', { name: `第${seq}题` })
    await member.getByRole('tab', { name: '已选' }).click()
  }
  await expect(picture.locator('img')).toHaveJSProperty('complete', true)
  const view = picture.locator('xpath=..')
  expect((await view.boundingBox())?.height).toBeGreaterThan(70)
})
