/*
 * Enters the abnormal papers from the host app and goes down level by level, from the classes to
 * the students of one class to a student's sheet. Each helper starts with the one above it, so
 * every picture begins at app.start.
 */
import { expect } from '@playwright/test'
import type { App } from '../pages/app'
import type { Pictures } from '../pictures/pictures'

async function enter(app: App): Promise<void> {
  await app.start()
  await app.hostOpens('异常卷')
  await app.button('处理异常卷（5）').click()
}

async function students(app: App): Promise<void> {
  await enter(app)
  await app.button('初二(1)班（3）').click()
  await app.button('处理').first().waitFor()
}

async function sheet(app: App, place: number): Promise<void> {
  await students(app)
  await app.button('处理').nth(place).click()
}

export const pictures: Pictures = {
  classes: enter,
  students: students,
  choices: (app) => sheet(app, 0),
  parts: (app) => sheet(app, 1),
  optional: async (app) => {
    await sheet(app, 1)
    await app.screen.getByLabel('9(2)').fill('1.5')
    await app.button('下一题').click()
    await expect(app.button('上一题')).toBeVisible()
  },
}
