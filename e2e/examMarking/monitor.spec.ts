/*
 * Follows two exams through the monitor, one by question and teacher, the other by class, and
 * compares the figures, settings and places that screens must agree on or keep. openMonitor brings
 * the app to an exam, if need be on a given tab or under another account, and rows and card then
 * pick out what is checked. Failing, refused and held replies are arranged before the tap that
 * sends the request. The expected figures belong to the sandbox's exams, so a change to that data
 * changes them too.
 */
import { expect, test } from '../fixtures'
import { classCard, openExamEntry } from '../pages/exam_list'
import { card, jointExam, monthlyExam, openMonitor, rows } from '../pages/exam_monitor'
import { tap } from '../pages/touch'

test('a leader follows questions and teachers, and changes what counts as an exception @109', async ({
  app,
  school,
}) => {
  await school.login('md_j01_math_1')
  await openMonitor(app, jointExam)
  await expect(app.screen.getByRole('progressbar')).toContainText(/\d\d\.\d+%/)
  await app.button('进度').click()
  // A tap on 进度 puts the row of 12 first, and 19, which has dashes in place of figures, last.
  await expect(rows(app).first()).toContainText(/^12/)
  await expect(rows(app).last()).toContainText('19-----')
  await rows(app).filter({ hasText: /^16/ }).click()
  await app.shows('第16题', '仲裁人', '问题卷处理人', '在线 2', '离线 4')
  await expect(rows(app).first().getByRole('img', { name: '在线' })).toBeVisible()
  await app.back()

  await app.tab('教师进度').click()
  await expect(rows(app)).toHaveCount(12)
  // The text of a row runs its cells together: 96 / 129, then 74.41%, then two dashes.
  await expect(rows(app).nth(1)).toContainText('96 / 12974.41%--')
  await app.button('全部学校').click()
  await app.chooseFromWheel('云澜市青禾实验学校')
  await expect(rows(app)).toHaveCount(3)
  await app.button('明细').first().click()
  await app.button('已阅').click()
  await expect(rows(app).first()).toContainText(/^9/)
  await app.button('返回').click()
  // The school chosen before the detail was opened must still hold after the return, so there are
  // three rows again and not twelve.
  await expect(rows(app).filter({ hasText: '青禾' })).toHaveCount(3)
  await app.shows('在线 0', '离线 3')

  await app.tab('质量监控').click()
  await expect(card(app, '19')).toContainText('无作答')
  await expect(card(app, '20')).toContainText('阅卷异常：-')
  await app.button('阅卷异常判定规则设置').click()
  // An emptied limit takes the rule off the question: once saved, the card of 16 shows a dash
  // instead of a count. The card of 20 goes the other way, from a dash to 0, because it gets its
  // first limit.
  await app.screen.getByLabel('16：').clear()
  // 9 is above the full score, and 7.2 is no half point
  await app.screen.getByLabel('20：').pressSequentially('97.25')
  // The keys come one by one: 9 is refused, 7 and the point stay, 2 is refused, and 5 completes
  // 7.5.
  await expect(app.screen.getByLabel('20：')).toHaveValue('7.5')
  // A refused save must show the server's message and leave the dialog open, for the next tap on
  // 确定 sends the same entries again.
  await school.refuse('saveDoubleMarkQuestionInfo', { code: 'FAILURE', msg: '服务器繁忙' })
  await app.button('确定').click()
  await app.shows('服务器繁忙')
  await expect(app.text('服务器繁忙')).toHaveCount(0)
  const saving = await school.hold('saveDoubleMarkQuestionInfo')
  await app.button('确定').click()
  await saving.reached()
  // what is typed now would not be saved
  await app.screen.getByLabel('16：').press('1')
  await expect(app.screen.getByLabel('16：')).toHaveValue('')
  await saving.release()
  await expect(app.screen.getByRole('dialog')).toHaveCount(0)
  await expect(card(app, '16')).toContainText('阅卷异常：-')
  await expect(card(app, '20')).toContainText('阅卷异常：0')
})

test('a chart keeps what is hidden and scrolled to, and shows only what is chosen', async ({
  app,
  school,
}) => {
  await openMonitor(app, jointExam)
  await school.drop('question_ids')
  await app.tab('质量监控').click()
  await card(app, '9').waitFor()
  await app.button('各题进度柱状图').click()
  const chart = app.screen.getByRole('figure')
  // The match is exact because 9 would otherwise also be found inside 19.
  const label = (text: string) => chart.getByText(text, { exact: true })
  // a forced tap would not wait for the page to stand still
  await label('教师已阅数').waitFor()
  await app.hasArrived()
  // a tap that takes a busy machine too long is none to the chart
  await expect(async () => {
    await label('教师已阅数').tap({ force: true })
    await expect(label('238')).toHaveCount(0, { timeout: 2000 })
  }).toPass()
  // the phone lies on its side
  const input = await app.page.context().newCDPSession(app.page)
  // Playwright's touchscreen offers only taps, so the drag is sent through the browser's own
  // protocol: a start at 700, then five moves up to 200. As the chart lies on its side, this
  // upright path runs along it and takes the label 9 out of view.
  for (const y of [700, 600, 500, 400, 300, 200]) {
    const type = y === 700 ? 'touchStart' : 'touchMove'
    await input.send('Input.dispatchTouchEvent', { type, touchPoints: [{ x: 120, y }] })
  }
  await input.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  await expect(label('产生仲裁量')).toBeVisible()
  await expect(label('9')).toHaveCount(0)
  await app.button('全部题目').click()
  await app.screen.getByRole('menuitemradio').click()
  // The new size makes the chart lay itself out again. Afterwards 9 must still be scrolled away
  // and 238, the figure of the hidden series, must still be missing.
  await app.page.setViewportSize({ width: 380, height: 800 })
  await expect(app.screen.getByRole('dialog')).toHaveCount(0)
  await expect(label('9').or(label('238'))).toHaveCount(0)
  await app.back()
  await expect(chart).toHaveCount(0)

  await app.button('全部题目').click()
  await app.button('17').click()
  await expect(app.button('指派')).toHaveCount(4)
  await app.button('本题教师进度柱状图').click()
  await expect(label('杜丽娟')).toBeVisible()
  await expect(label('全体平均')).toHaveCount(0)
  // The next chart's data fails, and the chart of 17 must then go away rather than stand under the
  // name of 9. Loading again brings the chart of 9.
  await school.drop('question_review')
  await app.button('17').last().click()
  await app.button('9').click()
  await expect(chart).toHaveCount(0)
  await app.button('重新加载').click()
  await expect(label('林晓岚')).toBeVisible()
})

test('a list keeps its place while the display is turned for the screen above', async ({ app }) => {
  await openMonitor(app, jointExam, { tab: '教师进度' })
  const row = rows(app).nth(8)
  await row.getByRole('button', { name: '明细' }).scrollIntoViewIfNeeded()
  // Measured after the scroll and just before the tap, so that the same box can be asked for on
  // return. That check polls, since the display may still be turning back.
  const place = await row.boundingBox()
  await tap(row, '明细')
  await app.shows('产生仲裁率')
  await app.back()
  await expect.poll(() => row.boundingBox()).toEqual(place)
})

test('a paper by class is watched class by class', async ({ app }) => {
  await openMonitor(app, monthlyExam)
  await app.shows('已开始/全部班级：4/4')
  await expect(rows(app).nth(2)).toContainText('17.95%')
  await app.button('查看进度').nth(2).click()
  await expect(app.screen.getByRole('progressbar')).toContainText('17.94%')
  await app.text('其中待处理问题卷：').first().click()
  await app.shows('已阅/初始分配', '0/1')
  await app.button('关闭').click()
  await app.tab('阅卷监控').click()
  await expect(card(app, '10')).toContainText('进度：6 / 34')
  await expect(app.button('明细')).toHaveCount(0)
  await app.back()

  await app.tab('教师进度').click()
  await expect(rows(app).filter({ hasText: '林晓岚' })).toContainText('17.71%')
  await app.button('详细').last().click()
  await app.button('全部班级').click()
  await app.text('(3)班').last().tap()
  await app.button('确定').click()
  // The cells run together here as well: question 10, 34 tasks, 6 done and 17.65%, which is 6 / 34
  // and agrees with the card of 10 above.
  await expect(rows(app).filter({ hasText: '1034617.65%' })).toBeVisible()
})

test('the leader of two questions sees only those, and no teachers', async ({ app }) => {
  await openMonitor(app, jointExam, { account: 'md_j02_math_1' })
  await expect(rows(app)).toHaveCount(2)
  await expect(app.tab('教师进度')).toHaveCount(0)
})

test('a class stands at one figure, wherever its leader looks', async ({ app }) => {
  await openMonitor(app, monthlyExam)
  const classes = ['(1)班', '(2)班', '(3)班', '(4)班']
  // The fifth cell of each row holds the share, and the rows come in the order of the names in
  // classes, so one index serves both.
  const figures = await rows(app).locator(':scope > :nth-child(5)').allInnerTexts()
  expect(figures[2]).toBe('17.95%')
  await app.back()
  for (const entry of ['班级列表', '结束考试/公布成绩']) {
    await openExamEntry(app, monthlyExam, entry)
    for (const [at, name] of classes.entries()) {
      // the page that ends the exam says only of open classes how far they are
      if (entry !== '班级列表' && at < 2) continue
      // Reads the card anew at each poll. While no figure is there the result is NaN, which is
      // close to nothing, so the poll goes on. One digit of precision lets a difference below 0.05
      // pass: 17.94 matches 17.95, but 17.8 does not.
      const share = async () => {
        const text = await classCard(app, name).textContent()
        return Number(/进度：\(?([\d.]+)%/.exec(text ?? '')?.[1])
      }
      // the monitor rounds the last digit, and the lists cut it off
      await expect.poll(share).toBeCloseTo(parseFloat(figures[at] ?? ''), 1)
    }
    await app.back()
  }
})
