/*
 * Brings the complaints into the states to be pictured, both for the teacher who writes them and
 * for the manager who answers them. A picture of the inbox needs its rows at rest and its images
 * decoded, so these entries wait for more than a text.
 */
import { openRows, write } from '../pages/account'
import type { App } from '../pages/app'
import type { Pictures } from '../pictures/pictures'

/**
 * Opens the inbox at the parents' tab and returns once a known row is there and the notice of
 * refreshing has gone.
 */
async function openParents(app: App): Promise<void> {
  await openRows(app, 'manager', '问题受理')
  await app.tab('家长').click()
  await app.screen.getByText('两个孩子').waitFor()
  await app.text('刷新中...').last().waitFor({ state: 'hidden' })
}

export const pictures: Pictures = {
  list: async (app) => {
    await openRows(app, 'teacher', '受理回复')
    await app.shows('未处理')
  },
  new: async (app) => {
    await openRows(app, 'teacher', '受理回复', '投诉建议')
    await write(app, '初二(3)班有两份答题卡扫描歪了，请重新扫描。', 2)
  },
  inbox: async (app) => {
    await openRows(app, 'manager', '问题受理')
    // `decode` settles when the image is ready to be painted, which the presence of its element
    // alone doesn't tell.
    await app.screen
      .locator('img[src*="2.jpg"]')
      .evaluate((last: HTMLImageElement) => last.decode())
  },
  'inbox, submitter': async (app) => {
    await openParents(app)
    await app.button('提交人信息').first().click()
  },
  'inbox, handling': async (app) => {
    await openRows(app, 'manager', '问题受理')
    await app.button('处理').first().click()
    await app.shows('班级: 初二(3)班')
  },
}
