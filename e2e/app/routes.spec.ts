import { expect, test } from '../fixtures'
import { thread } from '../ask/open_conversation'
import { card, startAtQuestions } from '../pages/ask_lists'
import { appFrame } from '../rig'

test('a screen whose code does not come can be tried again, and gets its arguments', async ({
  app,
}) => {
  await app.start()
  await app.page.route('**/assets/qor_common_web-*.js', (route) => route.abort())
  await app.openRoute('/QorCommonWeb', { title: '使用帮助', url: 'h5/help' })
  await app.shows('重新加载')
  await app.page.unrouteAll()
  await app.button('重新加载').click()
  await app.shows('使用帮助')
})

test('a list fetches the code of the screen behind its rows, which opens with its name and its input bar', async ({
  app,
  school,
}) => {
  const code = app.page.waitForResponse(/assets\/holiday_ask_detail_page-.*js/)
  await startAtQuestions(app)
  await (await code).finished()
  await app.page.route('**/assets/**', (route) => route.abort())
  const info = await school.hold('topicBasicInfo')
  await card(app, '老师在吗').click()
  await app.shows('何心悦', '发送')
  await info.release()
  await expect(thread(app)).toContainText('老师在吗')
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
