/*
 * Finds the parts of the video library by their accessible role and name, so that tests and
 * pictures share one way in. `openLibrary` comes before the others.
 */
import type { App } from '../pages/app'

export const videoRows = (app: App) => app.screen.getByRole('button', { name: /更新$/ })

export const option = (app: App, name: string) => app.screen.getByRole('radio', { name })

/**
 * Waits for a first row, so a library without videos would time out here.
 */
export async function openLibrary(app: App): Promise<void> {
  await app.startAt('个人中心')
  await app.button('视频讲解汇总').click()
  await videoRows(app).first().waitFor()
}

export async function search(app: App, keyword: string): Promise<void> {
  await app.screen.getByRole('searchbox').fill(keyword)
  await app.screen.getByRole('searchbox').press('Enter')
}
