/*
 * Withholds files of the app's code and checks what the app offers then, and last how a turned
 * screen closes. The answer for `app.html` decides: while it fails or doesn't come, the app offers
 * to try again, and once it arrives, a new start. Handlers are taken off before the retry, so that
 * the files can come.
 */
import { expect, test } from '../fixtures'
import { tapUntil } from '../pages/touch'
import { appFrame } from '../rig'

test('a screen whose code does not come can be tried again, and gets its arguments', async ({
  app,
}) => {
  await app.start()
  await app.page.route('**/assets/qor_common_web-*.js', (route) => route.abort())
  // and the server doesn't say whether it has another build
  await app.page.route('**/app.html', () => {})
  // The arguments have to outlast the failed load, since the title shown after the retry is the
  // one given here.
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
  await app.shows('应用未能完整加载，请重新打开')
  await app.page.unrouteAll()
  await app.button('重新打开').click()
  await app.tab('个人中心').waitFor()
  await app.openRoute('/QorCommonWeb', { title: '使用帮助', url: 'h5/help' })
  await app.shows('使用帮助')
})

test('a list of all screens that stays away is missed only by who opens one @109', async ({
  app,
}) => {
  const missing = '**/assets/route_table-*.js'
  await app.page.route(missing, async (route) => {
    // `start` is declared below, which works because the handler runs only on a request, after the
    // assignment; waiting for it makes the file fail when the app is already up.
    await start
    await route.abort()
  })
  const start = app.start()
  await start
  // it is found out why
  await app.page.waitForResponse('**/app.html')
  // A count of zero holds at once, so a dialog gets half a second to appear.
  await app.page.waitForTimeout(500)
  await expect(app.screen.getByRole('dialog')).toHaveCount(0)
  await app.openRoute('/SuggestReplyAddPage')
  await app.shows('应用未能完整加载，请重新打开')
  await app.page.unroute(missing)
  await app.button('重新打开').click()
  await app.tab('个人中心').waitFor()
})

test('an album whose code stays away offers a new start of the app, once it is wanted @109', async ({
  app,
}) => {
  const missing = '**/assets/browser_album-*.js'
  const isMissed = app.page.waitForEvent('requestfailed')
  await app.page.route(missing, async (route) => {
    await start
    await route.abort()
  })
  const start = app.start()
  await start
  await isMissed
  await app.openRoute('/SuggestReplyAddPage')
  const openAlbum = async () => {
    await tapUntil(app.button('添加图片'), app.button('相册'))
    await app.button('相册').click()
  }
  await app.hasArrived()
  await expect(app.screen.getByRole('dialog')).toHaveCount(0)
  // the server doesn't say whether it has another build
  await app.page.route('**/app.html', (route) => route.abort())
  await openAlbum()
  await app.shows('无法打开相册，请重试')
  await expect(app.screen.getByRole('dialog')).toHaveCount(0)
  // From here `app.html` can be fetched again, so the same taps lead to the new start in place of
  // the retry.
  await app.page.unroute('**/app.html')
  await openAlbum()
  await app.shows('应用未能完整加载，请重新打开')
  await app.page.unroute(missing)
  await app.button('重新打开').click()
  await app.tab('个人中心').waitFor()
  await app.openRoute('/SuggestReplyAddPage')
  const chooser = app.page.waitForEvent('filechooser')
  await openAlbum()
  await chooser
})

test('a turned screen that was left is never seen upright', async ({ app }) => {
  await app.start()
  await app.openRoute('/CommonWebView', { url: 'h5/help', orientation: 'landscape' })
  const isTurned = () => appFrame(app.page).evaluate(() => innerWidth > innerHeight)
  await expect.poll(isTurned).toBe(true)
  await app.hasArrived()
  // The handle keeps the array in the page, so it can be read while frames are still added.
  const seen = await appFrame(app.page).evaluateHandle(() => {
    const frames: string[] = []
    const look = () => {
      const page = [...document.querySelectorAll('.zv-layer')].at(-1)
      frames.push(
        `${innerWidth > innerHeight ? 'turned' : 'upright'} ${page?.getAttribute('data-route')}`,
      )
      // Ends after 300 frames, five seconds at 60 a second.
      if (frames.length < 300) requestAnimationFrame(look)
    }
    requestAnimationFrame(look)
    return frames
  })
  await app.back()
  // The upright tab page is waited for first, or the check below could pass on frames that are too
  // few.
  await expect.poll(() => seen.jsonValue()).toContain('upright /TabPage')
  expect(await seen.jsonValue()).not.toContain('upright /CommonWebView')
})
