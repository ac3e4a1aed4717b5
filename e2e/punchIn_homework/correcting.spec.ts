/*
 * Takes a punch-in through a teacher's whole correction, then tries the questions' web page beside
 * it and the student's own view. The tests click through the app and compare what it shows with
 * the sandbox's state, which they also read and change directly. A failure switched on with
 * `school.drop` and `every` lasts until `school.recover`, so the place of these calls between the
 * clicks decides which requests fail.
 */
import type { FrameLocator } from '@playwright/test'
import { expect, mediaFlags, test } from '../fixtures'
import { correct, drawStroke, punchIn, rows, startAtDetail, worksOf } from '../pages/correcting'

test.use({ browserFlags: mediaFlags.camera })

test('a punch-in is drawn on, sent back, handed in again and corrected again', async ({
  app,
  school,
  sandbox,
}) => {
  // Taken once and read again after both corrections, so the checks rely on the sandbox changing
  // this same object.
  const [work] = worksOf(sandbox, punchIn)
  await startAtDetail(app, punchIn)
  // Has to come before the student is opened: the photo and the drawing board must both meet the
  // failure, and each is later brought back by its own retry button.
  await school.drop('GET storage', { every: true })
  const student = await correct(app)
  await expect(app.button('完成批改')).toBeDisabled()
  await app.button('红笔点评').first().click()
  await app.shows('重试')
  await app.button('完成').click()
  await app.shows('图片生成失败，请重试')
  await school.recover()
  await app.button('重试').click()
  await app.screen.locator('.zv-white-board__image').first().waitFor()
  await app.back()
  await app.button('图片加载失败，点击重试').first().click()
  await expect(app.screen.locator('.ah-picture--shown')).toHaveCount(1)

  await app.button('作业图片').first().click()
  await app.screen.locator('.hd-photo-preview-page').getByText('红笔点评').click()
  await drawStroke(app)
  // Leaving with an unsaved stroke asks first. 再想想 stays on the board, so that 完成 can still be
  // clicked.
  await app.back()
  await app.alert('返回后将不保存图片的批改内容').getByText('再想想').click()
  await app.button('完成').click()
  await app.shows('点评结果已更新至最底部')
  await app.button('关闭').click()
  await app.button('待修正').click()
  // a browser repeats a request whose reused connection breaks
  await school.drop('PUT storage', { every: true })
  await app.button('完成批改').click()
  await app.shows('上传失败，请稍后再试')
  await school.recover()
  await app.button('完成批改').click()
  await expect(app.text(`${student}的作业`)).toHaveCount(0)
  await app.shows('教师评语')
  expect(work?.state).toBe('sentBack')
  expect(sandbox.state.storage.at(work?.review?.markedImageUrls[0] ?? '')?.type).toBe('image/png')

  // The same student hands in again, so the second review ends up in `work` too, where the last
  // check finds it.
  await school.handIn(punchIn, { student })
  await app.back()
  await correct(app)
  await app.shows('作业已修正，需再次批改')
  await expect(app.button('红笔点评')).toHaveCount(0)
  await expect(app.button('批改图片')).toHaveCount(1)
  await app.button('重新批改').click()
  await app.button('删除图片').click()
  // A+ is stored as level 1. With the picture deleted just before, `markedImageUrls` ends up
  // empty, though the first review had put a PNG there.
  await app.button('A+').click()
  await app.button('完成批改').click()
  await expect(app.text(`${student}的作业`)).toHaveCount(0)
  await app.shows('教师评语')
  await app.back()
  await rows(app, '已批改').filter({ hasText: student }).click()
  await app.shows('该作业已再次批改')
  expect(work?.review).toMatchObject({ level: 1, markedImageUrls: [] })
})

test('the personal questions follow the student, and their page can end the login', async ({
  app,
}) => {
  await startAtDetail(app, punchIn)
  const name = await correct(app)
  await app.screen.getByRole('button', { name: '原题:' }).click()
  const page = app.screen.frameLocator('iframe')
  await expect(page.getByText(`${name}的原题`)).toBeVisible()
  const panel = app.screen.locator('.pih-webview')
  // Each pair is the height on the screen where the separator is let go and the panel height that
  // must result. Let go at 843 the panel stops at 844 - 56 - 5 - 56 = 727 pixels, and at 1 it
  // stops at 60.
  for (const [y, height] of [
    [843, 844 - 56 - 5 - 56],
    [1, 60],
  ] as const) {
    await app.screen.getByRole('separator').hover()
    await app.page.mouse.down()
    await app.page.mouse.move(195, y, { steps: 4 })
    await app.page.mouse.up()
    await expect(panel).toHaveCSS('height', `${height}px`)
  }
  await app.screen.getByRole('button', { name: '原题:' }).dblclick()
  await callApp(page, 'nativeRefreshToken')
  await page.getByRole('button', { name: '播放视频' }).click()
  await expect(app.screen.locator('video')).toBeVisible()
  await app.back()
  await app.button('下一份').click()
  await expect(page.getByRole('heading', { level: 1 })).not.toContainText(name)
  await callApp(page, 'nativeTokenINVALID')
  await expect(app.button('登录')).toBeVisible()
})

test("a student's own punch-in explains itself once, and leads to its questions", async ({
  app,
  sandbox,
}) => {
  const penned = `${sandbox.url}/images/app_icon.svg`
  // Changed before the app starts, so that the app loads the review with this picture already in
  // it.
  const review = worksOf(sandbox, punchIn).find(({ state }) => state === 'marked')?.review
  if (review) review.markedImageUrls = [penned]
  await app.start()
  await app.hostOpens('打卡预览（待批改）')
  await app.alert('打卡说明').getByText('我知道了').click()
  await app.shows('作业已提交，等待教师批改', '修改作业')
  await expect(app.text('教师评语')).toHaveCount(0)
  await app.button('返回').click()
  await expect(app.text('我完成的作业')).toHaveCount(0)
  await app.hostOpens('打卡预览（已批改）')
  await app.shows('教师评语')
  // as it is: a thumbnail would be too small for its large place
  await expect(app.button('图片1').last().locator('img')).toHaveAttribute('src', penned)
  await app.button('原题').click()
  await expect(app.screen.frameLocator('iframe').getByText('第1题')).toBeVisible()
})

/** By the function that the buttons of the school's pages call. */
function callApp(page: FrameLocator, handler: string): Promise<void> {
  // Evaluating on the body runs the function inside the iframe, so `window` is the web page's and
  // not the app's. The element itself is ignored.
  return page
    .locator('body')
    .evaluate((_, call) => Reflect.get(window, 'callApp')(call), { handler, sent: '""' })
}
