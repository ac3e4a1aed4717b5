import type { Pictures } from '../pictures/pictures'
import { correct, drawStroke, punchIn, reading, startAtDetail } from '../pages/correcting'

export const pictures: Pictures = {
  detail: (app) => startAtDetail(app, punchIn),
  not_joined: async (app) => {
    await startAtDetail(app, reading)
    await app.button('1').click()
  },
  reading: async (app) => {
    await startAtDetail(app, reading)
    await correct(app)
    await app.button('A').click()
  },
  reading_again: async (app) => {
    await startAtDetail(app, reading)
    await correct(app, 4)
  },
  leaving: async (app) => {
    await startAtDetail(app, reading)
    await correct(app)
    await app.button('B').click()
    await app.button('下一份').click()
  },
  quick_comments: async (app) => {
    await startAtDetail(app, reading)
    await correct(app)
    await app.button('快捷评语').click()
    await app.button('添加自定义评语').click()
    await app.screen.getByPlaceholder('请输入', { exact: true }).fill('读得很流利，注意停顿。')
    await app.button('确定').click()
    await app.button('编辑').click()
    await app.button('读得很流利，注意停顿。').click()
  },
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
    await app.button('快捷评语').scrollIntoViewIfNeeded()
  },
  preview: async (app) => {
    await app.start()
    await app.hostOpens('打卡预览（需修正）')
    await app.button('我知道了').click()
  },
}
