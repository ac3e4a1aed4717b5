/*
 * Brings the marking screen into the states that are to be pictured, from the keypad and the
 * columns to the settings and the list of questions. Most entries open a question through the
 * helper at the end and then change one thing; others open arbitration, the problem papers or
 * another exam.
 */
import type { App } from '../pages/app'
import { MarkingScreen } from '../pages/marking_screen'
import type { Pictures } from '../pictures/pictures'

export const pictures: Pictures = {
  keypad: async (app) => {
    const screen = await openQuestion(app, '12')
    await app.button('打分板').click()
    await screen.type('4')
  },
  columns: async (app) => (await openQuestion(app, '13')).give('2'),
  'click marks': async (app) => {
    const screen = await openQuestion(app, '12')
    await screen.set('点击打分')
    // This chooses the value, and the click on the board then sets the mark on the answer.
    await screen.give('+2')
    await screen.board.click()
  },
  batch: async (app) => (await openQuestion(app, '12')).set('批量批阅'),
  'lines written to their end': async (app) => {
    const screen = await MarkingScreen.open(app, '批阅', '初二数学期中联考')
    await screen.chooseQuestion('12')
  },
  upright: async (app) => (await openQuestion(app, '19')).set('竖屏'),
  'tablet held upright': async (app) => {
    // The size is set before the screen opens, so the answer is laid out upright from the start.
    await app.page.setViewportSize({ width: 800, height: 1280 })
    await MarkingScreen.open(app)
  },
  arbitration: (app) => MarkingScreen.open(app, '仲裁'),
  'problem paper': (app) => MarkingScreen.open(app, '问题卷处理'),
  'problem records': async (app) => {
    await MarkingScreen.open(app, '问题卷处理')
    await app.button('查看记录').click()
    // The table opens before its rows are there; the first cell shows that they have come.
    await app.screen.getByRole('cell').first().waitFor()
  },
  settings: async (app) => {
    await openQuestion(app, '12')
    await app.button('设置').click()
  },
  // The title is also the button that opens the list of questions.
  questions: async (app) => (await MarkingScreen.open(app)).title.click(),
}

async function openQuestion(app: App, name: string): Promise<MarkingScreen> {
  const screen = await MarkingScreen.open(app)
  await screen.chooseQuestion(name)
  return screen
}
