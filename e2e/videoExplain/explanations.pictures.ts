/*
 * Brings the app to the states of the video library that are worth a picture. Each entry starts
 * with `openLibrary` and depends on no other entry.
 */
import type { Pictures } from '../pictures/pictures'
import { openLibrary, option, search, videoRows } from './explanation_pages'

export const pictures: Pictures = {
  explanations: openLibrary,
  filter: async (app) => {
    await openLibrary(app)
    await app.button('筛选').click()
    await option(app, '初二').check()
    await option(app, '(3)班').check()
  },
  search: async (app) => {
    await openLibrary(app)
    await app.screen.getByRole('tab', { name: '练习', exact: true }).click()
    await app.button('搜索').click()
    // The search gets an empty keyword, so the empty notice has to go before the last row is
    // waited for.
    await search(app, '')
    await app.text('暂无内容').waitFor({ state: 'detached' })
    await videoRows(app).last().waitFor()
  },
}
