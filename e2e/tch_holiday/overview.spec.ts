/*
 * Browser tests of the page that shows how far the marking of a homework has come. The `school`
 * fixture changes what the server holds or how it answers, and `app` then drives the page and
 * reads the figures back, so each change has to be made before the step that loads it. Counts of
 * zero carry much of the proof: they show that a group was folded, a menu closed or a button left
 * out. The last test compares positions on the screen, with `bottomOf` as its measure.
 */
import type { Locator } from '@playwright/test'
import { expect, test } from '../fixtures'
import { chooseMarkingWay, openOverview } from '../pages/homework_list'

test('the overview follows the class and the way of marking', async ({ app, school }) => {
  // Only the part with seq 1 is marked, so one figure stands at 100% and the two others still at
  // 0%.
  await school.markHomework('每日三题', { by: 'teacher', seq: 1 })
  await app.startAt('练习批改')
  await openOverview(app, '每日三题')
  await expect(app.text('100%')).toHaveCount(1)
  await expect(app.text('0%')).toHaveCount(2)

  // All the rest is marked first and one more student hands in afterwards, which leaves exactly
  // one to mark beside five that are done.
  await school.markHomework('每日三题', { by: 'teacher' })
  await school.handIn('每日三题')
  await chooseMarkingWay(app, '按人批改')
  await expect(app.button('待批改 1 人')).toBeVisible()
  await expect(app.screen.getByRole('button', { name: /重批$/ })).toHaveCount(5)
  // A click on the heading of the marked group folds it, and its five buttons go with it.
  await app.button('已批改 5 人').click()
  await expect(app.screen.getByRole('button', { name: /重批$/ })).toHaveCount(0)

  // The loss is arranged before the other class is chosen, so that it hits the load of that class.
  await school.drop('get_by_student')
  await app.button('初二(3)班').click()
  await app.screen.getByRole('menuitemradio', { checked: false }).first().click()
  await app.shows('页面加载失败，请检查网络后重试')
  await expect(app.button('立即批改')).toBeDisabled()
  await app.button('重新加载').click()
  await expect(app.button('待批改 0 人')).toBeVisible()
  await expect(app.button('立即批改')).toBeEnabled()
  await app.back()

  await openOverview(app, '数学拓展：一题多解')
  await app.button('未提交 41 人').click()
  await app.shows('未提交学生（41人）')
  await app.button('关闭').click()
  await app.button('返回').click()

  await openOverview(app, '轴对称选择题专练')
  await app.shows('本次练习无主观题批阅')
  // Joined with `or`, a single count of zero proves that neither of the two is there.
  await expect(app.button('立即批改').or(app.text('按题批改'))).toHaveCount(0)
})

test("a holiday homework's overview is that of one module", async ({ app, school }) => {
  const homework_name = '专题一 分式方程及其应用'
  const { id } = await school.storedHomework(homework_name)
  await app.start()
  await app.openRoute('/HolidayOnlineOrFreelyMakingOverviewPage', {
    homework_id: String(id),
    homework_name,
    marking_mode: 'IMMEDIATELY',
    marking_type: 'EXERCISES',
  })
  await app.shows('配套练习批改情况')
  await expect(app.screen.getByText(/^配套练习截止时间\d{4}/)).toBeVisible()
  await expect(app.button('立即批改')).toBeEnabled()
})

test('a class that does not fit beside the homework has a line of its own', async ({
  app,
  sandbox,
}) => {
  const long = '(3)班（数学与科学创新实验班）'
  // The name must be changed before the app starts, since the page shows what it loaded from the
  // sandbox.
  for (const one of sandbox.state.classorgs) if (one.name === '(3)班') one.name = long
  const title = app.screen.getByRole('heading', { level: 1 })
  await app.startAt('练习批改')
  await openOverview(app, '每日三题')
  const menu = app.button(`初二${long}`).first()
  expect((await menu.boundingBox())?.y).toBeGreaterThan(await bottomOf(title))
  await menu.click()
  const others = app.screen.getByRole('menuitemradio', { checked: false })
  // One pixel of overlap is allowed: under a menu button that ends at 120, the first item may
  // begin just below 119.
  expect((await others.first().boundingBox())?.y).toBeGreaterThan((await bottomOf(menu)) - 1)
  await others.first().click()
  await expect(menu).toHaveCount(0)
  await expect(app.screen.getByRole('menuitemradio')).toHaveCount(0)
  // The long name ends in a bracket and not in 班, so this pattern finds only a class with a short
  // name.
  const short = app.screen.getByRole('button', { name: /^初二\(\d\)班$/ })
  expect((await short.boundingBox())?.y).toBeLessThan(await bottomOf(title))
})

async function bottomOf(place: Locator): Promise<number> {
  // An element at y 60 with a height of 30 gives 90; one without a box gives 0.
  const { y = 0, height = 0 } = (await place.boundingBox()) ?? {}
  return y + height
}
