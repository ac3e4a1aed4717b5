/*
 * Steps shared by the tests and pictures of reading homework. Apart from `openReading`, which
 * starts the app itself, they act on the screen that shows and need the right page to be open.
 */
import type { App } from '../pages/app'

export async function openReading(app: App): Promise<void> {
  await app.start()
  await app.hostOpens('朗读作答')
  await app.button('我知道了').tap()
}

/** Records the article that shows, for a second or two. */
export async function readAloud(app: App, microphone = '点击录音'): Promise<void> {
  await app.button(microphone).tap()
  // Stopping at `00:02` or later leaves a recording of at least a second, which the wait below
  // requires.
  await app.screen.getByRole('button', { name: /结束录音 00:(0[2-9]|[1-5])/ }).tap()
  await app.screen
    .getByRole('group', { name: '我的录音' })
    .getByText(/00:(0[1-9]|[1-5])/)
    .waitFor()
}

export async function search(app: App, keyword: string): Promise<void> {
  const field = app.screen.getByRole('searchbox', { name: '输入练习名称' })
  await field.fill(keyword)
  await field.press('Enter')
}

export const cardOf = (app: App, name: string) => app.screen.getByRole('article', { name })
