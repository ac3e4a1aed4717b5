/*
 * Brings a reading homework into the states to be pictured. Each starts at the detail page, and
 * all but the first go on into correcting; the last click opens what the picture shows.
 */
import { correct, reading, startAtDetail } from '../pages/correcting'
import type { Pictures } from '../pictures/pictures'

export const pictures: Pictures = {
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
    // Without exact, the placeholder would also match longer ones that contain these words.
    await app.screen.getByPlaceholder('请输入', { exact: true }).fill('读得很流利，注意停顿。')
    await app.button('确定').click()
    await app.button('编辑').click()
    await app.button('读得很流利，注意停顿。').click()
  },
}
