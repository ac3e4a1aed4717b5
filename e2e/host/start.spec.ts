/*
 * Starts the app under unlike conditions: in two windows, after it was left, without its device
 * around it, at an unencrypted address and in a browser that lacks features. The alert with the
 * privacy policy is the sign that a first start has succeeded; otherwise a message must tell the
 * user what to do.
 */
import { expect, test } from '../fixtures'
import { App } from '../pages/app'

test('the app is open in one window only, and each window can take it over', async ({
  app,
  context,
  sandbox,
}) => {
  await app.open()
  await app.alert('隐私政策').waitFor()
  // A page of the same context shares the browser's storage with the first, as two windows of one
  // user do.
  const other = new App(await context.newPage(), sandbox.url)
  await other.open()
  await other.shows('应用已在另一个窗口中打开')
  await other.button('在此处打开').click()
  await other.alert('隐私政策').waitFor()
  await app.shows('应用已在另一个窗口中打开')
  await app.button('在此处打开').click()
  await app.alert('隐私政策').waitFor()
  await other.shows('应用已在另一个窗口中打开')
  expect(other.errors).toEqual([])
})

test('an app that is left can be opened again', async ({ app }) => {
  await app.open()
  await app.alert('隐私政策').getByRole('button', { name: '不同意,退出' }).click()
  await app.shows('应用已关闭')
  await app.button('重新打开').click()
  await app.alert('隐私政策').waitFor()
})

test('the app without its device moves into it', async ({ app, sandbox }) => {
  await app.page.goto(`${sandbox.url}/app.html`)
  await app.alert('隐私政策').waitFor()
})

test('at an address without encryption the app says what to do', async ({ app, sandbox }) => {
  const unsafe = 'http://school.example:8080'
  await app.page.route(`${unsafe}/**`, async (route) => {
    const url = route.request().url().replace(unsafe, sandbox.url)
    // The sandbox delivers the real app under the foreign address, so the browser sees a plain
    // HTTP origin that is not localhost.
    await route.fulfill({ response: await route.fetch({ url }) })
  })
  await app.page.goto(unsafe)
  await app.shows('请通过安全地址打开', 'http://localhost:8080')
})

test('an older browser is told what it lacks, over the launch picture', async ({ app, page }) => {
  // Set before any script of the page runs, so every question about a CSS feature is answered with
  // no.
  await page.addInitScript(() => (CSS.supports = () => false))
  await app.open()
  const text = app.screen.getByText('需要 Chromium 109 或更高版本')
  await expect(text).toBeHidden()
  // The text is there from the start, and only its animation keeps it out of sight.
  await expect(text).toBeAttached()
  // the style waits for 15 s
  await text.evaluate((element) => element.getAnimations().forEach((one) => one.finish()))
  await expect(text).toBeVisible()
})
