import { expect, phone, tablet, test } from '../fixtures'

for (const size of [phone, tablet]) {
  test.describe(`at ${size.width} × ${size.height}`, () => {
    test.use({ size })

    test('a switch of school and role shows at once, and after a reload', async ({ app }) => {
      await app.start()
      await app.tab('个人中心').click()
      await app.shows('初二数学、初三数学')
      await app.button('切换学校').click()
      await app.chooseFromWheel('云澜市青禾实验学校')
      await expect(app.text('云澜市明德中学')).toHaveCount(0)
      await app.shows('云澜市青禾实验学校')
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
  await school.refuse('permission/userpermission', { code: 'BUSY', msg: '系统繁忙，请稍后再试' })
  await app.tab('个人中心').click()
  await app.shows('系统繁忙，请稍后再试', '刷新失败')
  expect(await asked()).toBe(before + 1)
})
