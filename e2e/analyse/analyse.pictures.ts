/*
 * Leads the app to the analysis lists and to screens behind them, one way for each picture.
 */
import type { App } from '../pages/app'
import { cards, openEntry } from '../pages/exam_list'
import { webPage } from '../pages/web_page'
import type { Pictures } from '../pictures/pictures'

const list = (kind: string, account?: string) => async (app: App) => {
  await app.start(account)
  await app.tab(kind).first().click()
  await cards(app).first().waitFor()
}

export const pictures: Pictures = {
  exams: list('测验'),
  homework: list('练习'),
  classwork: list('作业'),
  combined: list('组合'),
  level_score_chooser: async (app) => {
    // `list` only makes the way, so it is called once more, with the app, to walk it.
    await list('赋分', 'manager')(app)
    await openEntry(app, '区域联考', '班级分析')
  },
  page: async (app) => {
    await app.start()
    await openEntry(app, '综合素养测评', '班级分析')
    await webPage(app, '网页').getByText('成绩分布').waitFor()
  },
}
