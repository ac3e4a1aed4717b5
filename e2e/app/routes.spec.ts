import { expect, test } from '../fixtures'
import { appFrame } from '../rig'

test('a screen whose code does not come can be tried again, and gets its arguments', async ({
  app,
}) => {
  await app.start()
  await app.page.route('**/assets/qor_common_web-*.js', (route) => route.abort())
  // and the server doesn't say whether it has another build
  await app.page.route('**/app.html', () => {})
  await app.openRoute('/QorCommonWeb', { title: '使用帮助', url: 'h5/help' })
  await app.shows('重新加载')
  await app.page.unrouteAll()
  await app.button('重新加载').click()
  await app.shows('使用帮助')
})

test('a screen whose code stays away offers a new start of the app', async ({ app }) => {
  await app.start()
  await app.page.route('**/assets/qor_common_web-*.js', (route) => route.abort())
  await app.openRoute('/QorCommonWeb', { title: '使用帮助', url: 'h5/help' })
  await app.shows('页面未能加载，请重新打开')
  await app.page.unrouteAll()
  await app.button('重新打开').click()
  await app.tab('个人中心').waitFor()
  await app.openRoute('/QorCommonWeb', { title: '使用帮助', url: 'h5/help' })
  await app.shows('使用帮助')
})

test('a turned screen that was left is never seen upright', async ({ app }) => {
  await app.start()
  await app.openRoute('/CommonWebView', { url: 'h5/help', orientation: 'landscape' })
  const isTurned = () => appFrame(app.page).evaluate(() => innerWidth > innerHeight)
  await expect.poll(isTurned).toBe(true)
  await app.hasArrived()
  const seen = await appFrame(app.page).evaluateHandle(() => {
    const frames: string[] = []
    const look = () => {
      const page = [...document.querySelectorAll('.zv-layer')].at(-1)
      frames.push(
        `${innerWidth > innerHeight ? 'turned' : 'upright'} ${page?.getAttribute('data-route')}`,
      )
      if (frames.length < 300) requestAnimationFrame(look)
    }
    requestAnimationFrame(look)
    return frames
  })
  await app.back()
  await expect.poll(() => seen.jsonValue()).toContain('upright /TabPage')
  expect(await seen.jsonValue()).not.toContain('upright /CommonWebView')
})
