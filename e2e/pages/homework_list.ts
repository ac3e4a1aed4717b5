import { expect, type Locator } from '@playwright/test'
import type { App } from './app'

/** The card of a homework in the tab 练习批改. */
export function homeworkCard(app: App, name: string): Locator {
  return app.screen.locator('section', {
    has: app.page.getByRole('heading', { name, exact: true }),
  })
}

/** From the list to the overview of a homework, through as many pages as it takes. */
export async function openOverview(app: App, name: string): Promise<void> {
  const card = await scrollToHomework(app, name)
  await card.getByRole('button', { name: '批改', exact: true }).click()
  await app.text('批改情况').waitFor()
}

export async function scrollToHomework(app: App, name: string): Promise<Locator> {
  const card = homeworkCard(app, name)
  await expect(async () => {
    if (await card.isVisible()) return
    await app.text('上拉加载更多').scrollIntoViewIfNeeded({ timeout: 300 })
    await expect(card).toBeVisible({ timeout: 300 })
  }).toPass({ intervals: [0], timeout: 20_000 })
  await card.scrollIntoViewIfNeeded()
  return card
}

/** In the overview. */
export async function chooseMarkingWay(app: App, way: '按题批改' | '按人批改'): Promise<void> {
  await app.screen.getByRole('button', { name: '批改方式' }).click()
  await app.chooseFromWheel(way)
}
