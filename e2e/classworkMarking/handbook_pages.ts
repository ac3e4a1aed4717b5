/*
 * Shared steps for the handbooks: to the list, from there through the download options to the
 * records, and back. `download` starts on the list and ends on the records, so `leaveRecords` has
 * to come before the next one.
 */
import type { App } from '../pages/app'
import { entryOfClasswork } from '../pages/classwork_list'
import { tapUntil } from '../pages/touch'

export const [general, personalized] = ['分式典例精练', '期中错题巩固手册']

export async function startAtHandbooks(app: App): Promise<void> {
  await app.startAt('作业批改')
  await app.text('高效复习手册').click()
  await app.shows(general)
}

/** From the list of handbooks to the records, with these options tapped. */
export async function download(app: App, name: string, ...options: string[]): Promise<void> {
  await tapUntil(await entryOfClasswork(app, name, '下载'), app.button('确定下载'))
  for (const option of options) await app.button(option).click()
  await app.button('确定下载').click()
  await app.screen.getByRole('heading', { name: '下载记录' }).waitFor()
}

export async function leaveRecords(app: App): Promise<void> {
  await app.back()
  // Waits until the heading is gone from the page, hidden or not, so that the next wait for it
  // cannot be met by the old one.
  await app.screen
    .getByRole('heading', { name: '下载记录', includeHidden: true })
    .waitFor({ state: 'detached' })
}
