/*
 * Walks one classwork's overview from the list and back, switching from the mode by question to
 * the mode by student. The steps build on each other: the class chosen first decides the counts
 * that are expected later.
 */
import { expect, test } from '../fixtures'
import { startAtOverview } from '../pages/classwork_list'

test('the overview of a classwork: its classes, both modes, a failure, and the way back', async ({
  app,
  school,
}) => {
  await startAtOverview(app, '(4)班')
  await app.button('初二(4)班').click()
  await expect(app.button('初二(2)班')).toBeDisabled()
  await app.button('初二(3)班').click()
  // 25% is the share already marked: 3 of the 12 handed in, which the other mode shows as 3 and 9.
  await app.shows('已提交 12', '25%')
  await app.screen.getByRole('button', { name: /^未提交/ }).click()
  await app.alert('未提交学生').getByRole('button', { name: '关闭' }).click()

  // Aborts one request, so the reload below gets through.
  await app.page.route('**/getByStudent*', (route) => route.abort(), { times: 1 })
  await app.text('按题批改').click()
  await app.chooseFromWheel('按人批改')
  await app.shows('加载失败，请重试')
  await expect(app.button('立即批改')).toBeHidden()
  await app.button('重新加载').click()
  await app.shows('待批改: 9', '已批改: 3', '立即批改')
  await expect(app.screen.getByRole('button', { name: /重批$/ })).toHaveCount(3)
  for (const list of ['平板作业名单', '纸质作业名单']) await app.button(list).click()
  await expect(app.screen.getByRole('button', { name: /重批$/ })).toHaveCount(0)

  const counted = async () => (await school.requests('myClassProgress')).length
  const before = await counted()
  await app.back()
  // Polls, as the request may follow the return with a delay.
  await expect.poll(counted).toBe(before + 1)
})
