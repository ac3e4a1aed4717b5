/*
 * Tests of the personal page: which school and role it shows, and when it asks the server again. A
 * switch can be made in the app or behind its back by a direct call to the server, and both have
 * to show. The counts of requests are taken just before the tab is chosen, so that the difference
 * belongs to that choice alone.
 */
import { QorSchools } from '../../src/model/qor_school'
import { expect, phone, tablet, test } from '../fixtures'

// The same test runs once at the size of a phone and once at that of a tablet.
for (const size of [phone, tablet]) {
  test.describe(`at ${size.width} × ${size.height}`, () => {
    test.use({ size })

    test('a switch of school and role shows at once, and after a reload', async ({ app }) => {
      await app.start()
      await app.tab('个人中心').click()
      await app.shows('初二数学、初三数学')
      await app.button('切换学校').click()
      await app.chooseFromWheel('云澜市青禾实验学校')
      // The former school must disappear as well, since the new name could stand beside a stale
      // one.
      await expect(app.text('云澜市明德中学')).toHaveCount(0)
      await app.shows('云澜市青禾实验学校')
      // After a reload the app has nothing but what was stored, so this shows that the switch was
      // kept.
      await app.reload()
      await app.tab('个人中心').click()
      await app.shows('云澜市青禾实验学校')

      await app.button('切换学校').click()
      await app.chooseFromWheel('云澜市明德中学')
      await app.shows('初二数学、初三数学')
      await app.button('普通教师').click()
      await app.chooseFromWheel('年级组长')
      await expect(app.button('年级组长')).toBeVisible()
    })
  })
}

test('a switch of school on the web site takes the former school with it', async ({
  app,
  school,
}) => {
  const info = 'usercenter/common/loginuserinfo'
  await app.startAt('个人中心')
  await app.shows('初二数学、初三数学', '班级管理')
  // Another tab is shown during the switch, so that coming back to the personal page is what
  // reveals it.
  await app.tab('学情分析').click()
  const schools = QorSchools(await school.call('teacher', 'GET', `${info}/myschool`))
  const other = schools.find(({ name }) => name === '云澜市青禾实验学校')
  const params = { clientversion: '1', schoolId: String(other?.id) }
  // The switch goes to the server under the same account but past the app, as the web site would
  // do it.
  await school.call('teacher', 'POST', `${info}/switchschool`, params)
  const asked = async () => (await school.requests(`${info}/terminfo`)).length
  const before = await asked()
  await app.tab('个人中心').click()
  await app.shows('云澜市青禾实验学校')
  await expect(app.text('初二数学、初三数学')).toHaveCount(0)
  // Exactly one new request: more would mean that the page loads repeatedly, none that it kept the
  // old answer.
  await expect.poll(asked).toBe(before + 1)
})

test('choosing a tab again asks the server again; a refused request says so', async ({
  app,
  school,
}) => {
  await app.start()
  const asked = async () => (await school.requests('permission/userpermission')).length
  await app.tab('个人中心').click()
  await app.shows('初二数学、初三数学')
  const before = await asked()
  await app.tab('学情分析').click()
  // Set while another tab is open, so that it meets the request made on coming back.
  await school.refuse('permission/userpermission', { code: 'BUSY', msg: '系统繁忙，请稍后再试' })
  await app.tab('个人中心').click()
  await app.shows('系统繁忙，请稍后再试', '刷新失败')
  // The refused request counts too, and the page doesn't repeat it by itself.
  expect(await asked()).toBe(before + 1)
})
