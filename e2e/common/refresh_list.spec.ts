/*
 * Plays one pull-to-refresh scenario twice, once with touch events sent over a DevTools session
 * and once with Playwright's mouse, both through the same three-step pointer. A short pull must
 * show its hint and send nothing. A long one must lead to exactly one more request than were
 * counted before the first pull.
 */
import type { Page } from '@playwright/test'
import { expect, test } from '../fixtures'
import { sendTouch, type TouchType } from '../pages/touch'

interface Pointer {
  down(y: number): Promise<unknown>
  move(y: number): Promise<unknown>
  up(): Promise<unknown>
}

const pointers: Record<string, (page: Page) => Promise<Pointer>> = {
  finger: async (page) => {
    const device = await page.context().newCDPSession(page)
    const touch = (type: TouchType, ...ys: number[]) =>
      sendTouch(device, type, ...ys.map((y) => ({ x: 190, y })))
    return {
      down: (y) => touch('touchStart', y),
      move: (y) => touch('touchMove', y),
      up: () => touch('touchEnd'),
    }
  },
  mouse: async ({ mouse }) => ({
    down: async (y) => {
      await mouse.move(190, y)
      await mouse.down()
    },
    move: (y) => mouse.move(190, y),
    up: () => mouse.up(),
  }),
}

for (const [name, take] of Object.entries(pointers)) {
  test(`a list is refreshed by pulling it far enough with a ${name}`, async ({ app, school }) => {
    await app.start()
    await app.tab('个人中心').click()
    await app.shows('林晓岚')
    await expect(app.text('刷新中...')).toBeHidden()
    const asked = async () => (await school.requests('permission/userpermission')).length
    const before = await asked()
    const pointer = await take(app.page)
    const pull = async (from: number, to: number) => {
      await pointer.down(from)
      // Moves go in steps of 10 px, so 250 to 320 is a pull of 70 px and 250 to 450 one of 200.
      // The pointer stays down afterwards, because the hint has to be read before the release
      // decides what happens.
      for (let y = from; y <= to; y += 10) await pointer.move(y)
    }

    // on a row, which must not open
    await pull(250, 320)
    await app.shows('下拉刷新')
    await pointer.up()
    await expect(app.text('下拉刷新')).toBeHidden()
    expect(await asked()).toBe(before)

    await pull(250, 450)
    await app.shows('释放刷新')
    await pointer.up()
    await app.shows('刷新完毕', '林晓岚')
    expect(await asked()).toBe(before + 1)
  })
}
