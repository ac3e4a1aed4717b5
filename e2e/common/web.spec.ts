/*
 * Tests web pages shown inside the app: what they may ask of it through the bridge, how they load,
 * fail and close, and what the host around the app may open. Most tests open a page by a host
 * button or `openTrialPage`, act within its frame, and then look at the app's screen or the
 * school's recorded requests. Tests of slow loading install a fake clock before the app starts, so
 * that a wait of 16 seconds passes at once. Closing is checked by the frame's title being gone.
 */
import { readFileSync } from 'node:fs'
import type { Route } from '@playwright/test'
import { bridgeScript } from '../../src/common/web/bridge_script'
import { expect, tablet, test } from '../fixtures'
import { tap } from '../pages/touch'
import { openTrialPage, webPage } from '../pages/web_page'

/** A button takes it when it is released. Enter acts before, and a page that is gone answers no release. */
const closingKey = 'Space'

test('a web page renews the login, opens videos and files, and closes itself', async ({
  app,
  school,
}) => {
  await app.start()
  const page = await openTrialPage(app)
  await expect(page.getByRole('region', { name: '页面参数' })).toContainText(/examinationId\s*1024/)

  const token = page.getByText('••••')
  const former = await token.innerText()
  await tap(page, '更新令牌')
  // The token is masked in part, yet its visible text has to differ from the one read before.
  await expect(token).not.toHaveText(former)
  await tap(page, '未发布的讲解')
  await app.shows('视频未发布，无法观看')
  // with the former token the first try would have been refused as expired
  const plans = await school.requests(
    'holidayvideo/teacher/studentholidayvideo/video/vodVideoPlanVO',
  )
  expect(plans.map(({ code }) => code)).toEqual(['FAILURE'])

  await tap(page, '中断一次')
  await app.shows('文件下载失败')
  const files = (await app.inside()).evaluateHandle(({ host }) => host().files)
  // A broken download must leave neither the file nor its unfinished part in the app's storage.
  expect(await (await files).evaluate((files) => files.list(''))).not.toContainEqual(
    expect.objectContaining({ path: expect.stringMatching(/导学案|unfinished/) }),
  )
  // a step inside the page must not catch the back key of the preview
  await page.locator('body').evaluate(() => history.pushState(null, ''))
  // The preview's own token request is lost this time, so the download succeeds, the preview
  // fails, and its reload button has to bring it up.
  await school.drop('videocenter/web/file/view/generateToken')
  await tap(page, '中断一次')
  await app.button('重新加载').click()
  await expect(webPage(app, '文件预览').getByText('一、学习目标')).toBeVisible()
  await app.back()
  await expect(app.screen.getByTitle('文件预览')).toHaveCount(0)
  // over a page on its way out, the browser may take a tap from the web page below
  await app.hasArrived()

  await tap(page, '慢速下载')
  await app.shows('正在下载 导学案.pdf')
  // Opening a second file while the slow one is under way takes its place: the notice of the first
  // must be gone after the way back.
  await tap(page, 'Word')
  await expect(webPage(app, '文件预览').getByText('一次函数 课后练习')).toBeVisible()
  await app.back()
  await expect(app.screen.getByTitle('文件预览')).toHaveCount(0)
  await app.hasArrived()
  await expect(app.text('正在下载 导学案.pdf')).toHaveCount(0)

  await tap(page, '关闭网页')
  await expect(app.screen.getByTitle('平台网页')).toHaveCount(0)
  await tap(await openTrialPage(app), '其他设备登录')
  await app.shows('同一账号已在其他设备登录')
})

test('a web page that breaks off, or does not come to its end, can be loaded again', async ({
  app,
}) => {
  const { page } = app
  const address = '**/h5/login?**'
  await page.clock.install()
  await app.start()
  // Turns true with the first document request and stays so. From then on whatever matches the
  // address is cut off, while earlier requests of other kinds pass.
  let isCut = false
  await page.route(address, (route) => {
    isCut ||= route.request().resourceType() === 'document'
    return isCut ? route.abort('connectionreset') : route.continue()
  })
  await app.hostOpens('平台网页')
  await app.shows('页面加载失败，请检查网络后重试')
  await expect(app.screen.getByTitle('平台网页')).toHaveCount(0)

  await page.unroute(address)
  // Each held document request leaves its resolver here, so the test decides when the page may go
  // on.
  const held: (() => void)[] = []
  await page.route(address, async (route) => {
    if (route.request().resourceType() === 'document') {
      await new Promise<void>((resolve) => held.push(resolve))
    }
    await route.continue()
  })
  await app.button('重新加载').click()
  await expect(app.button('重新加载')).toHaveCount(0)
  await expect(app.screen.getByTitle('平台网页')).toBeAttached()
  // Past the time limit the app offers a reload, but keeps the frame, so the page can still arrive
  // once the requests are let go.
  await page.clock.fastForward(16_000)
  await app.shows('页面加载中', '重新加载')
  for (const goOn of held) goOn()
  await webPage(app, '平台网页').getByText('明德中学 · 林晓岚').waitFor()
  await expect(app.button('重新加载')).toHaveCount(0)
})

test('a web page of which one picture never comes can be read and used', async ({ app }) => {
  const { page } = app
  await page.clock.install()
  await app.start()
  // The handler neither answers nor aborts, so the picture stays pending and holds back the page's
  // load event.
  await page.route('**/never.png', () => {})
  await page.addInitScript(() => {
    // The init script runs in each frame, the app's own included, so only the web pages get the
    // picture.
    if (!location.pathname.startsWith('/h5/')) return
    document.addEventListener('DOMContentLoaded', () => {
      document.body.append(Object.assign(new Image(), { src: '/never.png' }))
    })
  })
  await app.hostOpens('横屏网页')
  const close = webPage(app, '网页').getByText('关闭网页')
  // Asks for attached, not visible, since the app may still cover the page with its loading
  // notice.
  await close.waitFor({ state: 'attached' })
  await page.clock.fastForward(16_000)
  await app.shows('页面加载中', '重新加载')
  await close.press(closingKey)
  await expect(app.screen.getByTitle('网页')).toHaveCount(0)
})

test('a web page whose program comes late, or listens late, hears once that the app is there', async ({
  app,
}) => {
  const { page } = app
  await page.clock.install()
  await app.start()
  // Listens at three moments: while the script runs, and when `DOMContentLoaded` reaches the
  // document and then the window. Each listener writes its name when it hears the bridge, so a
  // second event would repeat a name and break the exact match on the text.
  const program = `
    const listen = (name) => () => document.addEventListener('WebViewJavascriptBridgeReady', ({ bridge }) => {
      document.body.append(name + ' ')
      onclick = () => bridge.callHandler('nativeCloseCurrentWeb')
    })
    listen('at once')()
    document.addEventListener('DOMContentLoaded', listen('document'))
    addEventListener('DOMContentLoaded', listen('window'))`
  const answer = { body: program, contentType: 'text/javascript' }
  const held: Route[] = []
  await page.route('**/program.js', (route) => route.fulfill(answer))
  // Playwright tries the route added last first. This one takes a single request and holds it;
  // later ones fall through to the route above and are answered at once.
  await page.route('**/program.js', (route) => void held.push(route), { times: 1 })
  const source = readFileSync('src/common/web/js_bridge_page.js', 'utf8')
  // The bridge is built from its source for the app's own origin and put inline ahead of the
  // program, so it is there before the program listens.
  const bridge = bridgeScript(source, [new URL(page.url()).origin])
  await page.route('**/h5/login?**', (route) =>
    route.fulfill({
      body: `<script>${bridge}</script><main></main><script src="/program.js"></script>`,
      contentType: 'text/html',
    }),
  )
  const heard = webPage(app, '平台网页').getByText('at once document window', { exact: true })
  await app.hostOpens('平台网页')
  await webPage(app, '平台网页').locator('main').waitFor({ state: 'attached' })
  await page.clock.fastForward(16_000)
  await app.shows('页面加载中')
  // Only now does the program run, long after the bridge was ready, and it must still hear of it.
  await held[0]?.fulfill(answer)
  await expect(app.text('页面加载中')).toHaveCount(0)
  await heard.click()
  await expect(app.screen.getByTitle('平台网页')).toHaveCount(0)
  // The second opening covers the quick case, where the program is not held back.
  await app.hostOpens('平台网页')
  await heard.waitFor()
  await app.hasArrived()
  await heard.click()
  await expect(app.screen.getByTitle('平台网页')).toHaveCount(0)
})

test('a site that a link leads to has no bridge and is not obeyed', async ({ app, school }) => {
  await app.start()
  const page = await openTrialPage(app)
  await app.hasArrived()
  await page.getByRole('link', { name: '外部网站' }).click()
  await page.getByText('尝试调用应用').waitFor()
  // The taps ask for a new token, a logout and closing. None may take effect, which the checks
  // below show by the app still loading its exams without a refused login.
  for (const name of ['替换令牌', '登录失效', '关闭网页']) await tap(page, name)
  expect(await page.locator('body').evaluate(() => 'WebViewJavascriptBridge' in window)).toBe(false)
  await app.button('返回').click()
  await app.tab('考试阅卷').click()
  await app.shows('初二年级第一学期综合素养测评')
  expect((await school.requests()).filter(({ code }) => code.startsWith('AUTH'))).toEqual([])

  // the step of the link is gone with its frame, and catches no back key
  await openTrialPage(app)
  await app.back()
  await expect(app.screen.getByTitle('平台网页')).toHaveCount(0)
})

test('every way out of a landscape page turns the device back', async ({ app }) => {
  await app.start()
  const device = app.page.locator('iframe')
  const page = webPage(app, '网页')
  // Back key, the page's own button, and a message from the host that the user was kicked out,
  // which has to be confirmed before the app leaves.
  const ways = [
    () => app.back(),
    () => page.getByRole('button', { name: '关闭网页' }).press(closingKey),
    () => app.hostSends('{"method":"nativeKickedOut"}').then(() => app.button('确定').click()),
  ]
  for (const leave of ways) {
    await app.hostOpens('横屏网页')
    // Waits for the button to be usable, so that leaving does not overtake the page's loading.
    await expect(page.getByRole('button', { name: '关闭网页' })).toBeEnabled()
    await expect(device).toHaveClass('landscape')
    await leave()
    await expect(app.screen.getByTitle('网页')).toHaveCount(0)
    await expect(device).not.toHaveClass('landscape')
  }
})

test("the app runs its own scripts only, a question's frame among them", async ({ app }) => {
  await app.start()
  // Puts a script into a sandboxed frame, which has an opaque origin and can reach the app only by
  // message. Resolves with the first message, or with 'silent' three seconds after the frame has
  // loaded.
  const run = (script: string) =>
    app.frame.locator('body').evaluate(
      (body, script) =>
        new Promise((resolve) => {
          const frame = document.createElement('iframe')
          frame.sandbox.add('allow-scripts')
          frame.srcdoc = `<main style="height:7px"></main><script>${script}</script>`
          addEventListener('message', ({ data }) => resolve(data))
          frame.addEventListener('load', () => setTimeout(resolve, 3000, 'silent'))
          body.prepend(frame)
        }),
      script,
    )
  // The app's own script may run, and reports the height of `main`, 7 px.
  expect(await run(readFileSync('src/common/question/question_frame.js', 'utf8'))).toBe(7)
  // Not awaited, because the sign looked for is the policy error in `app.errors`, not the result.
  // The catch keeps a rejection from going unhandled if the page closes first.
  void run('parent.postMessage(1, "*")').catch(() => {})
  await expect.poll(() => app.errors.join()).toContain('Content Security Policy')
  app.errors.length = 0
  const served = await app.page.request.get(`${app.page.url()}app.html`)
  // This directive governs who may frame the app, and browsers heed it only in a header, not in a
  // meta tag.
  expect(served.headers()['content-security-policy']).toBe("frame-ancestors 'self'")
})

test.describe('on the host page', () => {
  test.use({ size: tablet })

  test('the host opens what it may, and hears what the app tells it', async ({ app, sandbox }) => {
    await app.start()
    await app.page.goto(`${sandbox.url}/host`)
    const screen = app.frame.frameLocator('iframe')
    const told = app.page.getByRole('log').getByRole('listitem')
    await screen.getByRole('tab', { name: '个人中心' }).waitFor()
    // Two routes with unsuitable arguments, and a name that plain objects inherit, which a
    // careless lookup in a table of routes would find.
    const refused = [
      { route: '/MarkingPage', arguments: { exam_paper_id: '1' } },
      { route: '/CommonWebView', arguments: { url: ['5'] } },
      { route: 'constructor' },
    ]
    for (const argument of refused) {
      await app.hostSends(JSON.stringify({ method: 'openScreen', argument }))
      // The newest entry stands first in the log, so `first` is the answer to the message just
      // sent.
      await expect(told.first()).toContainText(`{"route":"${argument.route}","opened":false}`)
    }
    await app.page.getByRole('button', { name: '平台网页' }).click()
    await tap(screen.frameLocator('iframe'), '更新令牌')
    // The host is told of the new token, but its log shows it masked.
    await expect(told.first()).toHaveText('refreshToken{"newToken":"••••"}')
  })
})
