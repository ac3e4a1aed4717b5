/*
 * Steps and locators that tests of the video library share. The functions that open a page return
 * only when its first content is there, so a test can go on at once. Ids and titles for the routes
 * come from the sandbox's own lessons and thus fit the data that it serves.
 */
import type { Sandbox } from '../../sandbox/start_sandbox'
import { VideoLessons } from '../../sandbox/videos/video_lessons'
import type { App } from '../pages/app'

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

function lessonNamed({ state }: Sandbox, name: string) {
  // A part of the name is enough, and the first match wins. No match is an error here, before a
  // route is opened without an id.
  const lesson = state.part(VideoLessons).all.find(({ homework }) => homework.name.includes(name))
  if (!lesson) throw new Error(`No lesson ${name}.`)
  return lesson
}

/**
 * Does not start the app, which is left to the caller; `openAnnouncements` does it itself.
 */
export async function openResources(app: App, sandbox: Sandbox, name: string): Promise<void> {
  const { id, name: navTitle } = lessonNamed(sandbox, name).homework
  await app.openRoute('/HolidayResourcePage', { navTitle, homework_id: id })
  await app.shows('作业资料')
}

export const noticeCards = (app: App) => app.screen.getByRole('article')

export async function openAnnouncements(app: App, sandbox: Sandbox): Promise<void> {
  const { holidayvideoId, homework } = lessonNamed(sandbox, '分式方程')
  await app.start()
  await app.openRoute('/AnnouncementListPage', {
    title: homework.name,
    holiday_video_id: holidayvideoId,
    homework_id: homework.id,
  })
  await noticeCards(app).first().waitFor()
}
