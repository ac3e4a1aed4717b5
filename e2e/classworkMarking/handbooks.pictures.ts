/*
 * Brings the handbook pages to the states that are to be pictured: the choice of editions or
 * parts, the records, and the marking of records for deletion. The last two make a first download,
 * so that the records hold more than one entry.
 */
import { SandboxControl } from '../../sandbox/control_client'
import type { App } from '../pages/app'
import { chooseOfClasswork } from '../pages/classwork_list'
import type { Pictures } from '../pictures/pictures'
import { download, general, leaveRecords, personalized, startAtHandbooks } from './handbook_pages'

async function downloadFirst(app: App): Promise<void> {
  await startAtHandbooks(app)
  await download(app, general)
  await app.screen.locator('time').waitFor()
  await leaveRecords(app)
}

export const pictures: Pictures = {
  editions: async (app) => {
    await startAtHandbooks(app)
    await chooseOfClasswork(app, general, '下载')
  },
  parts: async (app) => {
    await startAtHandbooks(app)
    await chooseOfClasswork(app, personalized, '下载')
    await app.button('原题').click()
  },
  records: async (app, { controlUrl }) => {
    await downloadFirst(app)
    // Set after the first file has been downloaded, so the delay meets the second one and the
    // records show both states.
    await new SandboxControl(controlUrl).delay('GET storage', 8000)
    await download(app, personalized)
  },
  deleting: async (app) => {
    await downloadFirst(app)
    await download(app, personalized)
    await app.button('批量删除').click()
    await app.screen.getByRole('button', { name: '年级推题教师版' }).click()
  },
}
