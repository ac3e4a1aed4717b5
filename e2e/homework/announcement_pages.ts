/*
 * Opens the announcements of the holiday topic from the task list and waits until a card shows.
 */
import type { App } from '../pages/app'
import { holidayTopic, startAtTasks, tapTaskEntry } from '../pages/ask_lists'

export const noticeCards = (app: App) => app.screen.getByRole('article')

export async function openAnnouncements(app: App): Promise<void> {
  await startAtTasks(app)
  await tapTaskEntry(app, holidayTopic, '公告')
  await noticeCards(app).first().waitFor()
}
