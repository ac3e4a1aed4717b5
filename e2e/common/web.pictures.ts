/*
 * Opens web pages inside the app and stops at the moments worth a picture: the page itself, one in
 * landscape, a running download, a previewed file, and the app within the host page.
 */
import { tap } from '../pages/touch'
import { openTrialPage, webPage } from '../pages/web_page'
import type { Pictures } from '../pictures/pictures'

export const pictures: Pictures = {
  'web page': async (app) => {
    await app.start()
    await openTrialPage(app)
  },
  'web page in landscape': async (app) => {
    await app.start()
    await app.hostOpens('横屏网页')
    await webPage(app, '网页').getByText('页面参数').waitFor()
  },
  'a file on its way': async (app) => {
    await app.start()
    await tap(await openTrialPage(app), '慢速下载')
  },
  'file preview': async (app) => {
    await app.start()
    await tap(await openTrialPage(app), 'PDF')
    await webPage(app, '文件预览').getByText('一、学习目标').waitFor()
  },
  'host page': async (app) => {
    await app.start()
    await app.page.goto(`${app.page.url()}host`)
    // On the host page the app sits one frame deeper, so its tab is looked for in an iframe inside
    // the usual frame.
    await app.frame.frameLocator('iframe').getByRole('tab', { name: '个人中心' }).click()
  },
}
