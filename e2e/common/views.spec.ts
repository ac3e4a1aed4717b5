/*
 * Drives the shared views on their trial page by click, key and swipe, and checks separately how
 * an alert gives way to the keyboard. The first test walks through one page from tab to tab, so
 * each part relies on the tab the part before it has left selected.
 */
import { expect, test } from '../fixtures'

test.use({ mode: 'dev' })

const setWidth = (strip: HTMLElement, width: string) => void (strip.style.width = width)

test('tabs, a long table, the inputs and a row that is swiped away', async ({ app }) => {
  await app.open()
  const policy = app.screen.getByRole('dialog', { name: 'Lumora网用户协议与隐私政策' })
  await policy.waitFor({ timeout: 60_000 })
  await app.openTrial('common/views_trial.tsx')

  const rows = app.screen.getByRole('row')
  await app.button('学号').click()
  // Row 0 holds the headers. Sorted by number, student 299 comes first with the lowest one, and
  // student 0, who has none, goes last.
  await expect(rows.nth(1)).toContainText('学生299')
  await expect(rows.last()).toContainText('学生0')
  await app.screen.getByRole('cell', { name: '平板' }).last().scrollIntoViewIfNeeded()
  // The last row has been scrolled to, so the header is in view only if it sticks.
  await expect(app.screen.getByRole('columnheader', { name: '设备' })).toBeInViewport()

  // as on a phone whose width is no whole number
  const strip = app.screen.locator('.qor-tab-views')
  await strip.evaluate(setWidth, '389.43px')
  await app.tab('表格').press('End')
  await expect(app.tab('第六个标签')).toBeInViewport({ ratio: 0.9 })
  await expect(app.screen.getByRole('tabpanel', { name: '表格', includeHidden: true })).toBeHidden()
  // Clears the inline width, so that the strip has its normal size again for the swipes.
  await strip.evaluate(setWidth, '')
  await app.tab('输入').click()
  const search = app.screen.getByRole('searchbox')
  await search.fill('函数')
  await search.press('Enter')
  await app.shows('搜索函数')
  await app.button('清除').click()
  await expect(search).toHaveValue('')
  await app.button('展开').click()
  await app.button('收起').click()
  await app.button('显示密码').click()
  await expect(app.screen.getByLabel('新密码')).toHaveAttribute('type', 'text')

  // Goes left from 330 to 90, which turns to the next tab.
  await app.swipe(700, 330, 90)
  await expect(app.tab('文件')).toHaveAttribute('aria-selected', 'true')
  await expect(app.text('复习手册.pdf')).toBeInViewport({ ratio: 1 })
  await app.swipe(70, 280, 30)
  await expect(app.button('删除')).toBeVisible()
  // The swipe back closes the row, and opening it again must still work.
  await app.swipe(70, 20, 380)
  await expect(app.button('删除')).toBeHidden()
  await app.swipe(70, 280, 30)
  await app.button('删除').click()
  await app.shows('已删除1个')
  await expect(app.text('复习手册.pdf')).not.toBeInViewport()
})

test('an alert moves up by half of what the keyboard takes', async ({ app }) => {
  await app.open()
  const title = app.text('Lumora网用户协议与隐私政策')
  await title.waitFor({ timeout: 60_000 })
  const top = async () => (await title.boundingBox())?.y ?? 0
  const before = await top()
  await app.page.setViewportSize({ width: 390, height: 844 - 300 })
  // The window loses 300 px, so the title has to rise by 150, give or take half a pixel.
  await expect.poll(top).toBeCloseTo(before - 150, 0)
})
