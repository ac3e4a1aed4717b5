import { moduleOf } from '../../sandbox/homework/homework'
import type { Sandbox } from '../../sandbox/start_sandbox'
import { expect, mediaFlags, test } from '../fixtures'
import {
  correct,
  drawStroke,
  punchIn,
  reading,
  recordVoice,
  rows,
  startAtDetail,
} from '../pages/correcting'

test.use({ browserFlags: mediaFlags.camera })

const marking = 'homework/teacher/holiday/marking'

function worksOf({ state }: Sandbox, name: string) {
  const homework = state.homework.all.find((one) => one.name === name)
  return homework ? moduleOf(homework).works : []
}

test('three readings get a voice comment each, though a save and a load fail', async ({
  app,
  school,
  sandbox,
}) => {
  const works = worksOf(sandbox, reading).slice(0, 3)
  await startAtDetail(app, reading)
  const first = await correct(app)
  const cells = app.screen.getByRole('article').getByRole('button', { name: /播放|停止/ })
  await expect(cells.first()).not.toHaveText('00:00')
  const length = await cells.first().innerText()
  await cells.first().click()
  await expect(cells.first()).not.toHaveText(length)
  await cells.last().click()
  await expect(cells.first()).toHaveText(length)

  await school.drop(`POST ${marking}/saveReadingMarkingInfo`)
  for (const [at, { student }] of works.entries()) {
    await app.shows(`${student.name}的作业`)
    await recordVoice(app)
    await app.button('A').click()
    await app.button('快捷评语').click()
    await app.button('完成得很棒，继续保持。').click()
    if (at === 0) {
      await app.button('完成批改').click()
      await app.shows('请检查您的网络连接')
      await school.drop(`GET ${marking}/stuReadingInfo`)
    }
    await app.button('完成批改').click()
    if (at === 0) await app.button('重新加载').click()
  }
  await app.shows('作业已打回，未修正')
  await app.back()
  await expect(rows(app, '已批改').first()).toContainText(first)

  const reviews = works.map(({ review }) => review)
  const review = { level: 2, comment: '完成得很棒，继续保持。', voiceUrls: [expect.any(String)] }
  expect(reviews).toMatchObject([review, review, review])
  expect(new Set(reviews.flatMap((one) => one?.voiceUrls)).size).toBe(3)
  expect(await school.requests('PUT storage')).toHaveLength(3)
})

test('a punch-in is drawn on, sent back, handed in again and corrected again', async ({
  app,
  school,
  sandbox,
}) => {
  const [work] = worksOf(sandbox, punchIn)
  await startAtDetail(app, punchIn)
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

  await school.handIn(punchIn, { student })
  await app.back()
  await correct(app)
  await app.shows('作业已修正，需再次批改')
  await expect(app.button('红笔点评')).toHaveCount(0)
  await expect(app.button('批改图片')).toHaveCount(1)
  await app.button('重新批改').click()
  await app.button('删除图片').click()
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
  await page.getByRole('button', { name: '更新令牌' }).click()
  await page.getByRole('button', { name: '播放视频' }).click()
  await expect(app.screen.locator('video')).toBeVisible()
  await app.back()
  await app.button('下一份').click()
  await expect(page.getByRole('heading', { level: 1 })).not.toContainText(name)
  await page.getByRole('button', { name: '登录失效' }).click()
  await expect(app.button('登录')).toBeVisible()
})

test("a student's own punch-in explains itself once, and leads to its questions", async ({
  app,
}) => {
  await app.start()
  await app.hostOpens('打卡预览（待批改）')
  await app.alert('打卡说明').getByText('我知道了').click()
  await app.shows('作业已提交，等待教师批改', '修改作业')
  await expect(app.text('教师评语')).toHaveCount(0)
  await app.button('返回').click()
  await expect(app.text('我完成的作业')).toHaveCount(0)
  await app.hostOpens('打卡预览（已批改）')
  await app.shows('教师评语')
  await app.button('原题').click()
  await expect(app.screen.frameLocator('iframe').getByText('第1题')).toBeVisible()
})
