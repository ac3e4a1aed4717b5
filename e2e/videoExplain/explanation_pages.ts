import { holidayTopic, startAtTasks, tapTaskEntry } from '../pages/ask_lists'
import type { App } from '../pages/app'
import { tapTopicEntry } from '../pages/holiday_lists'

export const videoRows = (app: App) => app.screen.getByRole('button', { name: /更新$/ })

export const option = (app: App, name: string) => app.screen.getByRole('radio', { name })

export async function openLibrary(app: App): Promise<void> {
  await app.startAt('个人中心')
  await app.button('视频讲解汇总').click()
  await videoRows(app).first().waitFor()
}

export async function search(app: App, keyword: string): Promise<void> {
  await app.screen.getByRole('searchbox').fill(keyword)
  await app.screen.getByRole('searchbox').press('Enter')
}

/** From the topics of the holiday task. */
export async function openResources(app: App, topic = holidayTopic): Promise<void> {
  await tapTopicEntry(app, topic, '下载资料')
  await app.shows('打卡任务资料')
}

export const noticeCards = (app: App) => app.screen.getByRole('article')

export async function openAnnouncements(app: App): Promise<void> {
  await startAtTasks(app)
  await tapTaskEntry(app, holidayTopic, '公告')
  await noticeCards(app).first().waitFor()
}
