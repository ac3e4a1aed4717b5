/*
 * Tests the videos that answer a task, first as they are found and played, then as they are
 * changed with editing switched on. The sandbox's plan serves both tests: the first writes a long
 * review into it before the app starts, the second reads from it what each change has stored. The
 * steps of the editing test depend on the order that its drag leaves behind.
 */
import { expect, test } from '../fixtures'
import { isCut } from '../pages/app'
import { question, startAtTasks, tapTaskEntry } from '../pages/ask_lists'
import { Player } from '../pages/player'
import { sendTouch, tapUntil, type TouchType } from '../pages/touch'
import { byQuestion, card, link, openEditing, planNamed, videosAlone } from './video_pages'

test('chips lead to their questions, and a video plays among all of the task', async ({
  app,
  sandbox,
  school,
}) => {
  // Long enough to show whether the card cuts its text. It has to be in the plan before the app
  // loads the list.
  const reason = '第二步板书有笔误：约去公因式时漏写了条件，请补上检验的步骤，并重新录制后半段'
  planNamed(sandbox, byQuestion)
    .videosOf(1)
    .forEach(({ reviews: [review] }) => review && (review.message = reason))
  await startAtTasks(app)
  await school.drop('detail')
  await tapTaskEntry(app, byQuestion, '视频')
  await app.button('重新加载').click()
  await app.shows('导学视频', '该专题已开课，学生仅可观看审核通过的视频')
  const verdict = card(app, '常见错误分析').getByRole('paragraph')
  await expect(verdict).toHaveText(`不通过 (意见: ${reason})`)
  expect(await verdict.evaluate(isCut)).toBe(false)
  await expect(app.button('重命名')).toHaveCount(0)

  await app.button('全部题目').click()
  await app.screen.getByRole('dialog').getByRole('button', { name: '第2题' }).click()
  const title = app.screen.getByRole('heading', { name: '二、解答题' })
  // The heading must come to rest at 56 + 50 + 40 = 146 pixels from the top. Polling waits for the
  // scroll to end, and a heading without a box counts as 0.
  await expect.poll(async () => Math.round((await title.boundingBox())?.y ?? 0)).toBe(56 + 50 + 40)
  await card(app, '检验的写法').click()
  const player = new Player(app)
  await player.plays('roots')
  await expect(player.row('第2题(2)')).toContainText('7/12')
  await app.back()
  await app.button('原题').nth(1).click()
  await expect
    .poll(async () => (await school.requests('question/content/html'))[0])
    .toMatchObject({ code: 'SUCCESS', params: { questionId: '2' } })

  await expect(question(app)).not.toBeEmpty()
  await app.back()
  // The wait begins before the click, since a request sent earlier than that would be missed.
  const training = app.page.waitForRequest(/tch-expansion-training&topicId=\d+&questionSeq=/)
  await app.button('拓展训练').first().click()
  await training
  await app.back()
  await expect(app.screen.locator('iframe')).toHaveCount(0)
  await app.back()

  await tapTaskEntry(app, videosAlone, '视频')
  await app.shows('已传4个视频')
  await card(app, '第二周易错题讲评').click()
  await player.plays('journeys')
  await expect(player.row('第二周易错题讲评')).toContainText('3/4')
})

test.describe('with editing switched on', () => {
  test.use({ mode: 'dev' })

  test('videos are moved, renamed, replaced and deleted', async ({ app, sandbox, school }) => {
    // A function, so that each poll reads the plan's present order and titles.
    const stored = () =>
      planNamed(sandbox, byQuestion)
        .videosOf(1)
        .map(({ video }) => video.title)
    const third = app.screen.getByRole('article').nth(2)
    const input = await app.page.context().newCDPSession(app.page)
    const touch = (type: TouchType, ...ys: number[]) =>
      sendTouch(input, type, ...ys.map((y) => ({ x: 250, y })))
    // Drags the question's first video, the third card, with raw touches. The chip scrolls the
    // card's top above 235, so a touch at 280 can land on it. The moves wait until the row is
    // marked as dragged, then go down in ten steps of 30 from 310 to 580. The finger lifts only
    // when 变式训练 has moved up to make room, or the drop could come too early.
    const dragDown = async () => {
      await app.button('第1题').click()
      await expect.poll(async () => (await third.boundingBox())?.y).toBeLessThan(235)
      await touch('touchStart', 280)
      await expect(app.screen.locator('.reorderable-video-list__dragged')).toBeVisible()
      for (let y = 310; y <= 580; y += 30) await touch('touchMove', y)
      await expect
        .poll(async () => (await card(app, '变式训练').boundingBox())?.y)
        .toBeLessThan(400)
      await touch('touchEnd')
    }
    await openEditing(app, sandbox)
    await expect(link(app, '本专题学习指导', '重传')).toHaveCount(0)
    await expect(link(app, '另一种解法', '删除')).toHaveCount(0)

    await school.drop('videos/save')
    // With its save lost, the drag must be undone on the screen: the third card is 审题与思路 again,
    // which also lets the same drag be repeated.
    await dragDown()
    await app.shows('更新顺序失败，请检查网络')
    await expect(third).toContainText('审题与思路')
    await dragDown()
    await expect.poll(stored).toEqual(['常见错误分析', '变式训练', '审题与思路'])
    await expect(third).toContainText('常见错误分析')

    const name = app.screen.getByLabel('视频标题：')
    await tapUntil(link(app, '变式训练', '重命名'), name)
    // Blanks alone do not count as a title.
    await name.fill(' ')
    await expect(app.button('保存')).toBeDisabled()
    await name.fill('举一反三')
    await app.button('保存').click()
    await app.shows('举一反三')

    const chooser = app.page.waitForEvent('filechooser')
    await link(app, '常见错误分析', '重传').click()
    await (await chooser).setFiles('sandbox/videos/clips/triangles_LD.mp4')
    // The replacement takes its title from the file's name without the extension, and waits for
    // review again.
    await expect(third).toContainText('triangles_LD待审')

    await link(app, '审题与思路', '删除').click()
    await app.button('确定删除').click()
    await expect(card(app, '审题与思路')).toHaveCount(0)
    // What remains keeps the dragged order, so the third card is now the replaced video.
    expect(stored()).toEqual(['triangles_LD', '举一反三'])
    await third.click()
    await new Player(app).plays('vod/uploads')
  })
})
