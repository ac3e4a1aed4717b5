/*
 * Counts the back-key events that reach the app while the browser's history goes back, and
 * compares them with the number of steps taken. The counter is an object inside the app's page,
 * read through a handle, so it dies with that page and has to be set up again after each load.
 */
import { expect, test } from '../fixtures'
import type { App } from '../pages/app'
import { hostOf } from './host_of'

async function countPresses(app: App): Promise<() => Promise<number>> {
  const host = await hostOf(app)
  const presses = await host.evaluateHandle((device) => {
    const count = { presses: 0 }
    device.onBackKey(() => count.presses++)
    return count
  })
  return () => presses.evaluate((count) => count.presses)
}

test('every press of the back key reaches the app, touched in between or not', async ({ app }) => {
  await app.open()
  let presses = await countPresses(app)
  const touch = () => app.text('Lumora网用户协议与隐私政策').tap()

  for (let press = 0; press < 4; press++) await app.page.goBack()
  await expect.poll(presses).toBe(4)
  for (let press = 0; press < 2; press++) {
    await touch()
    await app.page.goBack()
  }
  await expect.poll(presses).toBe(6)
  // Going forward and the repeated Escape together may add just one press: 6 + 1 = 7.
  await app.page.goForward()
  // held, it repeats
  await app.page.keyboard.down('Escape')
  await app.page.keyboard.press('Escape')
  await expect.poll(presses).toBe(7)

  await app.reload()
  // The old counter went with the old page. This one starts at zero, so the end is 3 + 10 = 13.
  presses = await countPresses(app)
  for (let press = 0; press < 3; press++) await app.page.goBack()
  await touch()
  for (let press = 0; press < 10; press++) await app.page.goBack()
  await expect.poll(presses).toBe(13)
})

test('when the address is opened once more in its tab, the back key stays in the new app', async ({
  app,
}) => {
  await app.open()
  await app.text('Lumora网用户协议与隐私政策').tap()
  await app.page.goto(app.page.url())
  const presses = await countPresses(app)
  for (let press = 0; press < 10; press++) await app.page.goBack()
  await expect.poll(presses).toBe(10)
})
