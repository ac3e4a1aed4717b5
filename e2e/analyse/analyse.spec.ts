/*
 * Goes through the analyses at tablet size, by taps as a teacher would. One test opens an entry of
 * four kinds and comes back each time, then picks a type of analysis when asked; the other meets a
 * locked tab, a dropped request and a filter.
 */
import { expect, tablet, test } from '../fixtures'
import { cards, openEntry } from '../pages/exam_list'
import { tap } from '../pages/touch'
import { webPage } from '../pages/web_page'

// on a phone the analyses are turned, and a click into a turned page misses
test.use({ size: tablet })

test('every kind has more than a page, and its analyses open @109', async ({ app, school }) => {
  // An answer asked for during the start is held back and released in the first pass, after a card
  // of '练习' is shown, so a late list that replaced the cards would fail the steps that follow.
  const late = await school.hold('analysislist_v2')
  await app.start('manager')
  await late.reached()
  const page = webPage(app, '网页')
  for (const [kind, title, entry, note] of [
    ['练习', '分式方程课后练习', '班级分析', '班级分析 · 满分50分'],
    ['作业', '课时作业（三）', '校级分析', '校级分析'],
    ['组合', '初二阶段总评（6）', '校级分析', '校级分析'],
    ['测验', '初二数学期中联考', '联考分析', '联考分析'],
  ] as const) {
    await app.screen.getByRole('tab', { name: kind, exact: true }).click()
    await expect(cards(app).filter({ hasText: title })).toBeVisible()
    if (kind === '练习') await late.release()
    await cards(app).last().scrollIntoViewIfNeeded()
    // `nth` counts from zero, so this wants an eleventh card.
    await expect(cards(app).nth(10)).toBeAttached()
    await openEntry(app, title, entry)
    await expect(page.getByRole('heading', { name: title })).toBeVisible()
    await expect(page.getByText(note)).toBeVisible()
    await tap(page, '返回')
  }

  await app.tab('赋分').click()
  await app.shows('本场考试进行中')
  await openEntry(app, '区域联考', '班级分析')
  await app.shows('请选择班级分析类型：')
  await app.screen.getByRole('button', { name: '联考赋分分析' }).click()
  await expect(page.getByText('班级分析 · 联考赋分')).toBeVisible()
})

test('a locked kind says so, and the filter narrows the practice', async ({ app, school }) => {
  await app.start()
  await app.tab('赋分').click()
  await app.shows('未开通当前模块权限')
  // The dropped request brings '重新加载', whose tap loads the list.
  await school.drop('loginuserinfo/modulepermission')
  await app.screen.getByRole('tab', { name: '练习', exact: true }).click()
  await app.button('重新加载').click()
  await cards(app).last().scrollIntoViewIfNeeded()
  await app.shows('自由出题', '本场练习暂无学生提交')
  await app.button('筛选').click()
  await app.screen.getByRole('radio', { name: '在线练习' }).check()
  await app.button('确定').click()
  await expect(cards(app).first()).toContainText('方程与函数在线练习')
  await expect(cards(app).filter({ hasText: '自由出题' })).toHaveCount(0)
})
