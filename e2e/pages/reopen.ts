/*
 * Leads to the screens where homework is opened again, and finds the rows on them. The ways to a
 * homework or a topic end when the first table cell shows, so rows can be read afterwards.
 */
import type { Locator } from '@playwright/test'
import type { App } from './app'
import { chooseOfClasswork, firstClasswork } from './classwork_list'
import { chooseOfTopic } from './holiday_lists'
import { scrollToHomework } from './homework_list'

export async function startAtClassworkReopening(app: App): Promise<void> {
  await app.startAt('作业批改')
  await chooseOfClasswork(app, firstClasswork, '重开作业')
  await chooseClass(app, '(2)班', '(3)班')
}

export async function startAtHomeworkReopening(app: App, name: string): Promise<void> {
  await app.startAt('练习批改')
  await (await scrollToHomework(app, name)).getByRole('button', { name: '重开练习' }).click()
  await app.screen.getByRole('cell').first().waitFor()
}

/** From the topics of the holiday task. */
export async function openTopicReopening(app: App, name: string, module: string): Promise<void> {
  await chooseOfTopic(app, name, '重开练习', module)
  await app.screen.getByRole('cell').first().waitFor()
}

export async function chooseClass(app: App, shown: string, other: string): Promise<void> {
  // `shown` is the label that the button has now: to go from (2)班 to (3)班, the first tap is on
  // (2)班 and the second on (3)班.
  await app.button(shown).click()
  await app.button(other).click()
}

export function studentRow(app: App, text: string): Locator {
  // One element's whole text has to match, so a longer text that merely contains this one finds no
  // row.
  return app.screen.getByRole('row').filter({ has: app.page.getByText(text, { exact: true }) })
}
