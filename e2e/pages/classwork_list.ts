import type { Locator } from '@playwright/test'
import type { App } from './app'

/** The newest classwork of `teacher`, with every kind of question. */
export const firstClasswork = '第十五章 分式 课时作业（三）'

/** In the tab 作业批改: folds the task out, and taps one of its entries. */
export async function chooseOfClasswork(app: App, name: string, entry: string): Promise<void> {
  await (await entryOfClasswork(app, name, entry)).click()
}

export async function entryOfClasswork(app: App, name: string, entry: string): Promise<Locator> {
  const card = app.screen.locator('section', { hasText: name })
  const head = card.getByRole('button', { name })
  if ((await head.getAttribute('aria-pressed')) !== 'true') await head.click()
  return card.getByRole('button', { name: entry, exact: true })
}

/** In the list of a classwork's classes or groups. */
export function classCard(app: App, className: string): Locator {
  return app.screen.locator('section', {
    has: app.page.getByRole('heading', { name: className, exact: true }),
  })
}

/** From the start to the classes of a classwork. */
export async function startAtClasses(app: App, name = firstClasswork): Promise<void> {
  await app.startAt('作业批改')
  await chooseOfClasswork(app, name, '班级列表')
  await app.screen.getByText('已结束/已公布/全部').waitFor()
}

/** From the start to the overview of one class. */
export async function startAtOverview(app: App, className: string, name?: string): Promise<void> {
  await startAtClasses(app, name)
  await classCard(app, className).getByRole('button', { name: '作业批改' }).click()
  await app.screen.getByText(/^已提交 \d+$/).waitFor()
}
