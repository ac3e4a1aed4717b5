/*
 * Shrinks the storage quota of the sandbox's origin through the browser's devtools and checks that
 * login still works, once with no room from the start and once with a session that was stored
 * before.
 */
import { expect, test } from '../fixtures'
import type { App } from '../pages/app'

/** From now on the device's storage takes nothing more. */
async function fillUp(app: App, address: string): Promise<void> {
  const device = await app.page.context().newCDPSession(app.page)
  const { origin } = new URL(address)
  // The quota counts in bytes, so one byte leaves no room for a session.
  await device.send('Storage.overrideQuotaForOrigin', { origin, quotaSize: 1 })
}

test('a device that is full from the start can log in, and says that it has no room', async ({
  app,
  sandbox,
}) => {
  await fillUp(app, sandbox.url)
  await app.open()
  await app.acceptPolicy()
  await app.logIn('teacher')
  await app.shows('设备存储空间不足，请清理后重试')
  await app.tab('个人中心').click()
  await app.shows('初二数学、初三数学')
})

test('a device that has become full keeps its session', async ({ app, sandbox }) => {
  // The session must be stored before the quota shrinks, since the reload has to find it.
  await app.startWithForm()
  await fillUp(app, sandbox.url)
  await app.reload()
  await expect(app.tab('个人中心')).toBeVisible()
})
