/*
 * Finds cards by their text and walks to the task list, and from there to the questions of one
 * task.
 */
import type { Locator } from '@playwright/test'
import type { App } from '../pages/app'

export const holidayTopic = '专题一 分式方程及其应用'

export function card(app: App, words: string): Locator {
  return app.screen.getByRole('article').filter({ hasText: words })
}

export function taskCard(app: App, name: string): Locator {
  // An outer section matches the text of an inner one too; the inner comes later in the document,
  // so last() takes it.
  return app.screen.locator('section').filter({ hasText: name }).last()
}

export async function startAtTasks(app: App): Promise<void> {
  await app.startAt('练习批改')
  await app.button('我的答疑').click()
  await app.shows('只看今天')
}

export async function startAtQuestions(app: App): Promise<void> {
  await startAtTasks(app)
  await taskCard(app, holidayTopic).getByRole('button', { name: '答疑' }).click()
  await card(app, '老师在吗').waitFor()
}
