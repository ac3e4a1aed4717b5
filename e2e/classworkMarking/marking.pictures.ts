/*
 * Each entry opens the marking screen for some question, class or classwork and brings it to the
 * state to be pictured. Marks given here are mostly left unsubmitted, so the picture shows them as
 * they are entered. The order within an entry matters: switches and layout are set before a score
 * is given.
 */
import { ClassworkMarkingScreen as Screen } from '../pages/classwork_marking_screen'
import type { Pictures } from '../pictures/pictures'

export const pictures: Pictures = {
  blanks: async (app) => (await Screen.start(app, { question: '1' })).give('2'),
  verdicts: async (app) => {
    const screen = await Screen.start(app, { question: '5' })
    await screen.switchOn('全对提交', '全错提交')
    await app.button('(1).对').click()
    await app.button('(2).半对').click()
  },
  verdict_and_points: async (app) => {
    const classwork = 'Unit 8 短文填空与写作'
    const screen = await Screen.start(app, { classwork, question: '6' })
    await app.button('(1).对').click()
    await screen.give('3')
  },
  keypad: async (app) => {
    const screen = await Screen.start(app, { question: '6', className: '(4)班' })
    await screen.switchOn('全对提交', '全错提交')
    await screen.draw()
    await app.button('打分板').click()
    await screen.type('9')
  },
  upright: async (app) => {
    const screen = await Screen.start(app, { question: '8' })
    await screen.switchOn('全对提交', '全错提交')
    await screen.set('竖屏')
    await screen.give('3')
    await app.button('展开工具').click()
    await app.button('更多').click()
  },
  questions: async (app) => {
    const screen = await Screen.start(app)
    await screen.give('3')
    // The first blank has its score already; these are for the other three. Each waits for the
    // screen to be ready, so that a score doesn't fall on the blank before it.
    for (const score of ['0', '2', '3']) {
      await screen.isReady()
      await screen.give(score)
    }
    await screen.submit()
    await screen.shows('（5/8）')
    await screen.title.click()
  },
  records: async (app) => {
    await Screen.start(app, { question: '7' })
    await app.button('记录').click()
    await app.shows('选择学生')
  },
  settings: async (app) => {
    await Screen.start(app, { question: '7' })
    await app.button('设置').click()
  },
  incomplete: async (app) => {
    // In class (4) the second student is one who can't be marked by question.
    await Screen.start(app, { question: '1', className: '(4)班' })
    await app.button('下一份').click()
    await app.screen.getByText('请按人批改').waitFor()
  },
  refused: async (app) => {
    await Screen.start(app)
    const json = { code: 'FAILURE', subCode: 'MARKING_MISSION_ASSISTED' }
    // Set after the start, so the first student loads as usual and only later requests get the
    // refusal.
    await app.page.route(/stuQuestionInfoByStu/, (route) => route.fulfill({ json }))
    await app.button('下一份').click()
    await app.button('返回列表').waitFor()
  },
}
