/*
 * Walks through marking as a teacher does and checks both what the screen shows and what reached
 * the server. The first tests go through whole questions by keypad, click marks and columns, in
 * batches, in arbitration and with problem papers. The later ones disturb this: requests are
 * refused, held back, dropped or overtaken by a colleague, and the clock is stopped to make double
 * taps exact. Progress is read from the title, as in "第12题（3/15）", so most tests wait for it
 * before they go on.
 */
import type { Locator } from '@playwright/test'
import type { QorId, QorJsonMap } from '../../src/json/qor_json'
import type { SandboxControl } from '../../sandbox/control_client'
import { expect, phone, tablet, test } from '../fixtures'
import { MarkingScreen } from '../pages/marking_screen'
import { middleOf, swipe, tapUntil } from '../pages/touch'

const save = 'batch_save_marking_exception_info'

/** The results that have reached the server, in order. */
async function saved(school: SandboxControl): Promise<QorJsonMap[]> {
  // Requests that the server refused are among them too, which the test of a failed save relies
  // on.
  const requests = await school.requests(save)
  return requests.flatMap(({ params }) => (params as QorJsonMap)['markingInfos'] as QorJsonMap[])
}

for (const [device, size] of Object.entries({ phone, tablet })) {
  test.describe(`on a ${device}`, () => {
    test.use({ size })

    test('answers of three questions, to the end of the last @109', async ({
      app,
      sandbox,
      school,
    }) => {
      const screen = await MarkingScreen.open(app)
      await screen.chooseQuestion('12')
      await app.button('打分板').click()
      // The index gives the place in the question: 3 is typed for answer 3, and 0 for answer 4.
      for (const [at, score] of ['3', '0'].entries()) {
        await screen.shows(`第12题（${at + 3}/15）`)
        await screen.type(score, '提交')
      }
      // a save that ends closes the sheets
      await screen.shows('第12题（5/15）')
      await screen.set('点击打分')
      // The value is chosen first and takes effect with the click on the board. "+3" without its
      // sign is the total that then shows, "3分".
      for (const [at, value] of ['+3', '+2'].entries()) {
        await screen.shows(`第12题（${at + 5}/15）`)
        await screen.give(value)
        await screen.board.click()
        await app.shows(`${value.slice(1)}分`)
        await screen.submit()
      }
      await screen.shows('第12题（7/15）')

      // the keypad comes back with scores to type
      await screen.chooseQuestion('13')
      for (const at of [4, 5, 6]) {
        await screen.shows(`第13题（${at}/20）`)
        // The three entries are parts of one score: 1, 2 and .5 add up to the 3.5 that is expected
        // below.
        await screen.type('1', '2', '.5', '提交')
      }

      await screen.shows('第13题（7/20）')
      await screen.chooseQuestion('14~15')
      await screen.shows('第14~15题（4/15）')
      await app.button('打分板').click()
      // Twelve answers, from the 4th to the 15th. With the colleague's student this makes the 13
      // pairs in the expected list.
      for (let at = 4; at <= 15; at++) {
        await screen.shows(`第14~15题（${at}/15）`)
        await screen.give('1')
        await screen.give('2')
        await screen.submit()
      }
      // a colleague's student follows
      await app.alert('您本题任务量已完成').getByRole('button', { name: '继续' }).click()
      await screen.isReady()
      await screen.give('1')
      await screen.give('2')
      await screen.submit()
      // The count has grown from 15 to 17 with the answers taken over from the colleague.
      await screen.shows('第14~15题（17/17）')
      const results = await saved(school)
      const [paper] = sandbox.state.exams.papers
      const scores = results.map(({ markingMissionDetailId, stuScore }) => {
        // A saved result names the answer by its id alone, so the sandbox's paper is asked which
        // question it belongs to. An unknown id gives undefined and fails the comparison.
        const { answer } = paper?.detail(markingMissionDetailId as QorId) ?? {}
        return [answer?.question.onSheet.seqName, Number(stuScore)]
      })
      expect(scores).toEqual([
        ...[3, 0, 3, 2].map((score) => ['12', score]),
        ...[3.5, 3.5, 3.5].map((score) => ['13', score]),
        ...Array.from({ length: 13 }, () => [
          ['14', 1],
          ['15', 2],
        ]).flat(),
      ])

      await app.back()
      await expect(app.screen.getByRole('button', { name: '共有167题，74/167' })).toBeVisible()
    })
  })
}

test.describe('on a tablet', () => {
  test.use({ size: tablet })

  test('three students at once, and the next three begin without a tick', async ({
    app,
    school,
  }) => {
    const screen = await MarkingScreen.open(app)
    await screen.chooseQuestion('12')
    await screen.set('批量批阅')
    await screen.shows('第12题（3-5/15）')
    await screen.give('2')
    // The second student gets his zero by the icon in his row, the first got his 2 from the
    // columns.
    await app.button('全错').nth(1).click()
    // Two of three are scored here, and a batch cannot be submitted until the last one is.
    await expect(app.button('提交')).toBeDisabled()
    await app.button('全对').nth(2).click()
    await screen.submit()
    await screen.shows('第12题（6-8/15）')
    const results = (await saved(school)).map(({ stuScore }) => stuScore)
    expect(results).toEqual(['2.0', '0.0', '5.0'])
    // The next three must not inherit the pressed icons of those before them.
    await expect(app.screen.getByRole('button', { name: /^全/, pressed: true })).toHaveCount(0)
  })

  test('two markers who disagree are arbitrated until none are left', async ({ app }) => {
    const screen = await MarkingScreen.open(app, '仲裁')
    // The scores of both markers have to be in view, as they are what the arbiter decides between.
    await app.shows('一评：', '二评：')
    for (const at of [1, 2, 3, 4]) {
      await screen.shows(`第13题（${at}/4）`)
      await screen.give('1')
      await screen.give('2')
      await screen.submit()
    }
    const finished = app.alert('本题仲裁任务已处理完成，是否切换到下一题')
    // The dialog comes after the last of the four, and accepting it leads on to the next question
    // that has arbitrations.
    await finished.getByRole('button', { name: '下一题' }).click()
    await screen.shows('第17题（1/3）')
    await app.back()
    await expect(app.button('仲裁（6）')).toBeVisible()
  })

  test('an answer that stands in the wrong place is scored there', async ({ app, school }) => {
    const screen = await MarkingScreen.open(app, '问题卷处理')
    await app.button('置换图片').click()
    // Chooses the question whose answer really stands in this place.
    await screen.sheet.getByRole('button', { name: '13' }).click()
    await screen.sheet.getByRole('button', { name: '确定' }).click()
    await screen.isReady()
    await screen.give('4')
    await screen.submit()
    await screen.shows('第12题（2/4）')
    const [request] = await school.requests('deal_un_lock')
    // The request has to name the answer that the picture was moved to, or the score would be
    // booked on the wrong question.
    expect(request?.params).toHaveProperty('replacementMarkingMissionDetailId')
    await app.back()
    await expect(app.button('问题卷处理（9）')).toBeVisible()
  })
})

test('what could not be saved stays on the screen', async ({ app, school }) => {
  const screen = await MarkingScreen.open(app)
  await screen.chooseQuestion('12')
  // The stroke is drawn so that ink, too, has to survive the failed attempts.
  await screen.draw()
  await screen.give('4')
  // While offline nothing reaches the server, so this attempt does not appear among the saved
  // requests below.
  await app.page.context().setOffline(true)
  await screen.submit()
  await app.shows('上传失败,请稍后再试')
  await app.page.context().setOffline(false)
  // The second attempt does arrive and is turned down; these are two different ways to fail, with
  // different messages.
  await school.refuse(save, { code: 'BUSY', msg: '服务器繁忙' })
  await screen.submit()
  await app.shows('服务器繁忙')
  await screen.shows('第12题（3/15）')
  // Leaving the answer and coming back must not lose the score, which is submitted below without
  // being given again.
  await app.button('上一份').click()
  await screen.shows('第12题（2/15）')
  await app.button('继续批阅').click()
  await screen.shows('第12题（3/15）')
  await screen.submit()
  await screen.shows('第12题（4/15）')
  const [refused, accepted] = await saved(school)
  expect(accepted).toMatchObject({ stuScore: '4.0', markingDataUrl: /\.json$/ })
  // The refused and the accepted request are about the same student.
  expect(refused?.['markingMissionDetailId']).toEqual(accepted?.['markingMissionDetailId'])

  // a colleague marks what is on the screen and what was fetched ahead
  await school.overtake('teacher', { by: 'md_j02_math_1' })
  await screen.give('1')
  await screen.submit()
  await app.shows('任务已被其他教师批阅')
  await screen.isReady()
  await screen.give('5')
  await screen.submit()
  // The colleague took two answers, the one on the screen and the one fetched ahead, so 15 have
  // become 13.
  await screen.shows('第12题（5/13）')
})

test('after a report without a reply the answer shows as the school has it', async ({
  app,
  school,
}) => {
  const screen = await MarkingScreen.open(app)
  await screen.chooseQuestion('12')
  await screen.give('3')
  await app.button('问题卷').click()
  await screen.sheet.getByRole('radio', { name: '字迹无法辨认' }).check()
  // The report reaches the server and its reply is lost, so the app cannot tell whether it
  // counted.
  await school.dropReply('exceptionQuestion/submit')
  // The answer cannot be fetched again at once either, which leaves the app with no more than a
  // "perhaps submitted".
  await school.drop('stu_question_info')
  await screen.sheet.getByRole('button', { name: '确定' }).click()
  await app.shows('可能已提交，请稍后确认')
  await screen.sheet.getByRole('button', { name: '取消' }).click()
  await expect(app.screen.locator('.marking-page-notes__tag')).toHaveText('问题卷')
  // The 3 given before the report is gone: what counts is the state at the school.
  expect(await screen.scores()).toEqual(['0'])
  await screen.submit()
  await screen.shows('第12题（4/15）')
  // Submitting a problem paper moves on without sending a score.
  expect(await saved(school)).toEqual([])
})

test('an answer that was marked by clicks lends its way to no other', async ({ app }) => {
  const screen = await MarkingScreen.open(app)
  await screen.chooseQuestion('12')
  // With subtraction the columns offer deductions, which is how the two ways are told apart below.
  await screen.set('点击打分', '减法')
  await screen.give('-1')
  await screen.board.click()
  await screen.submit()
  await screen.shows('第12题（4/15）')
  await screen.set('分值批阅')
  await app.button('上一份').click()
  await screen.shows('第12题（3/15）')
  // The earlier answer comes back in the way it was marked, although the setting has changed in
  // the meantime.
  await expect(screen.columns).toHaveText('全对全错-1-2-3')
  const isUnmarked = async () => {
    await screen.shows('第12题（4/15）')
    await expect(screen.columns).toHaveText('全对全错012345')
    await expect(app.button('提交')).toBeDisabled()
  }
  await app.button('下一份').click()
  await isUnmarked()
  // After a reload the setting comes from what was stored, and looking at the earlier answer must
  // not have altered that.
  await app.reload()
  await screen.enter('批阅', '')
  await screen.chooseQuestion('12')
  await isUnmarked()
})

test('a late answer never lands on another student', async ({ app, school }) => {
  const screen = await MarkingScreen.open(app)
  await screen.chooseQuestion('12')
  // Holds back the reply for the second student, so that the reply for the first overtakes it.
  const second = await school.hold('stu_question_info')
  await app.button('上一份').click()
  // The request has to be on its way before the next press, or there would be no late answer.
  await second.reached()
  await app.button('上一份').click()
  await screen.shows('第12题（1/15）')
  const scores = await screen.scores()
  await second.release()
  // Gives the late reply time to do harm; a check right after the release could pass too soon.
  await app.page.waitForTimeout(500)
  expect(await screen.scores()).toEqual(scores)
  // The known score of the first student rules out that two empty lists were compared.
  expect(scores).toEqual(['4'])
})

test('the screen is turned, and empty but for the back arrow, until the first answer is known', async ({
  app,
  school,
}) => {
  await app.start()
  await app.tab('考试阅卷').click()
  // Two requests are held one after the other, the list of questions and then the first answer, so
  // both stages of the wait can be looked at.
  const list = await school.hold('question_missions_app')
  const first = await school.hold('stu_question_info')
  await app.screen.getByRole('button', { name: /^批阅/ }).first().click()
  await list.reached()
  // A handle stays bound to this very element. If the ring were replaced between the stages, it
  // would no longer be connected, even with a new ring in its place.
  const ring = await app.screen.locator('.marking-wait').elementHandle()
  await list.release()
  await first.reached()
  expect(await ring?.evaluate(({ isConnected }) => isConnected)).toBe(true)
  // The screen is built directly and not opened by its helper, as the answer is still being held
  // back.
  const screen = new MarkingScreen(app)
  await expect(app.page.locator('.landscape')).toBeVisible()
  await expect(app.button('返回')).toBeVisible()
  for (const part of [screen.title, screen.columns, app.button('提交'), app.button('设置')])
    await expect(part).toBeHidden()
  await first.release()
  await screen.isReady()
  await expect(screen.columns).toBeVisible()
})

test('a question is marked as chosen while the sheet goes', async ({ app }) => {
  const screen = await MarkingScreen.open(app)
  await screen.title.click()
  // A locator would find nothing once the sheet has gone, while the handle can still be read.
  const sheet = await screen.sheet.elementHandle()
  await screen.sheet.getByRole('button', { name: '12', exact: true }).click()
  // what has left the page keeps its last state
  const chosen = await sheet?.$$eval('[aria-pressed=true]', (all) =>
    all.map((one) => one.textContent),
  )
  expect(chosen).toEqual(['12'])
})

test('a submitted score shows until the next answer is there, and never on it', async ({
  app,
  school,
}) => {
  const screen = await MarkingScreen.open(app)
  await screen.chooseQuestion('12')
  // What is held is the answer after the next one: the 4 can still be given on answer 4, and
  // answer 5 is the one that keeps the screen waiting.
  const next = await school.hold('stu_question_info')
  await screen.give('3')
  await screen.submit()
  await next.reached()
  await screen.give('4')
  await screen.submit()
  await app.shows('4分')
  await next.release()
  await screen.shows('第12题（5/15）')
  // The timeout of 1 ms leaves no time for retries. The old total has to be gone at the moment the
  // new title shows.
  await expect(app.screen.getByText('4分', { exact: true })).toHaveCount(0, { timeout: 1 })
})

test('an answer that the server refuses says why, and can be passed', async ({ app, school }) => {
  const screen = await MarkingScreen.open(app)
  await screen.chooseQuestion('12')
  // The refusal holds for all requests of this kind until the server recovers, so an automatic
  // retry cannot hide it.
  await school.refuse(
    'stu_question_info',
    { code: 'FAILURE', msg: '作答数据异常' },
    { every: true },
  )
  await app.button('上一份').click()
  await expect(app.screen.locator('.qor-load-view')).toContainText('作答数据异常')
  // There is no answer to mark again while the load has failed.
  await expect(app.button('重阅')).toBeDisabled()
  await school.recover()
  await app.button('下一份').click()
  await screen.shows('第12题（3/15）')
  await expect(app.button('重阅')).toBeEnabled()
})

test('what others have taken over is neither counted nor asked about', async ({ app, school }) => {
  const screen = await MarkingScreen.open(app)
  await screen.chooseQuestion('13')
  await app.button('打分板').click()
  // This score is typed and not submitted, so it would normally be something to ask about on
  // leaving.
  await screen.type('1')
  await screen.chooseQuestion('12')
  await screen.shows('第12题（3/15）')
  await school.reassign('teacher', { to: 'md_j02_math_1' })
  await screen.type('3', '提交')
  // Two of the 15 have gone to the colleague and are no longer counted.
  await screen.shows('第12题（3/13）')
  await app.back()
  // The screen closes at once, without a question about the unsaved 1.
  await expect(screen.title).toHaveCount(0)
})

test('a score box is dragged out of the way, and keeps its mark', async ({ app }) => {
  await MarkingScreen.open(app)
  // Taps until the box has changed, as it may not react to the first one.
  await tapUntil(app.button('9判对'), app.button('9判错'))
  const box = await app.button('9判错').boundingBox()
  if (!box) throw new Error('no score box')
  const [x, y] = [box.x + box.width / 2, box.y + box.height / 2]
  const { mouse } = app.page
  await mouse.move(x, y)
  await mouse.down()
  // The move goes in steps, so the page sees a drag and not a jump.
  await mouse.move(x - 60, y + 60, { steps: 5 })
  await mouse.up()
  // Letting go after a drag must not count as a tap, which would turn the mark back.
  await expect(app.button('9判错')).toBeVisible()
  // Zero digits allow a difference of less than half a pixel.
  expect((await app.button('9判错').boundingBox())?.x).toBeCloseTo(box.x - 60, 0)
})

test('the last student of a score filter is a problem paper', async ({ app }) => {
  const screen = await MarkingScreen.open(app)
  await screen.chooseQuestion('12')
  await app.button('记录').click()
  await screen.sheet.getByRole('button', { name: '全部分数' }).click()
  await screen.sheet.getByRole('button', { name: '4分' }).click()
  await screen.sheet.getByRole('button', { name: '得分' }).click()
  // The filter by 4 points leads to the first student of the question, the last one left in that
  // range.
  await screen.shows('第12题（1/15）')
  await app.button('问题卷').click()
  await screen.sheet.getByRole('radio', { name: '字迹无法辨认' }).check()
  await screen.sheet.getByRole('button', { name: '确定' }).click()
  await expect(app.alert('该分段已无学生')).toBeVisible()
  // The sheet of the report has to be closed by now; the one that remains is the notice itself.
  await expect(screen.sheet).toHaveCount(1)
  await screen.sheet.getByRole('button', { name: '确定' }).click()
  await screen.shows('第12题（3/15）')
})

test('a double tap marks one student; the back key closes the menu', async ({ app, school }) => {
  // Installed before the screen opens, so the app's timers can be stopped later on.
  await app.page.clock.install()
  const screen = await MarkingScreen.open(app)
  await screen.chooseQuestion('12')
  await screen.set('点击打分', '竖屏')
  await app.button('展开工具').click()
  // time stands still, however busy the machine is
  await app.page.clock.pauseAt(Date.now() + 5000)
  await screen.submit()
  await screen.shows('第12题（4/15）')
  // meant for the student before
  await app.button('典型错误').click()
  // scores nothing by itself, and the next tap on the answer goes by it
  const value = screen.columns.getByRole('button', { name: '+2' })
  await value.click({ force: true })
  await expect(value).toHaveAttribute('aria-pressed', 'true')
  // Half a second later a tap counts again, so nothing but the missing score can stop the
  // submission below.
  await app.page.clock.runFor(500)
  // Choosing +2 has set no mark, so even this forced click must save nothing; the results below
  // hold no third entry.
  await app.button('提交').click({ force: true })
  await screen.give('全对')
  await app.page.clock.resume()
  await screen.submit()
  await screen.shows('第12题（5/15）')
  const results = (await saved(school)) as { stuScore: string; stuQuestionTag: QorJsonMap }[]
  // The first student went without marks and has 0.0, the second has 5.0. The empty flags show
  // that the early tap on the typical error did not stick.
  expect(results.map((one) => [one.stuScore, one.stuQuestionTag['answerFlag']])).toEqual([
    ['0.0', ''],
    ['5.0', ''],
  ])

  const [last, next] = [app.button('上一份'), app.button('下一份')]
  await expect(next).toBeDisabled()
  const [left, right] = await Promise.all([last.boundingBox(), next.boundingBox()])
  // The arrows stand side by side at the same height, 40 pixels apart, and are measured from the
  // right edge of the phone.
  expect([left?.x, right?.x, right?.y]).toEqual([phone.width - 172, phone.width - 132, left?.y])

  await app.button('更多').click()
  await expect(app.button('重阅')).toBeVisible()
  // The back key takes away the menu alone; the question behind it stays open, as the title shows.
  await app.back()
  await expect(app.screen.getByRole('menu')).toHaveCount(0)
  await screen.shows('第12题（5/15）')

  // the next answer has its starting value, and "提交" lies under the sheet's "确定"
  await app.button('更多').click()
  await app.button('问题卷').click()
  await screen.sheet.getByRole('radio', { name: '字迹无法辨认' }).check()
  // The pause makes the half second after the sheet's button exact, so the wait does not depend on
  // the machine.
  await app.page.clock.pauseAt(Date.now() + 60_000)
  await screen.sheet.getByRole('button', { name: '确定' }).click()
  await screen.shows('第12题（6/15）')
  await app.page.clock.runFor(500)
  // The second half of a double tap on the sheet's button would land here, so the button has to
  // stay closed for a while although the answer already has a score.
  await expect(app.button('提交')).toBeDisabled()
  await app.page.clock.resume()
  await expect(app.button('提交')).toBeEnabled()
})

test('a sheet shows that more lies below, up to its end @109', async ({ app }) => {
  const screen = await MarkingScreen.open(app)
  await screen.chooseQuestion('12')
  await app.button('设置').click()
  const rows = screen.sheet.locator('.zv-popup-list')
  // The length of the fade is the distance left to scroll, up to 64 pixels: plenty left gives 64,
  // 5 left give 5, and none gives 0.
  await expect(rows).toHaveCSS('--zv-popup-list-after', '64px')
  // the last row must not look switched off when next to nothing is left
  await rows.evaluate((list) => list.scrollTo(0, list.scrollHeight - list.clientHeight - 5))
  await expect(rows).toHaveCSS('--zv-popup-list-after', '5px')
  await rows.evaluate((list) => list.scrollTo(0, list.scrollHeight))
  await expect(rows).toHaveCSS('--zv-popup-list-after', '0px')
  // The upper edge goes by the same rule, with what has been scrolled past.
  await expect(rows).toHaveCSS('--zv-popup-list-before', '64px')
})

test('on a phone held upright, which shows the page on its side, lists scroll under a finger @109', async ({
  app,
}) => {
  const screen = await MarkingScreen.open(app)
  const finger = await app.page.context().newCDPSession(app.page)
  const scrolls = async (list: Locator) => {
    // a sheet is still on its way
    await expect(async () => {
      // Measured anew at each try, because the list moves along with its sheet.
      const { x, y } = await middleOf(list)
      // The page lies on its side, so a finger that goes across the screen goes along the list.
      await swipe(finger, { x: x - 60, y }, { x: x + 60, y })
      expect(await list.evaluate(({ scrollTop }) => scrollTop)).toBeGreaterThan(0)
    }).toPass()
  }
  await screen.chooseQuestion('12')
  await screen.set('批量批阅')
  await scrolls(app.screen.locator('.marking-white-list-view__list'))
  await app.button('设置').click()
  await scrolls(screen.sheet.locator('.zv-popup-list'))
})

test('an answer whose picture does not come takes no score', async ({ app, school }) => {
  const screen = await MarkingScreen.open(app)
  // The route reads this at each request, so the test can change the fate of later pictures
  // without a new route.
  let pictures: 'broken' | 'silent' | 'there' = 'broken'
  await app.page.route(/x-oss-process/, (route) => {
    // A route that is neither answered nor aborted leaves the request open, as a dead connection
    // would.
    if (pictures === 'silent') return undefined
    return pictures === 'broken' ? route.abort() : route.continue()
  })
  await screen.chooseQuestion('12')
  await expect(app.button('重试')).toBeVisible()
  await app.button('0').click({ force: true })
  // The forced tap on 0 changed nothing: the starting value still stands.
  expect(await screen.scores()).toEqual(['5'])
  // A report has to be possible all the same, so its sheet opens and is closed again.
  await app.button('问题卷').click()
  await screen.sheet.getByRole('button', { name: '取消' }).click()

  pictures = 'silent'
  await app.page.clock.install()
  await app.button('设置').click()
  for (const name of ['批量批阅', '全对', '确定']) {
    await screen.sheet.getByRole('button', { name, exact: true }).click()
  }
  await expect(app.screen.getByRole('status', { name: '加载中' })).toHaveCount(3)
  await expect(app.button('提交')).toBeDisabled()
  // Thirty seconds on the page's clock end the wait, and the three rings turn into buttons to try
  // again.
  await app.page.clock.fastForward(30_000)
  const retries = app.button('图片加载失败，点击重试')
  await expect(retries).toHaveCount(3)
  pictures = 'there'
  await app.page.clock.pauseAt(Date.now() + 60_000)
  // One picture is fetched in each round. As long as one is lacking, even a forced tap on "提交"
  // must not go through.
  for (const left of [2, 1, 0]) {
    await expect(app.button('提交')).toBeDisabled()
    await app.button('提交').tap({ force: true })
    await retries.first().click()
    await expect(retries).toHaveCount(left)
  }
  // the second half of a double tap, when the last picture has come
  await expect(app.screen.getByRole('status', { name: '加载中' })).toHaveCount(0)
  // The pictures are all there and the clock still stands, so the button is held closed by time
  // alone and opens when the clock resumes.
  await expect(app.button('提交')).toBeDisabled()
  await app.page.clock.resume()
  await screen.submit()
  await screen.shows('第12题（6-8/15）')
  // Three results for three students: none of the forced taps has saved anything.
  expect(await saved(school)).toHaveLength(3)

  await app.button('打分板').click()
  // the phone is held sideways
  expect(await screen.keypad.boundingBox()).toMatchObject({ width: 214, height: 178 })
})
