/*
 * Checks what the browser's host keeps over a reload and how it hands over a downloaded file. Both
 * tests call the host directly instead of going through the app's screens. A handle belongs to the
 * page it came from, so the first test fetches a new one after the reload.
 */
import { readFile } from 'node:fs/promises'
import { expect, test } from '../fixtures'
import { hostOf } from './host_of'

test.use({ profile: 'disk', mode: 'dev' })

test('secrets and the device identifier outlive a reload', async ({ app }) => {
  await app.open()
  const before = await hostOf(app)
  const identifier = await before.evaluate((device) => device.commonChannel.invoke('deviceID'))
  await before.evaluate(async ({ secureStorage }) => {
    // The three writes run at the same time, and none may undo another. The later change and
    // removal must win over them.
    await Promise.all([
      secureStorage.set('password', '密码 1'),
      secureStorage.set('token', 'old'),
      secureStorage.set('gone', 'x'),
    ])
    await secureStorage.set('token', 'new')
    await secureStorage.remove('gone')
  })

  await app.reload()
  const after = await hostOf(app)
  expect(await after.evaluate((device) => device.commonChannel.invoke('deviceID'))).toBe(identifier)
  const read = () =>
    after.evaluate(async ({ secureStorage }) => [
      await secureStorage.get('password'),
      await secureStorage.get('token'),
      await secureStorage.get('gone'),
    ])
  expect(await read()).toEqual(['密码 1', 'new', undefined])
})

test('an installation package is downloaded and handed to the browser', async ({ app }) => {
  await app.open()
  const host = await hostOf(app)
  // The wait begins before `install` sets off the download and is awaited only afterwards, or the
  // event could be missed.
  const download = app.page.waitForEvent('download')
  const progress = await host.evaluate(async ({ packages }) => {
    const progress: (number | undefined)[][] = []
    const path = await packages.download('images/app_icon.svg', 'v2.4.0.apk', (...sizes) =>
      progress.push(sizes),
    )
    await packages.install(path)
    return progress
  })
  const file = await download
  const saved = await readFile(await file.path())
  expect(file.suggestedFilename()).toBe('v2.4.0.apk')
  expect(saved).toEqual(await readFile('public/images/app_icon.svg'))
  // The last report must name the full size twice.
  expect(progress.at(-1)).toEqual([saved.length, saved.length])

  // The error is turned into text inside the page, so the call resolves and its message can be
  // compared.
  const failure = await host.evaluate(({ packages }) =>
    packages.download('files/none.apk', 'none.apk', () => {}).catch(String),
  )
  expect(failure).toContain('404')
})
