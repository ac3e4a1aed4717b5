/*
 * Each entry opens the marking screen at a question and lays one preview over it, ending once
 * something of that preview's content can be seen.
 */
import { ClassworkMarkingScreen as Screen } from '../pages/classwork_marking_screen'
import type { Pictures } from '../pictures/pictures'

export const pictures: Pictures = {
  question: async (app) => {
    await Screen.start(app, { question: '1' })
    await app.button('原题').click()
    await app.screen.frameLocator('iframe[title=参考答案]').locator('main > *').first().waitFor()
  },
  photographed_paper: async (app) => {
    await Screen.start(app, { question: '6' })
    await app.button('原卷').click()
    await app.shows('本题作答内容为拍照上传')
  },
}
