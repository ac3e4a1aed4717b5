import { expect, test } from '../fixtures'
import { jointExam, openMonitor } from '../pages/exam_monitor'
import { startAtTopicMonitor } from '../tch_holiday/monitor_pages'

test('the focus has a frame after a key, and none after a tap', async ({ app }) => {
  await openMonitor(app, jointExam, { tab: '质量监控' })
  const opener = app.button('阅卷异常判定规则设置')
  await opener.click()
  await app.screen.getByLabel('16：').press('1')
  await app.button('取消').click()
  await expect(opener).toBeFocused()
  await expect(opener).toHaveCSS('outline-style', 'none')
  await app.page.keyboard.press('Shift')
  await expect(opener).toHaveCSS('outline-style', 'auto')
})

test('a swipe over inner tabs turns the outer ones', async ({ app }) => {
  await startAtTopicMonitor(app, '专题一 分式方程及其应用')
  await app.shows('(3)班')
  for (const [name, to] of [
    ['配套', 40],
    ['打卡', 350],
  ] as const) {
    await expect(async () => {
      await app.swipe(600, 390 - to, to)
      await expect(app.tab(name)).toHaveAttribute('aria-selected', 'true', { timeout: 3000 })
    }).toPass()
  }
})

test('without a network a page says so itself, once, and its pictures are there', async ({
  app,
}) => {
  await app.start()
  await app.page.context().setOffline(true)
  await app.tab('作业批改').click()
  await app.shows('页面加载失败，请检查网络后重试')
  await expect(app.text('请检查您的网络连接')).toHaveCount(0)
  const pictures = await app.screen
    .locator('img')
    .evaluateAll((all) => all.map((one) => (one as HTMLImageElement).naturalWidth > 0))
  expect(pictures).not.toContain(false)
})
