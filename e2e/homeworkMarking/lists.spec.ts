/*
 * Walks through the marking list in one go: a lost reply and the reload, closed entries, homework
 * found by scrolling, and the filter by grade.
 */
import { expect, test } from '../fixtures'
import { homeworkCard, scrollToHomework } from '../pages/homework_list'

test('the list of homework: holiday tasks, later pages, closed entries and the filter', async ({
  app,
  school,
}) => {
  await school.drop('marking/holiday/list')
  await app.startAt('练习批改')
  await app.button('重新加载').click()
  await expect(app.button('初二年级假期巩固作业')).toBeEnabled()
  await expect(app.button('初一升初二衔接作业 暂未开放')).toBeDisabled()
  await app.button('校本作业').click()
  await expect(app.button('初二年级假期巩固作业')).toBeHidden()

  const coming = await scrollToHomework(app, '初二数学统一练习（五）')
  await expect(coming.getByRole('button', { name: '批改 批改任务暂未开启' })).toBeDisabled()
  const unpublished = await scrollToHomework(app, '二次根式单元练习')
  await unpublished.getByRole('button', { name: '练习监控' }).click()
  await expect(app.text('专题作业暂未发布')).toHaveCount(2)

  await app.button('全部年级').click()
  await app.button('初三').click()
  await expect(homeworkCard(app, '中考一轮复习：数与式')).toBeVisible()
  await expect(homeworkCard(app, '每日三题')).toBeHidden()
  await app.shows('初二年级假期巩固作业', '没有更多数据了')
  // Waits from before the taps, or the request could pass unseen. The `&` right after `=` demands
  // an empty grade, as sent once the filter is taken back.
  const all = app.page.waitForRequest(/marking\/list.*gradeCode=&/)
  await app.button('初三').click()
  await app.button('全部年级').click()
  await all
  await expect(homeworkCard(app, '每日三题')).toBeVisible()
  // The first request, made before a filter was touched, has no grade at all.
  expect((await school.requests('marking/list'))[0]).not.toHaveProperty('params.gradeCode')
})
