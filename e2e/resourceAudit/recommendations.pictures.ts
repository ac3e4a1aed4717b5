/*
 * Opens the resource audit as the manager and goes on to the chooser, the summary or the web page
 * of an exam's recommendations.
 */
import { openRows } from '../pages/account'
import type { App } from '../pages/app'
import { openEntry } from '../pages/exam_list'
import { webPage } from '../pages/web_page'
import type { Pictures } from '../pictures/pictures'

const audit = (app: App) => openRows(app, 'manager', '资源审核')

export const pictures: Pictures = {
  list: audit,
  subject_chooser: async (app) => {
    await audit(app)
    await openEntry(app, '综合素养测评', '年级推题')
  },
  summary: async (app) => {
    await audit(app)
    await openEntry(app, '综合素养测评', '推题汇总')
  },
  page: async (app) => {
    await audit(app)
    await openEntry(app, '错题组合', '班级推题')
    // The content comes from a page inside the app, so its own text is awaited before the picture.
    await webPage(app, '网页').getByText('推题情况').waitFor()
  },
}
