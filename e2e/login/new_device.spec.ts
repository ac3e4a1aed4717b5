/*
 * Plays two devices against one sandbox: the fixture's app is the former device, and a second
 * browser context is the new one. What the new device receives as its QR code is put before the
 * former device's fake camera, so the two meet through the server alone.
 */
import { deviceOptions } from '../browser'
import { codeCamera, holdBeforeCamera } from '../camera/held_code'
import { expect, phone, test } from '../fixtures'
import { logInAnew } from '../pages/account'
import { App } from '../pages/app'

test.use({ browserFlags: codeCamera })

test('the former device scans and authorises the new one, and logs out', async ({
  app,
  browser,
  sandbox,
  school,
}) => {
  await app.startAt('个人中心', 'newdevice')
  const context = await browser.newContext(deviceOptions(phone))
  const second = new App(await context.newPage(), sandbox.url)
  await logInAnew(second, 'newdevice')
  // The wait starts before the click that causes the request; started afterwards, it could miss a
  // quick response.
  const shown = second.page.waitForResponse(/loginqrcode/)
  await second.button('使用APP扫码验证').click()
  await second.shows('请完成以下操作', 'ne****ce')
  await expect(second.screen.getByAltText('登录二维码')).toBeVisible()
  const { data: key } = (await (await shown).json()) as { data: string }

  // The code is in place before the scanner opens, so the first scan already finds the new
  // device's key.
  holdBeforeCamera(key)
  await app.button('扫一扫').click()
  await app.shows('新设备登录授权')
  // the scanner below goes on after a way back
  holdBeforeCamera('BROWSER_expired')
  await app.button('取消').click()
  await app.button('确认登录').click()
  await app.shows('Lumora网登录确认', '二维码已失效，请刷新后重试')
  // The valid key has to be back before the scanner shows again, or it would read the expired code
  // once more.
  holdBeforeCamera(key)
  await app.back()
  await app.button('授权').click()
  await app.shows('已授权登录')
  await app.back()
  await expect(app.button('登录')).toBeVisible()
  await expect(second.tab('个人中心')).toBeVisible()
  expect(await school.requests('loginbykey')).toHaveLength(2)
  expect(second.errors).toEqual([])
  await context.close()
})

test('a scanned code logs the web site in', async ({ app, sandbox }) => {
  const key = sandbox.state.scanLogins.create('BROWSER', undefined)
  holdBeforeCamera(key)
  await app.startAt('个人中心')
  await app.button('扫一扫').click()
  await app.button('确认登录').click()
  await app.shows('登录成功', '林晓岚')
  await expect(app.text('扫码登录')).toHaveCount(0)
  expect(sandbox.state.scanLogins.poll(key, 'pc').session?.account.username).toBe('teacher')
})
