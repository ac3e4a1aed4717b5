/*
 * Checks how the app behaves under fingers and keys in a browser that has gestures of its own:
 * focus frames, swipes across nested tabs, and a page without a network.
 */
import { expect, test } from '../fixtures'
import { jointExam, openMonitor } from '../pages/exam_monitor'
import { startAtTopicMonitor } from '../tch_holiday/monitor_pages'

// what a desktop does with a touch screen
test.use({ browserFlags: ['--overscroll-history-navigation=1'] })

test('the focus has a frame after a key, and none after a tap', async ({ app }) => {
  await openMonitor(app, jointExam, { tab: '质量监控' })
  const tapped = app.tab('质量监控')
  await app.button('阅卷异常判定规则设置').click()
  await app.screen.getByLabel('16：').press('1')
  await app.button('取消').click()
  await expect(tapped).toBeFocused()
  await expect(tapped).toHaveCSS('outline-style', 'none')
  // The focus has not moved; a key press alone makes the frame appear.
  await app.page.keyboard.press('Shift')
  await expect(tapped).toHaveCSS('outline-style', 'auto')
})

test('a swipe over inner tabs turns the outer ones, and one that nothing takes leaves all as it is', async ({
  app,
}) => {
  await startAtTopicMonitor(app, '专题一 分式方程及其应用')
  await app.shows('(3)班')
  for (const [name, to] of [
    ['配套', 40],
    ['打卡', 350],
  ] as const) {
    // A swipe goes from 390 - to across to the other side: 40 means from 350 to the left, 350
    // means from 40 to the right. The swipe is repeated until the tab has turned.
    await expect(async () => {
      await app.swipe(600, 390 - to, to)
      await expect(app.tab(name)).toHaveAttribute('aria-selected', 'true', { timeout: 3000 })
    }).toPass()
  }
  // while the tabs still glide, a browser may take the swipe for its own
  await expect(app.screen.locator('.qor-tab-views').first()).toHaveJSProperty('scrollLeft', 0)
  // At the first tab nothing is left to turn to, so the browser could take this swipe as a step
  // back in its history.
  await app.swipe(600, 40, 350)
  await app.page.waitForTimeout(1000)
  await expect(app.tab('打卡')).toBeVisible()

  await app.openRoute('/UsercenterSettingPage')
  await app.hasArrived()
  await app.swipe(600, 40, 350)
  await app.page.waitForTimeout(1000)
  await app.shows('账号注销')
})

test('without a network a page says so itself, once, and its pictures are there', async ({
  app,
}) => {
  await app.start()
  // Offline only after the start, so the app itself is loaded.
  await app.page.context().setOffline(true)
  await app.tab('作业批改').click()
  await app.shows('页面加载失败，请检查网络后重试')
  await expect(app.text('请检查您的网络连接')).toHaveCount(0)
  // A picture that failed to load has a natural width of 0.
  const pictures = await app.screen
    .locator('img')
    .evaluateAll((all) => all.map((one) => (one as HTMLImageElement).naturalWidth > 0))
  expect(pictures).not.toContain(false)
})
