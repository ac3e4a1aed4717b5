/*
 * Scans QR codes by changing the film that the browser's test camera plays, then checks where the
 * app goes and that its camera has stopped. The film can change while the camera is on, so one
 * scan can see several codes.
 */
import { expect, test } from '../fixtures'
import { watchCameras } from './camera_watch'
import { codeCamera, holdBeforeCamera } from './held_code'

test.use({ browserFlags: codeCamera })

test('a refused code lets the scan go on, a login code leads on, and any other closes', async ({
  app,
}) => {
  holdBeforeCamera('WINDOWS_MARKING_4f1c')
  await app.startAt('个人中心')
  const cameras = await watchCameras(app)
  await app.button('扫一扫').click()
  await app.shows('扫码', '该用户不是运营专员，请重新输入账号登录!')

  // The scan is still open after the refusal and reads this code without another tap.
  holdBeforeCamera('BROWSER_6f1d2c0e-8a57-4b7e-9d43-0c5a1e7b9f22')
  await app.isAt('/ScanLoginPage')
  expect(await cameras.states()).toEqual(['ended'])

  holdBeforeCamera('https://example.com/menu')
  await (await app.inside()).evaluate(({ QorRouter }) => QorRouter.popToPage('/TabPage'))
  // the button would ignore a second tap within a second
  await app.openRoute('/QorScanPage', {})
  await app.shows('只可用于扫描Lumora网登录二维码', '林晓岚')
  await expect(app.text('扫码')).toHaveCount(0)
  // The second scan opened a camera of its own; both have to be off.
  expect(await cameras.states()).toEqual(['ended', 'ended'])
})

test('a scanner that does not come shows so, and frees the camera', async ({ app }) => {
  await app.startAt('个人中心')
  const cameras = await watchCameras(app)
  // Blocked before the scan opens, so the worker that reads codes never loads.
  await app.page.context().route('**/assets/qr_worker-*.js', (route) => route.abort())
  await app.button('扫一扫').click()
  await expect(app.text('无法打开相机')).toBeVisible()
  expect(await cameras.states()).toEqual(['ended'])
})
