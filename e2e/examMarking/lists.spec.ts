/*
 * Drives the exam marking list through slow and failing replies, filter choices and a trip to the
 * marking screen, and checks that tasks are neither mixed, lost nor moved. The tests steer the
 * replies through the school fixture: hold keeps one back until release, drop makes one fail, and
 * requests lists what was asked. Each of these is set up before the tap that sends the request, or
 * the app would already have its reply.
 */
import { expect, test } from '../fixtures'
import { cards } from '../pages/exam_list'
import { MarkingScreen } from '../pages/marking_screen'
import { tap } from '../pages/touch'

test('papers marked on the screen never show among those marked by hand', async ({
  app,
  school,
}) => {
  const late = await school.hold('my_paper_task')
  await app.start()
  await app.tab('考试阅卷').click()
  await late.reached()
  await app.tab('手阅').click()
  await expect(cards(app)).toHaveCount(3)
  // The wait is registered before the release, as the reply could otherwise pass unseen. Only once
  // it has finished does the second count of 3 show that the late ONLINE tasks stayed out of the
  // 手阅 tab.
  const reply = app.page.waitForResponse(/my_paper_task.*ONLINE/)
  await late.release()
  await (await reply).finished()
  await expect(app.text('刷新完毕')).toBeHidden()
  await expect(cards(app)).toHaveCount(3)
  await app.shows('异常处理')
})

test('the list follows the filter, and a cancelled choice leaves nothing behind', async ({
  app,
  school,
}) => {
  await app.start()
  await app.tab('考试阅卷').click()
  await expect(cards(app)).toHaveCount(20)
  await app.button('全部年级').click()
  await app.button('初三').click()
  await expect(cards(app).filter({ hasText: '初二' })).toHaveCount(0)
  await expect(cards(app).first()).toContainText('初三')

  await app.button('筛选').click()
  await app.button('上一学年').click()
  await app.screen.getByRole('radio', { name: '初一' }).check()
  // Cancelling must drop both the other school year and the grade picked in the dialog: the bar
  // still reads 初三, and 初三 is checked when the dialog opens again.
  await app.button('取消').click()
  await expect(app.button('初三')).toBeVisible()
  await expect(app.screen.getByRole('dialog')).toHaveCount(0)
  await app.button('筛选').click()
  await expect(app.screen.getByRole('radio', { name: '初三' })).toBeChecked()

  await school.drop('school/course/list')
  await app.button('上一学年').click()
  await app.button('重新加载').click()
  await expect(app.screen.getByRole('radio', { name: '初一' })).toBeVisible()
  await app.button('确定').click()
  await app.shows('全部年级', '全部学科', '暂无内容')

  await school.drop('school/course/list', { every: true })
  await app.button('筛选').click()
  await app.button('下一学年').click()
  await app.button('确定').click()
  await app.button('全部年级').click()
  await app.button('重新加载').click()
  await app.hasArrived()
  // the menu is open again, and its name looks so
  await expect(app.screen.locator('.filter-bar-view__item--showing')).toHaveText('全部年级')
})

test('who comes back from marking finds place and folds as they were', async ({ app }) => {
  await app.startAt('考试阅卷')
  await cards(app).first().click()
  const chosen = cards(app).nth(7)
  await chosen.click()
  const card = chosen.locator('..')
  await card.getByRole('button', { name: '班级列表' }).scrollIntoViewIfNeeded()
  const place = await chosen.boundingBox()
  await tap(card, '批阅')
  await new MarkingScreen(app).isReady()
  // Coming back makes the list load anew, so the wait starts before the step back. Place and folds
  // are compared after that reply, since it is what could disturb them.
  const renewed = app.page.waitForResponse(/my_paper_task/)
  await app.back()
  await (await renewed).finished()
  await app.hasArrived()
  await expect(cards(app).first()).toHaveAttribute('aria-pressed', 'false')
  await expect(chosen).toHaveAttribute('aria-pressed', 'true')
  expect(await chosen.boundingBox()).toEqual(place)
})

test('a page that could not be loaded is asked for again, and none is left out', async ({
  app,
  school,
}) => {
  await app.start()
  await app.tab('考试阅卷').click()
  await expect(cards(app)).toHaveCount(20)
  await school.drop('my_paper_task')
  await cards(app).last().scrollIntoViewIfNeeded()
  await app.button('加载失败').click()
  await expect(cards(app)).toHaveCount(40)
  await cards(app).last().scrollIntoViewIfNeeded()
  await expect(cards(app)).toHaveCount(45)
  await app.shows('没有更多数据了')
  const asked = await school.requests('my_paper_task')
  const pages = asked.map(({ params }) => (params as { pageNum: number }).pageNum)
  // Page 2 stands here twice because its first request was dropped and the tap on 加载失败 repeated
  // it. The counts 20, 40 and 45 come from pages of 20, 20 and 5 tasks.
  expect(pages).toEqual([1, 2, 2, 3])
})
