/*
 * Asks the host to turn the screen, then checks from inside the app's page what size it has, how
 * its media query answers and where pointer events land. `turn` runs wholly in that page and sums
 * up one request in a sentence, so a single comparison covers the resize, the size and the
 * orientation. The steps of a test build on each other: the orientation asked for last still
 * governs what a later window size gives.
 */
import type { JSHandle } from '@playwright/test'
import type { Host } from '../../src/host/host'
import { expect, phone, tablet, test } from '../fixtures'
import { App } from '../pages/app'
import { hostOf } from './host_of'

/** Turns the screen and tells what the app sees once the host says that it is done. */
function turn(
  host: JSHandle<Host>,
  orientation: 'any' | 'portrait' | 'landscape',
  isChosen = false,
) {
  const wish = { orientation, isChosen }
  return host.evaluate(async (device, { orientation, isChosen }) => {
    // Stays like this unless a resize event comes before `setOrientation` settles, so a page that
    // is resized too late fails the comparison.
    let resized = 'not resized'
    const seeResize = () => (resized = `resized to ${innerWidth} × ${innerHeight}`)
    addEventListener('resize', seeResize)
    await device.display.setOrientation(orientation, isChosen)
    removeEventListener('resize', seeResize)
    const isLandscape = matchMedia('(orientation: landscape)').matches
    return `${resized}, ${isLandscape ? 'landscape' : 'portrait'}`
  }, wish)
}

test('a phone turns its screen', async ({ app }) => {
  await app.open()
  const host = await hostOf(app)
  expect(await turn(host, 'landscape')).toBe('resized to 844 × 390, landscape')
  expect(await turn(host, 'landscape')).toBe('not resized, landscape')

  const seen = await host.evaluateHandle(() => {
    const corner = document.createElement('button')
    corner.textContent = 'corner'
    corner.style.cssText = 'position: fixed; right: 0; bottom: 0; width: 44px; height: 44px'
    const seen: string[] = []
    addEventListener('pointerdown', ({ clientX, clientY }) => seen.push(`${clientX}, ${clientY}`))
    // the navigator makes all but its top layer inert; this lies beside it
    document.body.append(corner)
    return seen
  })
  // the right bottom corner of the turned screen is the left bottom one of the window
  await app.page.mouse.click(10, 834)
  // Playwright aims at the middle of the button, 22 px from both edges: 844 - 22 = 822 and 390 -
  // 22 = 368.
  await app.frame.getByRole('button', { name: 'corner' }).click()
  expect(await seen.jsonValue()).toEqual(['834, 380', '822, 368'])

  // The wish for landscape still holds, so an upright window of 360 × 640 gives a page of 640 ×
  // 360.
  await app.page.setViewportSize({ width: 360, height: 640 })
  await expect.poll(() => host.evaluate(() => [innerWidth, innerHeight])).toEqual([640, 360])
  await app.page.setViewportSize(phone)
  expect(await turn(host, 'portrait')).toBe('resized to 390 × 844, portrait')
})

test('a wide window stays as it is unless the user wants it upright, and an upright tablet turns', async ({
  app,
}) => {
  await app.page.setViewportSize(tablet)
  await app.open()
  const host = await hostOf(app)
  expect(await turn(host, 'landscape')).toBe('not resized, landscape')
  expect(await turn(host, 'portrait')).toBe('not resized, landscape')
  expect(await turn(host, 'portrait', true)).toBe('resized to 600 × 800, portrait')
  // The field has focus before the window shrinks, as when a keyboard opens. The page then keeps
  // its width of 600 and loses only height, from 800 to 400.
  await host.evaluate(() => document.body.appendChild(document.createElement('input')).focus())
  // a keyboard opens
  await app.page.setViewportSize({ width: 1280, height: 400 })
  await expect.poll(() => host.evaluate(() => [innerWidth, innerHeight])).toEqual([600, 400])
  await host.evaluate(() => document.querySelector('body > input')?.remove())
  // a small tablet turns its page, as a phone does
  await app.page.setViewportSize({ width: 1024, height: 600 })
  await expect.poll(() => host.evaluate(() => [innerWidth, innerHeight])).toEqual([600, 1024])
  await app.page.setViewportSize({ width: 800, height: 1280 })
  expect(await turn(host, 'landscape')).toBe('resized to 1280 × 800, landscape')
  // Without a wish the page follows its window again, which is still 800 × 1280.
  expect(await turn(host, 'any')).toBe('resized to 800 × 1280, portrait')
})

for (const [name, device] of [
  ['an upright monitor', { viewport: { width: 800, height: 1280 } }],
  [
    'the half of a tablet @109',
    { viewport: { width: 800, height: 900 }, screen: { width: 1600, height: 900 }, hasTouch: true },
  ],
] as const) {
  test(`${name}, which nobody can turn, shows a wide screen`, async ({ browser, sandbox }) => {
    const page = await browser.newPage(device)
    const app = new App(page, sandbox.url)
    await app.open()
    // Both windows are 800 wide and get the same page of 800 × 500, a ratio of 1.6, although one
    // is 1280 high and the other 900.
    expect(await turn(await hostOf(app), 'landscape')).toBe('resized to 800 × 500, landscape')
    // `browser.newPage` made a context of its own for this page, and closing the page closes that
    // too.
    await page.close()
  })
}
