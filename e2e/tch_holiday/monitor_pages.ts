import { expect, type Locator } from '@playwright/test'
import type { App } from '../pages/app'
import { chooseOfTopic, openHolidayMarking } from '../pages/holiday_lists'
import { scrollToHomework } from '../pages/homework_list'

/** From the tab 练习批改. */
export async function openMonitor(app: App, name: string): Promise<void> {
  await (await scrollToHomework(app, name)).getByRole('button', { name: '练习监控' }).click()
}

export async function startAtTopicMonitor(app: App, name: string): Promise<void> {
  await openHolidayMarking(app)
  await chooseOfTopic(app, name, '作业监控')
}

export async function chooseTabs(app: App, ...labels: string[]): Promise<void> {
  for (const name of labels) await app.screen.getByRole('tab', { name, exact: true }).click()
}

/** Until the rows stand still: a click on what moves scrolls it about, even to the next tab. */
export async function loaded(app: App): Promise<void> {
  await app.screen.getByRole('cell').first().waitFor()
  for (const head of await app.screen.locator('.qor-refresh-list__head').all()) {
    await expect(head).toHaveCSS('height', '0px')
  }
}

/** The first row with a cell of this text. */
export function rowOf(app: App, text: string): Locator {
  const cell = app.page.getByRole('cell').getByText(text, { exact: true })
  return app.screen.getByRole('row').filter({ has: cell }).first()
}
