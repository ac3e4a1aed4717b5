/*
 * Gives the ways to the screens on which a punch-in homework is corrected, for the run that takes
 * their pictures. All but `preview` start at the homework's detail, and those that go further call
 * `correct` from there.
 */
import { correct, drawStroke, punchIn, startAtDetail } from '../pages/correcting'
import type { Pictures } from '../pictures/pictures'

export const pictures: Pictures = {
  detail: (app) => startAtDetail(app, punchIn),
  punch_in: async (app) => {
    await startAtDetail(app, punchIn)
    await correct(app)
    await app.screen.getByRole('button', { name: '原题:' }).click()
    await app.screen.frameLocator('iframe').getByText('第1题').waitFor()
  },
  drawing: async (app) => {
    await startAtDetail(app, punchIn)
    await correct(app)
    await app.button('红笔点评').first().click()
    await drawStroke(app)
  },
  photo_missing: async (app) => {
    await startAtDetail(app, punchIn)
    // Comes before `correct`, because a route catches only requests sent after it is set.
    await app.page.route(/\/punch\//, (route) => route.abort())
    await correct(app)
    await app.button('图片加载失败，点击重试').first().waitFor()
  },
  drawn: async (app) => {
    await startAtDetail(app, punchIn)
    await correct(app)
    await app.button('红笔点评').first().click()
    await drawStroke(app)
    await app.button('完成').click()
    await app.button('待修正').click()
    // The picture shows only what is in sight, so the quick comments are scrolled into view.
    await app.button('快捷评语').scrollIntoViewIfNeeded()
  },
  preview: async (app) => {
    await app.start()
    await app.hostOpens('打卡预览（需修正）')
    await app.button('我知道了').click()
  },
}
